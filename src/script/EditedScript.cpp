/*
 * Brings scripts into one editor and keeps its text, the prototype, the breakpoints, the history
 * and the panes in step. Load is the way to a script that exists: it notes the caret, replaces the
 * text and takes up what was waiting for that place. Declare does the same work for a script that
 * has no number yet. Neither asks whether the open text may be left; ShowLevel settles that before
 * it calls Load. Typing, naming, saves, deletions and changes by other painters arrive through the
 * methods further down.
 */
#include "script/EditedScript.h"

#include "platform/development/CommandView.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/system/frame/FrameCommands.h"
#include "script/ScriptDesk.h"
#include "script/texts/FirstScript.h"
#include "script/texts/JoinDeclarations.h"

EditedScript::EditedScript(
    CommandView& around, ServiceRegistry& services, ScriptDesk& windows, std::function<void()> listener)
    : breakpoints(*services.GetService<Environment>(), windows.editor, around.GetViewWindow())
    , history(services, windows.HasOnlyDeclarations() ? ViewCode::declarations : ViewCode::script)
    , view(around)
    , site(services)
    , environment(*services.GetService<Environment>())
    , desk(windows)
    , editor(windows.editor)
    , waiting(WaitingTexts::Of(services))
    , shown(environment, editor)
    , onTitle(std::move(listener))
{
}

Editor& EditedScript::GetEditor() { return editor; }

void EditedScript::Tell(NotifyCode code, Notice notice) const
{
    site.GetService<NotificationHub>()->Notify(code, notice);
}

bool EditedScript::IsPainted() const
{
    return OwnerOf(environment, shown.Place()).entry == shown.Place().object.entry;
}

// Declarations that are undone to the stored text are no change. A script can have another one: that it
// extends its ancestor's, or is declared otherwise.
bool EditedScript::IsChanged() const
{
    return editor.IsModified()
        && !(IsDeclaration(shown.Place().kind) && editor.GetText() == shown.StoredText());
}

// It is opened

bool EditedScript::ShowScript(ScriptPlace const& wanted)
{
    // A script shown as an ancestor's level does not count as shown, even at the same place, and
    // is loaded anew.
    bool const isShown = wanted == shown.Place() && shown.IsOpen() && !shown.Ancestor();
    if (isShown)
        FollowStored();
    if (!isShown && !ShowLevel(wanted, {}))
        return false;
    if (!shown.IsOpen() && desk.prototype && wanted.object && !IsDeclaration(wanted.kind))
        Declare(wanted, FirstPrototype(wanted.kind), {}); // there is none yet
    return true;
}

// Another painter may have changed what belongs to the application, and a list the scripts of an object.
void EditedScript::FollowStored()
{
    // Load gets a copy of the place, since it works with a reference while it changes what is
    // shown.
    if (!IsChanged() && shown.IsReplaced())
        Load(ScriptPlace(shown.Place()));
}

// Global declarations are typed in all painters, and none drops what another one has.
void EditedScript::JoinStored()
{
    auto const replacing = shown.FindReplacing();
    if (!replacing || !IsChanged() || !IsGlobal(shown.Place().kind))
        return FollowStored();
    if (editor.GetText() == replacing->body) // it comes from here
        return;
    // If the editor still holds the last joined text, the own part is put back and the earlier
    // former text remains the base. Otherwise a new join begins, with the stored text as its base.
    if (!SeparateJoined())
        joined = { .place = shown.Place(), .former = shown.StoredText() };
    joined.others = replacing->body;
    shown.AcceptReplacing(*replacing);
    JoinAgain();
}

bool EditedScript::SeparateJoined()
{
    // Any typing after the join makes the texts differ. The whole text then counts as typed here
    // and is not taken apart.
    if (joined.place != shown.Place() || joined.text != editor.GetText())
        return false;
    UndoSuspension const noStep(site.GetService<UndoManager>());
    editor.ChangeTo(joined.own);
    return true;
}

void EditedScript::JoinAgain()
{
    UndoSuspension const noStep(site.GetService<UndoManager>());
    joined.own = editor.GetText();
    // The three parts stay in joined, so that a later change from outside can be joined from the
    // own text instead of from an earlier result.
    joined.text = JoinDeclarations(joined.own, joined.former, joined.others);
    editor.ChangeTo(joined.text);
    history.EndTyping();
}

