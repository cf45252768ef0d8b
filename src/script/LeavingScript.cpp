// What becomes of an open script when it is left, or when everything is saved.
#include "platform/development/CommandView.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Input.h"
#include "resources/TextIds.h"
#include "script/EditedScript.h"
#include "script/ScriptDesk.h"
#include "script/texts/FirstScript.h"
#include "script/texts/ScriptTitles.h"

// Stores without asking or showing a mistake. False with an empty whyNotStored means that the text
// is wrong, was replaced by another painter, or belongs to a new script. Otherwise whyNotStored
// holds the reason why storing failed. Callers rely on this difference.
bool EditedScript::CommitQuietly()
{
    whyNotStored.clear();
    if (!IsChanged())
        return true;
    // A new script has no number to be stored under, so it passes only while it is empty.
    if (shown.IsNew())
        return !editor.HasText();
    // This is read before Compile, which renews the errors.
    bool const hadErrors = desk.errors.HasErrors();
    if (!desk.errors.Compile(shown) || shown.IsReplaced())
        return false;
    if (hadErrors)
        desk.panes.ShowErrors(false); // remarks alone do not need the room
    return Store();
}

bool EditedScript::Store()
{
    // Both are read before shown.Store, which changes what they describe.
    bool const hadText = !shown.StoredText().empty(), wasOutdated = shown.IsOutdated();
    whyNotStored = shown.Store();
    if (!whyNotStored.empty())
        return false;
    // Lists change when a script gets its first text or loses its last: from empty to some text,
    // hadText is false and the other side true.
    if (hadText != !shown.StoredText().empty() || IsDeclaration(shown.Place().kind))
        TellOfChange();
    if (!IsPainted())
        Tell(NotifyCode::TypingChanged);
    else if (wasOutdated) // nobody has typed, and yet there is something to save
        Tell(NotifyCode::Changed);
    return true;
}

bool EditedScript::TakeBackField()
{
    auto const* const undo = site.GetService<UndoManager>();
    bool const goesOn
        = undo && undo->TypesNext(); // one field after the other, though the rest may be right now
    auto const typed = desk.prototype ? desk.prototype->TakeBack(!goesOn) : std::nullopt;
    if (typed)
        history.NoteTakenBack(shown.Place(), *typed);
    return typed.has_value();
}

bool EditedScript::TypeAgain(TypedField const& typed)
{
    if (!desk.prototype)
        return false;
    view.ActivateAndShow();
    desk.panes.OpenPrototype();
    return desk.prototype->BringBack(typed);
}

// A script that is back, or gone, is seen in all lists. Otherwise it is judged when it is left, as typed text
// is.
void EditedScript::FollowReplay()
{
    // The two are equal when stored nothing meets typed text, or stored text meets an empty
    // editor: the script has come or gone.
    if (IsDeclaration(shown.Place().kind) || shown.StoredText().empty() == editor.HasText())
        CommitQuietly();
}

// There is a script more or less, or variables are declared.
void EditedScript::TellOfChange()
{
    auto const place = shown.Place();
    desk.bar.Redraw();
    if (auto const* const list = KindOf(place).list)
        Tell(NotifyCode::RefreshList, ListRefresh { list, place.object });
}

bool EditedScript::HasTypedFields() const { return desk.prototype && desk.prototype->IsTyping(); }

bool EditedScript::HoldsUnstored() const
{
    // An empty new script holds nothing worth keeping, unless fields of its prototype are being
    // typed.
    return HasTypedFields() || (IsChanged() && (!shown.IsNew() || editor.HasText()));
}

std::optional<WaitingText> EditedScript::Unstored() const
{
    return HoldsUnstored() ? std::optional(Typed()) : std::nullopt;
}

bool EditedScript::CommitFields()
{
    if (!desk.prototype)
        return true;
    if (!desk.prototype->Commit())
        return false;
    // A script that is still new after the fields were committed has no name. That matters only if
    // it has text or typed fields; an empty one passes.
    bool const lacksName = shown.IsNew() && (editor.HasText() || HasTypedFields());
    desk.prototype->TellMissingName(lacksName);
    return !lacksName;
}

bool EditedScript::CommitPrototype(TypedNext typed)
{
    // The question comes only after the fields have failed, and MayGiveUpNew puts it only for a
    // new script. Giving that up counts as success, since nothing is left to commit.
    if (CommitFields() || MayGiveUpNew(TextId::DiscardIncompleteScript))
        return true;
    if (typed == TypedNext::forOther && !WasAsked()) {
        view.ActivateAndShow();
        desk.panes.OpenPrototype();
        desk.typingStop.Begin([this] { desk.prototype->FocusMistake(); });
    }
    return false;
}

