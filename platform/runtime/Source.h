#pragma once

#include "platform/runtime/Runtime.h"

#include <string_view>

// Source pieces, handed over one by one before cmpCompileEntry builds the classes from them; vmSaveObject
// writes them. False: the class is gone.
[[nodiscard]] bool vmSetEntryForwardSource(Runtime&, EntryId, std::string_view);
[[nodiscard]] bool vmSetObjectSource(
    Runtime&, ClassRef, std::string_view); // type declaration, main or nested
[[nodiscard]] bool vmSetCreateSource(Runtime&, ClassRef, std::string_view);
[[nodiscard]] bool vmSetDestroySource(Runtime&, ClassRef, std::string_view);

// Empty: there is none.
std::string vmGetEntryForwardSource(Runtime&, EntryId);
std::string vmGetObjectSource(Runtime&, ClassRef);
std::string vmGetCreateSource(Runtime&, ClassRef);
std::string vmGetDestroySource(Runtime&, ClassRef);
std::string vmGetLastScriptText(Runtime&, ClassRef, ScriptId); // also when it was taken away since

// Variables and external functions, wrapped in their first and last line.
std::string vmGetVariablesText(Runtime&, ClassRef, VariableScope);
void vmSetVariablesText(Runtime&, ClassRef, VariableScope, std::string_view);
std::string vmGetPrototypesText(Runtime&, ClassRef);
void vmSetPrototypesText(Runtime&, ClassRef, std::string_view);

// Why the last entry could not be loaded, compiled or saved.
struct SourceFailure {
    std::string entry; // "w_main.srw"
    int line = 0; // of its text as it is or would be saved; 0: the whole entry
    std::string reason;
};
SourceFailure const& vmGetSourceFailure(Runtime&);
// Reasons
constexpr char noSuchObject[] = "There is no such object.";
constexpr char savedMeanwhile[] = "Another program has saved this object meanwhile.";
std::string DescribeFailure(SourceFailure const&); // with its place, as a sentence for the developer

enum class SectionKind : std::uint8_t {
    variables = 1, // global or shared
    forward,
    type, // or a structure
    event,
    function,
    subroutine,
    prototypes,
    instanceVariables,
};
struct SourceSection {
    SectionKind kind;
    std::string text; // as stored: declaration line first, last line without line end
};
std::vector<SourceSection> vmParseSource(std::string_view);