bool EditedScript::ShowLevel(ScriptPlace const& wanted, ClassRef ancestor)
{
    auto const* const undo = site.GetService<UndoManager>();
    bool const isReplaying = undo && undo->IsReplaying();
    // A replay cannot stop for a question, so what cannot be stored waits. Fields are tested
    // separately, because CommitQuietly looks at the text alone. Outside a replay, a failed Commit
    // leaves the open script where it is.
    if (isReplaying && (!CommitQuietly() || HasTypedFields()))
        waiting.Keep(Typed()); // the step needs its own script, and may well mend this one later
    else if (!isReplaying && !Commit(TypedNext::forOther))
        return false;
    else
        KeepUnlikeStored();
    Load(wanted, ancestor);
    return true;
}

// Blank lines come back with their script.
void EditedScript::KeepUnlikeStored()
{
    if (auto typed = shown.UnlikeStored())
        waiting.Keep(*std::move(typed));
}

void EditedScript::NoteCaret()
{
    if (!shown.IsOpen() || shown.IsNew() || shown.Ancestor())
        return;
    // The old entry goes first, so a place has one caret at most.
    std::erase_if(carets, [&](auto const& each) { return each.first == shown.Place(); });
    carets.emplace_back(shown.Place(), editor.GetCaretLine());
}

void EditedScript::ReturnToCaret()
{
    auto const left = std::ranges::find(carets, shown.Place(), &decltype(carets)::value_type::first);
    if (left == carets.end() || shown.Ancestor())
        return;
    editor.GoTo(left->second.line);
    // The text may have become shorter: column 12 in a line of 5 characters becomes column 5.
    auto const place
        = editor.GetSelection().to + std::min(left->second.column, editor.GetCaretLine().text.size());
    editor.SetSelection({ place, place });
}

void EditedScript::Load(ScriptPlace const& place, ClassRef ancestor)
{
    // This must come before shown.Load, while the place and the editor still belong to the script
    // that is left.
    NoteCaret();
    if (place != shown.Place())
        desk.panes.EndPrototype();
    shown.Load(place, ancestor);
    // An ancestor's script is shown as it is stored. Text waiting for the place itself is left
    // waiting.
    auto const typed = ancestor ? std::nullopt : waiting.Take(place);
    // Without a number there is nothing to load, so the script begins again from its typed fields
    // and text.
    if (typed && typed->declaration && place.script == noScript)
        return Declare(place, *typed->declaration, typed->text);
    if (typed)
        shown.TakeUp(*typed);
    // The caret returns after the waiting text is in, because its line and column refer to the
    // text that is finally shown.
    ReturnToCaret();
    history.EndTyping();
    breakpoints.Show(ancestor ? ancestor : place.object, place.script);
    desk.panes.ShowErrors(false);
    Show();
    if (typed && typed->declaration)
        desk.prototype->Enter(*typed->declaration);
}

// Where nothing else of its kind is left, an event can be written.
void EditedScript::LoadFirst(ScriptPlace const& former)
{
    auto const first = FindFirstScript(environment.runtime, former.object, former.kind);
    Load(first.script != noScript ? first
                                  : FindFirstScript(environment.runtime, former.object, CodeKind::event));
}

void EditedScript::Show()
{
    desk.Show(shown);
    onTitle();
    TellOfObject();
    sysUpdateCommandStates(environment, view.GetViewWindow());
}

void EditedScript::TellOfObject()
{
    if (auto const place = shown.Place(); place.object && place.kind == CodeKind::event)
        Tell(NotifyCode::RefreshList, ListRefresh { ViewCode::eventList, place.object, true });
}

void EditedScript::Declare(ScriptPlace const& place, ScriptPrototype const& first, std::string const& text)
{
    // The text and the caret are kept before StartNew replaces both.
    KeepUnlikeStored();
    NoteCaret();
    shown.StartNew(place, text);
    desk.panes.ShowErrors(false);
    desk.panes.OpenPrototype();
    Show();
    desk.prototype->StartNew(place, first);
}

void EditedScript::Duplicate()
{
    // The open script is committed first, so the prototype and the text that are copied belong
    // together. The copy has no name and does not count as inherited.
    auto const place = shown.Place();
    if (place.script == noScript || !Commit(TypedNext::forOther))
        return;
    auto copy = vmGetScriptPrototype(environment.runtime, place.object, place.script);
    copy.name.clear();
    copy.inherited = false;
    view.ActivateAndShow();
    Declare(place, copy, std::string(editor.GetText()));
    // The whole text enters the history as one insertion into the new script.
    history.Add(shown.Place(), { { .inserted = editor.GetText() } }, editor.GetText());
    desk.prototype->FocusName();
}

void EditedScript::ExtendAncestor(bool on)
{
    if (on == shown.ExtendsAncestor())
        return;
    shown.ExtendAncestor(on);
    Tell(NotifyCode::Changed);
}