// A new script was asked about in MayGiveUpNew. The prototype exists here, because CommitFields
// succeeds without one and its failure leads here.
bool EditedScript::WasAsked() const { return shown.IsNew() || desk.prototype->HasDeclined(); }

bool EditedScript::MayGiveUpNew(TextId question)
{
    // No is the default button, so a hasty Enter keeps the script.
    if (!shown.IsNew()
        || sysMessageBox(environment, view.GetViewWindow(), LoadString(TextId::ScriptCaption),
               MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, question)
            != IDYES)
        return false;
    // GiveUpNew leaves the script and hands back what was typed, which the history keeps. It has a
    // value, as the script was found to be new above.
    history.EndUnnamed(*GiveUpNew());
    return true;
}

// A text without a name need not hold up all else.
bool EditedScript::CommitFieldsForSave()
{
    // The focus is read first, because committing and activating the view can move it.
    bool const isTyping = desk.prototype && desk.prototype->HasFocus();
    if (CommitFields())
        return true;
    view.ActivateAndShow(); // it is asked about
    desk.panes.OpenPrototype();
    // For a function object the developer is not offered to discard the script; the mistake is
    // shown instead.
    bool const isAll = IsFunctionObject(environment.runtime, shown.Place().object);
    if (!isAll && MayGiveUpNew(TextId::DiscardIncompleteScript))
        return true;
    auto const focusMistake = [this] { desk.prototype->FocusMistake(); };
    focusMistake();
    if (!isTyping && !WasAsked())
        desk.typingStop.Begin(focusMistake);
    return false;
}

// As far as it can be.
void EditedScript::DeclareUnfinished()
{
    auto const typed = desk.prototype->Entered().name;
    constexpr int most = 100;
    // The typed name is tried first, then unsaved, unsaved2 and so on up to unsaved99. The loop
    // ends as soon as the script is no longer new.
    for (int number = 0; shown.IsNew() && number < most; ++number) {
        auto const other = number > 1 ? "unsaved" + std::to_string(number) : "unsaved";
        desk.prototype->Enter({ .name = number == 0 ? typed : other });
        std::ignore = desk.prototype->Commit();
    }
}

// The library of the application takes nothing.
void EditedScript::KeepWithObject()
{
    editor.SelectAll();
    editor.CommentLines(true);
    // The text is copied before Load replaces the editor's content. As remarks it can go on top of
    // another script without becoming part of its code.
    auto const typed = editor.GetText();
    auto const object = shown.Place().object;
    Load(FindFirstScript(environment.runtime, object,
        IsFunctionObject(environment.runtime, object) ? CodeKind::function : CodeKind::instanceVariables));
    editor.Replace({ 0, 0 }, typed + "\r\n");
    std::ignore = CommitQuietly();
}

// What is wrong is kept as remarks: a text below the one that was right, its declaration above.
void EditedScript::KeepUnfinished()
{
    if (!HoldsUnstored())
        return;
    std::string declaration;
    if (!CommitFields()) {
        // The line is written before DeclareUnfinished enters other names, so it shows the
        // declaration as it was typed.
        declaration = "//" + FormatWholePrototype(desk.prototype->Entered()) + "\r\n";
        DeclareUnfinished();
    }
    // Remarks help when the text is wrong or was replaced. They do not help when storing was
    // refused for a reason of its own, which is left to KeepWithObject below.
    if (!CommitQuietly() && whyNotStored.empty()) {
        // Otherwise CommitQuietly would go on failing, because the text still counts as replaced.
        if (auto const replacing = shown.FindReplacing())
            shown.AcceptReplacing(*replacing);
        editor.SelectAll();
        editor.CommentLines(true);
        // The result is the stored text, a line break, and then the typed lines as remarks.
        // Without stored text the line break is left out.
        auto kept = shown.Stored();
        kept.body += (kept.body.empty() ? "" : "\r\n") + editor.GetText();
        ChangeTo(kept);
    }
    if (!CommitQuietly() && !whyNotStored.empty())
        return KeepWithObject();
    // The declaration goes in last, since the steps above replace or comment out the whole text.
    if (!declaration.empty())
        editor.Replace({ 0, 0 }, declaration);
    if (!CommitQuietly() && !shown.IsNew())
        Store(); // what was there is wrong, too, and stays so
}

bool EditedScript::KeepWaiting(ScriptPlace const& place)
{
    // Load does not ask about what is open, so that is kept first. Load then takes up the text
    // waiting for the place, and the second call keeps that one.
    KeepUnfinished();
    Load(place);
    KeepUnfinished();
    return true;
}

bool EditedScript::CommitForSave()
{
    if (!CommitFieldsForSave())
        return false;
    bool const isRight = Commit();
    if (!isRight)
        desk.errors.TellFirst(shown, "Not saved. ");
    return isRight;
}

