#pragma once

#include "platform/editor/Editor.h"
#include "script/prototypes/PrototypeField.h"
#include "script/texts/ScriptWriter.h"
#include "script/texts/WaitingTexts.h"

class ServiceRegistry;

struct ScriptChange {
    TextChange text;
    bool extendedAncestor = false, extendsAncestor = false; // before and after
};

// Makes an undo unit of every change of a script.
class ScriptHistory {
public:
    ScriptHistory(ServiceRegistry& services, char const* codeOfView)
        : site(services)
        , viewCode(codeOfView)
    {
    }

    void Add(ScriptPlace const&, ScriptChange, std::string const& text); // as it is now
    // The text of a script without a name becomes that of a script, or else is given up.
    void EndUnnamed(WaitingText, std::optional<ScriptPlace> named = {});
    void NoteTakenBack(ScriptPlace const&, TypedField const&); // Redo types it again
    void EndTyping() { isEnded = true; } // what is typed next is a step of its own

private:
    ServiceRegistry& site;
    char const* const viewCode;
    bool isEnded = false;
    std::size_t lastText = 0; // after the last change, told apart
};
