#pragma once

#include "foundation/ViewBase.h"
#include "platform/development/DragService.h"
#include "platform/dialogs/PropertyPage.h"
#include "platform/editor/SelectionBar.h"
#include "script/Breakpoints.h"
#include "script/ScriptErrors.h"
#include "script/ScriptHistory.h"
#include "script/ScriptPanes.h"
#include "script/ScriptSettings.h"
#include "script/completion/Completer.h"
#include "script/prototypes/PrototypeView.h"
#include "script/texts/ShownScript.h"

enum class ScriptMenu {
    whole,
    pasteSpecial,
    functions,
    sql,
    statements
}; // the last three in the order of the menu

// View "WSS": writes the texts of the painted object, one at a time. View "WSV" is the same for its
// declarations only.
class ScriptView final
    : public ViewBase
    , public ScriptWriter
    , EditorSink
    , ScriptContextSink
    , PrototypeSink
    , DropTarget {
public:
    ScriptView(ServiceRegistry&, ViewFrame&, SelectionBar::Shows);

    bool QueryCloseView() override;
    std::string GetLayoutString() const override;
    void SetLayoutString(std::string_view) override;

    bool ShowScript(ScriptPlace const&) override;
    Editor& GetEditor() override { return *editor; }
    Editor const& GetEditor() const { return *editor; }
    Breakpoints& GetBreakpoints() { return *breakpoints; }

    Completer& Completion() { return *completion; }

    std::string const& GetTitle() const { return title; }
    bool IsCurrent() const { return IsCurrentScriptView(); }
    void CompileNow();
    void PasteStatement(int command);
    void PasteFile();
    void Revert(); // to the text as it was opened
    std::string StoredText() const { return shown->StoredText(); }
    void ShowMenu(ScriptMenu);
    void ShowStatesIn(Menu) const; // what can be done now
    void ShowHelp() const;
    void CloseView() { frame.CloseView(); }
    void ClosePainter() const;
    int PainterKind() const; // as ScriptLocation has it
    void ShowKind(CodeKind);
    void StepToLevel(int steps); // 1: to the next ancestor that has the script, -1: back
    void ExtendAncestor(bool) override;
    bool StoreWaiting(ScriptPlace const&) override;
    void TakeUpNew(WaitingText const&) override;
    std::optional<WaitingText> GiveUpNew() override;
    void ToggleExtending();
    void ToggleErrors();
    void FocusErrors();
    void StartNew(CodeKind); // begins with how it is declared
    void TogglePrototype();
    void FocusPrototype();
    PrototypeView& Prototype() { return *prototype; }
    void Duplicate(); // its text and declaration, for another name
    void DeleteShown(); // and go on with a new one
    void DropList(SelectionBar::List);
    void DropScripts(CodeKind); // all events or functions

    Environment& environment;

private:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void OnCreate() override;
    void OnDestroy() override;
    void Arrange();
    void Paint();

    struct Notices; // what it does when the painter or another view tells it something
    Answer OnNotify(NotifyCode, Notice) override;
    void StartNewAt(ScriptPlace const&);
    void StartDeclaring(ScriptPlace const&, ScriptPrototype const&, std::string const& text);
    void Declare(ScriptPlace const&, ScriptPrototype const&, std::string const& text);
    bool Open(ScriptPlace const&, bool isQuiet); // false: the developer knows why
    ScriptPlace FindFirstPlace();
    void ReadSettings();

    void GetEditStates(CommandStateTable&) const override;
    void GetMenuStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;
    bool RunMenuCommand(int) override;
    unsigned FindFacts() const;
    ClassRef FindLevel(int steps) const;

    void OnTextChanged(TextChange const&) override;
    void OnEditorActivated() override;
    void OnEditorKillFocus() override;
    bool OnEditorKey(unsigned message, int key) override { return completion->OnKey(message, key); }
    void OnSelectionChanged() override;
    void OnEditorStatusText(std::string_view) override;
    void OnEditorContextMenu(Point) override { ShowMenu(ScriptMenu::whole); }
    void OnScriptContextChange(ScriptPlace const&) override;
    void OnLevelChange(ClassRef) override;
    std::string ShownNameOf(ClassRef) const override;
    void OnSameChosen() override;
    void OnPrototypeActivated() override { Activate(); }
    void OnPrototypeTyping(bool) override;
    void OnDeclared(ScriptId) override;
    void OnPrototypeMenu() override;
    void NameDeletion(Menu) const; // "Delete Event" or "Delete Function"
    DropEffect DragOver(Drag const&) override;
    void Drop(Drag const&) override;

    // A wrong text stays as it is. The first tells so, and leads to the mistake.
    bool Commit();
    bool CommitQuietly();
    bool MayReplace(); // what another painter has stored since
    void ChangeTo(std::string const&); // in one step
    void GiveUp(); // what was typed since it was stored last
    bool CommitFields(); // false: they are wrong, or a text has no name yet
    bool CommitPrototype(); // false: it is incomplete, and the developer wants to keep it
    bool CommitForSave();
    WaitingText TypedNew() const;
    void ShowMistake(); // the caret stays where the developer is typing
    bool ShowLevel(ScriptPlace const&, ClassRef ancestor); // false: as ShowScript
    void Load(ScriptPlace const&, ClassRef ancestor = {});
    void FollowStored();
    void TellOfChange(ScriptPlace const&);
    void ShowTitle();
    void ShowPlace();
    void TellOfObject();
    bool IsPainted(ScriptPlace const&) const; // a part of what the painter shows
    ClassRef PaintedObject() const;

    SelectionBar::Shows const shows;
    Editor* editor = nullptr; // these live as long as the window
    std::unique_ptr<SelectionBar> bar;
    std::unique_ptr<ScriptErrors> errors;
    std::unique_ptr<PrototypeView> prototype; // of events and functions; null in a view of declarations
    std::unique_ptr<ScriptPanes> panes;
    std::unique_ptr<ShownScript> shown;
    std::unique_ptr<Completer> completion;
    std::unique_ptr<Breakpoints> breakpoints;
    ScriptSettings settings;
    PropertyPage optionsPages[3];
    ScriptHistory history;
    WaitingTexts& waiting;
    std::string title;
    std::string caretPlace; // as the status line has it
};

ScriptView* FindCurrentScriptView(ServiceRegistry const&); // the one that was used last; null: none is open

Ref<View> CreateScriptViewWSS(ServiceRegistry&, ViewFrame&, Window parent);
Ref<View> CreateScriptViewWSV(ServiceRegistry&, ViewFrame&, Window parent);
