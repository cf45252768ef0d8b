/*
 * Passes what happens in the editor, the lists and the prototype on to the parts of the script
 * view that do the work. Typing goes to the script first and then to completion; losing the
 * keyboard ends the undo step, commits the text and clears the status line. A script chosen in a
 * list and one dropped here take the same way, through FindFirstScript to Open.
 */
#include "script/ScriptInput.h"

#include "platform/development/NotificationHub.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Input.h"
#include "script/ScriptMenus.h"
#include "script/ScriptView.h"
#include "script/texts/FirstScript.h"
#include "script/texts/ScriptTitles.h"

ScriptInput::ScriptInput(ScriptView& around)
    : view(around)
    , caretPlace(around.environment, StatusKind::state)
{
}

// The editor

void ScriptInput::OnTextChanged(TextChange const& change)
{
    // The message speaks of the text as it was compiled, which this change has made out of date.
    view.Desk().errors.Withdraw();
    view.Script().OnTyped(change);
    view.Completion().OnTyped(change);
}

void ScriptInput::OnEditorActivated()
{
    view.Activate();
    view.ReadSettings(); // another painter may have changed them
    view.Script().FollowStored();
    view.Script().TellOfObject();
}

bool ScriptInput::OnEditorKey(unsigned message, int key) { return view.Completion().OnKey(message, key); }

void ScriptInput::OnSelectionChanged() { sysUpdateCommandStates(view.environment, view.GetViewWindow()); }

void ScriptInput::OnEditorStatusText(std::string_view text)
{
    // The place is told just while the editor has the keyboard: OnEditorKillFocus withdraws it,
    // and a late text must not bring it back. Completion hears of the move either way.
    if (GetFocus() == view.GetEditor().GetWindow())
        caretPlace.Tell(std::string(text));
    view.Completion().OnCaretMoved();
}

// What is right counts at once, for the lists and for other painters.
void ScriptInput::OnEditorKillFocus()
{
    // What is typed after the keyboard comes back is then a new undo step, even if it carries on
    // at the same spot.
    view.Script().history.EndTyping();
    view.Script().CommitQuietly();
    view.Completion().Close();
    caretPlace.Withdraw();
    view.Desk().errors.Withdraw();
}

void ScriptInput::OnEditorContextMenu(Point screen) { ShowScriptMenu(view, ScriptMenu::whole, screen); }

// The lists above it

void ScriptInput::OnScriptContextChange(ScriptPlace const& chosen)
{
    view.Open(FindFirstScript(view.environment.runtime, chosen.object, chosen.kind, chosen.script));
}

void ScriptInput::OnLevelChange(ClassRef level) { view.OpenLevel(level); }

std::string ScriptInput::ShownNameOf(ClassRef object) const
{
    return GetShownName(view.environment.runtime, object);
}

// Choosing what is shown already opens nothing and just gives the keyboard back to the text.
void ScriptInput::OnSameChosen() { SetFocus(view.GetEditor().GetWindow()); }

// The prototype

void ScriptInput::OnPrototypeActivated() { view.Activate(); }

void ScriptInput::OnPrototypeTyping()
{
    view.Services().GetService<NotificationHub>()->Notify(NotifyCode::TypingChanged);
}

void ScriptInput::OnDeclared(ScriptId id) { view.Script().OnNamed(id); }
void ScriptInput::OnPrototypeMenu(Point screen) { ShowPrototypeMenu(view, screen); }

// Scripts that are dragged from a list

DropEffect ScriptInput::DragOver(Drag const& drag)
{
    // A dropped script is opened here, not moved or copied, hence the link.
    return std::holds_alternative<ScriptLocation>(drag.item) ? DropLink : DropNone;
}

void ScriptInput::Drop(Drag const& drag)
{
    view.Activate();
    // get throws for another kind of item; DragOver has answered DropNone to those.
    auto const& location = std::get<ScriptLocation>(drag.item);
    view.Open(FindFirstScript(view.environment.runtime, location.object, location.kind, location.script));
}
