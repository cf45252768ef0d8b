#pragma once

#include "platform/development/Notifications.h"

#include <optional>

class Editor;
class LineMarks;
struct Environment;

// The breakpoints of the script that an editor shows. They are kept for the next time that it is opened.
class Breakpoints {
public:
    Breakpoints(Environment&, Editor&, Window view);

    void Show(ClassRef, ScriptId); // of the script that was opened; noScript: it can have none
    void Keep(); // after a change of the text
    void FollowSave(SaveNotice const&);
    void FollowPrototype(AppliedPrototype const&); // the script may have another number
    void Follow(LineMarkChange const&); // that somebody else has made

    std::optional<bool> AtCaret() const; // whether it is on; none: there is no breakpoint
    bool CanHave() const; // the line of the caret can have one
    void Toggle(); // comes or goes
    void ToggleOn();

private:
    void Tell(LineMarkChange::Kind, std::size_t line, bool isOn);

    Environment& environment;
    Editor& editor;
    Window const window;
    LineMarks& all;
    ClassRef object;
    ScriptId script = noScript;
};
