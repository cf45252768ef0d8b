#include "painted/PaintedKind.h"
#include "script/ScriptView.h"
#include "script/texts/FirstScript.h"
#include "script/texts/ScriptTitles.h"

#include "painted/PainterRecord.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/system/FrameCommands.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/menus/Menus.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "script/ScriptCommands.h"
#include "surface/ContextMenu.h"

// What the developer does in the editor, in the bar above it and in the prototype.

void ScriptView::OnTextChanged(TextChange const& change)
{
    bool const extended = shown->ExtendsAncestor();
    shown->ExtendWhenEmpty();
    history.Add(shown->Place(), { change, extended, shown->ExtendsAncestor() }, editor->GetText());
    breakpoints->Keep();
    completion->OnTyped(change);
    if (IsPainted(shown->Place()))
        Notify(NotifyCode::Changed);
    else
        Notify(NotifyCode::TypingChanged, true); // a save stores it, and nothing else has changed
}

void ScriptView::OnEditorActivated()
{
    Activate();
    ReadSettings(); // another painter may have changed them
    FollowStored();
    TellOfObject();
}

void ScriptView::ReadSettings()
{
    auto const before = std::exchange(settings, {});
    settings.Read(environment);
    if (settings.look != before.look)
        editor->SetLook(settings.look);
}

void ScriptView::OnSelectionChanged() { sysUpdateCommandStates(environment, window); }

void ScriptView::OnEditorStatusText(std::string_view text)
{
    if (GetFocus() == editor->GetWindow())
        sysSetStatusText(environment, window, 0, caretPlace = text);
    if (completion)
        completion->OnCaretMoved();
}

// What is right counts at once, for the lists and for other painters.
void ScriptView::OnEditorKillFocus()
{
    history.EndTyping();
    CommitQuietly();
    completion->Close();
    sysWithdrawStatusText(environment, caretPlace);
}

void ScriptView::OnScriptContextChange(ScriptPlace const& chosen)
{
    Open(FindFirstScript(environment.runtime, chosen.object, chosen.kind, chosen.script), false);
}

std::string ScriptView::ShownNameOf(ClassRef object) const
{
    return GetShownName(environment.runtime, object);
}

void ScriptView::OnLevelChange(ClassRef level)
{
    auto const place = shown->Place();
    if (ShowLevel(place, level == place.object ? ClassRef() : level))
        SetFocus(editor->GetWindow());
}

void ScriptView::OnSameChosen() { SetFocus(editor->GetWindow()); }
void ScriptView::OnPrototypeTyping(bool isTyping) { Notify(NotifyCode::TypingChanged, &isTyping); }

void ScriptView::OnDeclared(ScriptId id)
{
    auto typed = TypedNew();
    typed.declaration->name.clear();
    shown->Redeclare(id);
    prototype->FollowDeclaration(id);
    history.EndUnnamed(std::move(typed), shown->Place());
    CommitQuietly(); // later steps of the declaration hold the stored text
    breakpoints->Show(shown->Place().object, id);
    ShowPlace();
}

void ScriptView::NameDeletion(Menu popup) const
{
    if (auto const state = GetMenuState(popup, CommandId::ScriptDelete, MF_BYCOMMAND))
        ModifyMenu(popup, CommandId::ScriptDelete, MF_BYCOMMAND | *state, CommandId::ScriptDelete,
            LoadString(
                shown->Place().kind == CodeKind::function ? TextId::DeleteFunction : TextId::DeleteEvent));
}

void ScriptView::OnPrototypeMenu()
{
    Activate();
    bool const isOfObject = !(FindFacts() & isFunctionObject);
    Menu const menu = LoadMenu(isOfObject ? MenuId::EventPrototype : MenuId::FunctionPrototype);
    Menu const popup = GetSubMenu(menu, 0);
    NameDeletion(popup);
    GreyContextMenu(*site.GetService<PainterRecord>(), popup);
    if (prototype->HasLabels())
        CheckMenuItem(popup, CommandId::ShowLabels, MF_BYCOMMAND | MF_CHECKED);
    TrackPopupMenu(popup, TPM_RIGHTBUTTON, GetCursorPos(), window);
    DestroyMenu(menu);
}

DropEffect ScriptView::DragOver(Drag const& drag)
{
    return std::holds_alternative<ScriptLocation>(drag.item) ? DropLink : DropNone;
}

void ScriptView::Drop(Drag const& drag)
{
    Activate();
    auto const& location = std::get<ScriptLocation>(drag.item);
    Open(FindFirstScript(environment.runtime, location.object, location.kind, location.script), false);
}