void EditedScript::ToggleExtending()
{
    bool const before = shown.ExtendsAncestor();
    // The step is recorded here and not in ExtendAncestor, which can thus set the option without
    // adding to the history.
    history.Add(shown.Place(), { {}, before, !before }, editor.GetText());
    ExtendAncestor(!before);
}

void EditedScript::ChangeTo(ShownScript::ReadText const& wanted)
{
    // The text and the ancestor option are undone together.
    UndoGroup const step(site.GetService<UndoManager>());
    editor.ChangeTo(wanted.body);
    if (shown.ExtendsAncestor() != wanted.extendsAncestor)
        ToggleExtending();
}

void EditedScript::Revert()
{
    // The text that another painter has stored is accepted first, so that the comparison below is
    // made with the latest one.
    if (auto const replacing = shown.FindReplacing())
        shown.AcceptReplacing(*replacing);
    ChangeTo(shown.Opened());
    // Going back to the opened text can still leave a change, if something else was stored in the
    // meantime.
    editor.SetModified(shown.Opened() != shown.Stored());
}

// It is changed

void EditedScript::OnTyped(TextChange const& change)
{
    // ExtendWhenEmpty may alter the option. The history gets its value from before and after,
    // along with the typed change.
    bool const extended = shown.ExtendsAncestor();
    shown.ExtendWhenEmpty();
    history.Add(shown.Place(), { change, extended, shown.ExtendsAncestor() }, editor.GetText());
    breakpoints.Keep();
    if (IsPainted())
        Tell(NotifyCode::Changed);
    else
        Tell(NotifyCode::TypingChanged); // a save stores it, and nothing else has changed
}

void EditedScript::OnNamed(ScriptId id)
{
    // The state without a name is taken before Redeclare gives the script its number. The history
    // receives it together with the new place.
    auto typed = Typed();
    typed.declaration->name.clear();
    shown.Redeclare(id);
    desk.prototype->FollowDeclaration(id);
    history.EndUnnamed(std::move(typed), shown.Place());
    CommitQuietly(); // later steps of the declaration hold the stored text
    breakpoints.Show(shown.Place().object, id);
    Show();
}

void EditedScript::FollowPrototype(AppliedPrototype const& applied)
{
    // Marks move for any script of any object, so this comes before the tests for the one that is
    // shown.
    breakpoints.FollowPrototype(applied);
    auto const place = shown.Place();
    if (applied.object != place.object || IsDeclaration(place.kind))
        return;
    // If number 7 becomes 9, the previous 7 is compared with the open script. If there was no
    // previous number, 9 itself is compared.
    bool const isShown = place.script != noScript // one that had no text yet has its number already
        && (applied.previous == noScript ? applied.script : applied.previous) == place.script;
    if (!isShown)
        return desk.bar.Refresh();
    shown.Redeclare(applied.script);
    if (desk.prototype)
        desk.prototype->FollowDeclaration(applied.script);
    Show();
}

void EditedScript::LeaveDeleted(ScriptLocation const& deleted)
{
    auto const place = shown.Place();
    if (deleted.object != place.object || IsDeclaration(place.kind))
        return;
    if (deleted.script != place.script)
        return desk.bar.Refresh();
    if (editor.IsModified() || HasTypedFields()) {
        // The text is kept for undo and also among the waiting texts, since LoadFirst replaces it
        // in the editor.
        auto typed = Typed();
        waiting.KeepForUndo(typed);
        waiting.Keep(std::move(typed));
    }
    LoadFirst(place);
}

// When its object is there again, so is the text, right or wrong.
void EditedScript::FollowObject()
{
    auto& runtime = environment.runtime;
    if (shown.IsOpen() && !IsThere(runtime, shown.Place().object)) {
        // The typed state is read before Load empties the view. Its place is noted afterwards, and
        // the next branch opens it when the object is there again.
        auto const typed = Typed();
        if (shown.IsNew() || editor.IsModified() || HasTypedFields())
            waiting.Keep(typed);
        Load({});
        shown.NoteLost(typed.place);
    } else if (auto const lost = shown.Lost(); !shown.IsOpen() && IsThere(runtime, lost.object)) {
        Load(lost);
    } else {
        desk.bar.Refresh();
        onTitle();
    }
}

void EditedScript::FollowSave(SaveNotice const& saved)
{
    breakpoints.FollowSave(saved);
    shown.FollowSave(saved);
    // The remembered places name objects too. They must follow the new entry, or the carets would
    // no longer be found.
    for (auto& [place, caret] : carets)
        saved.Follow(place.object);
    if (auto const place = shown.Place(); HasGone(environment.runtime, place))
        return LoadFirst(place);
    saved.entry == saved.formerEntry ? onTitle() : Show();
}
