#pragma once

#include "platform/editor/ErrorPane.h"
#include "platform/system/StatusTexts.h"

class ShownScript;
struct Environment;

// What the last compile said of the script in an editor: in the pane below it and in the shell's list.
class ScriptErrors {
public:
    ScriptErrors(Ref<void> const& view, Window viewWindow, Environment&, Editor&);

    ErrorPane pane;

    bool Compile(ShownScript const&); // false: it has errors
    bool HasErrors() const { return First(); }
    void TellSuccess(); // in the status line, until the keyboard leaves the script
    void WithdrawSuccess() { success.Withdraw(); }
    // In the status line, with what does not happen now because of it.
    void TellFirst(ShownScript const&, std::string_view consequence = {});
    void GoToFirst() const;

private:
    CompilerMessage const* First() const; // null: there is none

    Environment& environment;
    Editor& editor;
    Window const window;
    OwnStatusText reason, success;
    std::vector<CompilerMessage> messages; // errors first
};
