#pragma once

#include "script/Breakpoints.h"
#include "script/ScriptHistory.h"
#include "script/texts/ShownScript.h"

#include <functional>

class CommandView;
class ScriptDesk;

// The script that is open in a view: how it comes into the editor, and what becomes of it when it is left. A
// right text goes into its class at once. A wrong one stays open, or waits when a step of undo needs the
// editor.
class EditedScript final : public ScriptWriter {
public:
    // The last is told when its title is another one.
    EditedScript(CommandView&, ServiceRegistry&, ScriptDesk&, std::function<void()> listener);

    ShownScript const& Shown() const { return shown; }
    void RenewOutdated() { shown.RenewOutdated(); }

    bool ShowScript(ScriptPlace const&) override;
    bool ShowLevel(ScriptPlace const&, ClassRef ancestor); // of the same script; false: as ShowScript
    void Load(ScriptPlace const&, ClassRef ancestor = {}); // whatever is open
    void Declare(ScriptPlace const&, ScriptPrototype const&, std::string const& text); // begins a new one
    void Duplicate(); // its text and declaration, for another name
    Editor& GetEditor() override;
    void ExtendAncestor(bool) override;
    void ToggleExtending();
    void Revert(); // to the text as it was opened

    // What the developer types next: for this script, or for another one that he has asked for.
    enum class TypedNext : bool { forThis, forOther };
    // False: it is wrong, and stays as it is. The first two tell so, and lead to the mistake.
    bool Commit(TypedNext = TypedNext::forThis);
    bool CommitForSave();
    bool CommitQuietly();
    bool TakeBackField(); // of its prototype, in which the developer is typing; false: none
    bool TypeAgain(TypedField const&) override;
    void FollowReplay(); // a step has been undone, or done again
    bool HoldsUnstored() const;
    std::optional<WaitingText> Unstored() const override;
    bool MayClose(); // asks when it is wrong
    void Compile(); // and tells the developer what it found
    bool StoreWaiting(ScriptPlace const&) override;
    void KeepUnfinished(); // nobody will mend it any more
    bool KeepWaiting(ScriptPlace const&) override;
    void TakeUpNew(WaitingText const&) override;
    std::optional<WaitingText> GiveUpNew() override;

    // What others do to it
    void OnTyped(TextChange const&);
    void OnNamed(ScriptId);
    void FollowStored() override;
    void JoinStored() override;
    bool SeparateJoined() override;
    void JoinAgain() override;
    void FollowPrototype(AppliedPrototype const&);
    void FollowObject(); // which may have another name, or be deleted and come back
    void FollowSave(SaveNotice const&);
    void LeaveDeleted(ScriptLocation const&);
    void TellOfObject(); // whose events the list of events shows

    Breakpoints breakpoints;
    ScriptHistory history;

private:
    bool IsChanged() const; // unlike what the class has
    bool IsPainted() const; // a part of what the painter shows: global declarations are the application's
    bool Store(); // right or wrong
    bool CommitFields(); // false: they are wrong, or a text has no name yet
    bool CommitFieldsForSave(); // false: the developer sees what is wrong or missing
    void DeclareUnfinished();
    void KeepWithObject(); // what should have gone to the application
    bool CommitPrototype(TypedNext); // false: it is incomplete, and the developer wants to keep it
    bool WasAsked() const; // about the fields that are wrong
    bool MayGiveUpNew(TextId question); // false: it has a name, or the developer wants to keep it
    void TellWhyOpen(TypedNext); // wrong, or a reason of the library
    bool MayReplace(ShownScript::ReadText const&); // which another painter has stored since
    void ChangeTo(ShownScript::ReadText const&); // in one step
    void GiveUp(); // what was typed since it was stored last
    bool HasTypedFields() const; // of a prototype, which are not declared
    WaitingText Typed() const;
    void ShowMistake(TypedNext = TypedNext::forThis); // the caret stays where the developer is typing
    void Show();
    void KeepUnlikeStored();
    void NoteCaret();
    void ReturnToCaret();
    void LoadFirst(ScriptPlace const& former); // which is gone
    void TellOfChange();
    void Tell(NotifyCode, Notice = nullptr) const;

    CommandView& view;
    ServiceRegistry& site;
    Environment& environment;
    ScriptDesk& desk;
    Editor& editor;
    WaitingTexts& waiting;
    ShownScript shown;
    std::vector<std::pair<ScriptPlace, CaretLine>> carets; // of the scripts that were left
    struct {
        ScriptPlace place;
        std::string own, former, others, text; // what was typed here, and what it became
    } joined; // last
    std::string whyNotStored; // a right text, when it was tried last
    std::function<void()> const onTitle;
};
