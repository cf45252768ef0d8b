#pragma once

#include "platform/compiler/CompilerMessage.h"
#include "platform/compiler/Findings.h"
#include "platform/compiler/KnownNames.h"
#include "platform/source/ScriptParts.h"
#include "platform/source/SourceSections.h"

// Judges one text as it is stored: an event, a function, variables, external functions or a structure.
class TextCheck {
public:
    TextCheck(KnownNames&, ClassRef object, std::string_view text);

    bool IsRight() const { return !findings.HasErrors(); }
    // In the order of the text; lines count from the one in which the body begins.
    std::vector<CompilerMessage> Messages(std::string_view objectName);

private:
    void ReadScript(PieceKind);
    void ReadVariables();
    void ReadExternalFunctions();
    std::size_t ReadExternalFunction(std::size_t place); // where the next one may begin
    void ReadStructure();
    void CheckEnd(PieceBeginning const&);
    bool EndsWith(std::string_view word) const; // behind "end"
    std::size_t FirstEnd() const;

    KnownNames& known;
    ClassRef const object;
    std::string_view const text;
    ScriptParts const parts;
    std::size_t const bodyBegin;
    std::size_t bodyEnd;
    std::string name; // of the event, function, declaration or structure
    CheckedText kind = CheckedText::declaration;
    std::string shownPrototype; // of a function
    Findings findings;
};
