#pragma once

#include "platform/editor/SelectionBar.h"
#include "platform/windows/dialogs/TypingStop.h"
#include "script/ScriptErrors.h"
#include "script/ScriptPanes.h"
#include "script/prototypes/PrototypeView.h"

class ShownScript;

// The windows of a script view, and how they share its room: the lists from which a script is chosen, its
// prototype, its text, and what is wrong with it.
class ScriptDesk {
public:
    ScriptDesk(Ref<void> const& view, Window viewWindow, ServiceRegistry&, Editor&, ScriptContextSink&,
        PrototypeSink&, SelectionBar::Shows);

    explicit operator bool() const { return bar && errors.pane; } // false: one of them is missing
    bool HasOnlyDeclarations() const { return !prototype; }

    void Arrange();
    void Paint();
    void Show(ShownScript const&); // all but its text
    std::string GetLayoutString() const;
    void SetLayoutString(std::string_view);

    Editor& editor;
    SelectionBar bar;
    ScriptErrors errors;
    std::unique_ptr<PrototypeView> const prototype; // of events and functions; null in a view of declarations
    ScriptPanes panes;
    TypingStop typingStop; // at a script that cannot be left

private:
    Window const window;
};
