#pragma once

#include "platform/editor/ErrorPane.h"
#include "platform/system/StatusText.h"

class ShownScript;
struct Environment;

// What the last compile said of the script in an editor: in the pane below it and in the shell's list.
class ScriptErrors {
public:
    ScriptErrors(Ref<void> const& view, Window viewWindow, Environment&, Editor&);

    ErrorPane pane;

    bool Compile(ShownScript const&); // false: it has errors
    bool HasErrors() const { return First(); }
    // In the status line. The second tells also what does not happen now because of it.
    void TellSuccess() const;
    void TellFirst(ShownScript const&, std::string_view consequence = {}) const;
    void Withdraw() const { news.Withdraw(); } // the script is another now, or left
    void GoToFirst() const;

private:
    CompilerMessage const* First() const; // null: there is none

    Environment& environment;
    Editor& editor;
    Window const window;
    StatusText const news;
    std::vector<CompilerMessage> messages; // errors first
};