bool EditedScript::Commit(TypedNext typed)
{
    if (!CommitPrototype(typed))
        return false;
    // A round fails because of a mistake, a refused store or a replaced text. Only the last can be
    // settled by a question, and it is put only if the text compiles. After a Yes the text no
    // longer counts as replaced, and the next round stores it.
    while (!CommitQuietly()) {
        auto const replacing = shown.FindReplacing();
        if (!replacing || !desk.errors.Compile(shown))
            return TellWhyOpen(typed), false;
        if (!MayReplace(*replacing))
            return false;
    }
    return true;
}

void EditedScript::TellWhyOpen(TypedNext typed)
{
    // It is a copy, because another CommitQuietly would clear the member before the message
    // appears.
    auto const reason = whyNotStored; // whoever comes to the view tries it once more
    if (reason.empty())
        return ShowMistake(typed);
    view.ActivateAndShow();
    sysShowMessageBox(
        environment, view.GetViewWindow(), LoadString(TextId::ScriptCaption), MB_ICONEXCLAMATION, {}, reason);
}

bool EditedScript::MayReplace(ShownScript::ReadText const& replacing)
{
    view.ActivateAndShow();
    if (sysMessageBox(environment, view.GetViewWindow(), LoadString(TextId::ScriptCaption),
            MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, TextId::ScriptReplaced,
            GetScriptName(environment.runtime, shown.Place()))
        != IDYES)
        return false;
    shown.AcceptReplacing(replacing);
    return true;
}

void EditedScript::ShowMistake(TypedNext typed)
{
    view.ActivateAndShow();
    desk.panes.ShowErrors(true);
    // If the developer was on his way to another script, the focus is handed to typingStop;
    // otherwise it moves at once.
    auto const focusText = [this] { SetFocus(editor.GetWindow()); };
    if (typed == TypedNext::forOther)
        desk.typingStop.Begin(focusText);
    else
        focusText();
    desk.errors.TellFirst(shown);
}

void EditedScript::Compile()
{
    if (desk.prototype && !desk.prototype->Commit())
        return;
    if (shown.IsNew()) {
        MessageBeep();
        return sysShowMessage(environment, TextId::PrototypeNeeded);
    }
    // The text is compiled even if it is unchanged, which CommitQuietly would pass over.
    if (!desk.errors.Compile(shown)) {
        desk.errors.GoToFirst();
        return ShowMistake();
    }
    desk.panes.ShowErrors(false);
    CommitQuietly();
    desk.errors.TellSuccess();
}

bool EditedScript::MayClose()
{
    // A new script that lacks something has its own question. Yes gives it up and lets the view
    // close, and Commit is not tried.
    if (shown.IsNew() && !CommitFields())
        return MayGiveUpNew(TextId::DiscardScript);
    if (Commit()) {
        // Text that differs from the stored one without counting as a change would be lost with
        // the view, so it waits.
        KeepUnlikeStored();
        return true;
    }
    if (sysMessageBox(environment, view.GetViewWindow(), LoadString(TextId::ScriptCaption),
            MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, TextId::DiscardScript)
        != IDYES)
        return false;
    GiveUp();
    return true;
}

// A step like others: Undo opens the view again.
void EditedScript::GiveUp()
{
    if (auto const replacing = shown.FindReplacing())
        shown.AcceptReplacing(*replacing);
    // Typing ends here, so that giving up is a step apart from the last typed characters.
    history.EndTyping();
    ChangeTo(shown.Stored());
    // This comes last, because ChangeTo edits the text.
    editor.SetModified(false);
}

bool EditedScript::StoreWaiting(ScriptPlace const& place)
{
    // Where the developer was is noted before ShowScript leaves it. ShowScript brings in the
    // waiting text, and CommitForSave stores it. After a failure the script stays open with its
    // mistake; after success the former script and selection return.
    auto const before = shown.Place();
    auto const ancestor = shown.Ancestor();
    auto const selection = editor.GetSelection();
    if (!ShowScript(place) || !CommitForSave())
        return false;
    Load(before, ancestor);
    editor.SetSelection(selection);
    return true;
}

WaitingText EditedScript::Typed() const
{
    auto typed = shown.Typed();
    if (shown.IsNew() || HasTypedFields())
        typed.declaration = desk.prototype->Entered();
    return typed;
}

std::optional<WaitingText> EditedScript::GiveUpNew()
{
    if (!shown.IsNew())
        return {};
    // This is read before LoadFirst, which replaces the text and the fields.
    auto typed = Typed();
    LoadFirst(typed.place);
    return typed;
}

void EditedScript::TakeUpNew(WaitingText const& text)
{
    // The editor holds one new script at a time, so text already typed for another one has to
    // wait.
    if (shown.IsNew() && editor.HasText())
        waiting.Keep(Typed());
    Declare(text.place, *text.declaration, text.text);
}
