#pragma once

#include "foundation/ViewBase.h"
#include "platform/dialogs/PropertyPage.h"
#include "script/EditedScript.h"
#include "script/ScriptDesk.h"
#include "script/ScriptInput.h"
#include "script/ScriptSettings.h"
#include "script/completion/Completer.h"

class PainterRecord;

// View "WSS": writes the texts of the painted object, one at a time. View "WSV" is the same for its
// declarations only.
class ScriptView final
    : public ViewBase
    , public WritingView {
public:
    ScriptView(ServiceRegistry&, ViewFrame&, SelectionBar::Shows);

    bool QueryCloseView() override;
    std::string GetLayoutString() const override { return desk->GetLayoutString(); }
    void SetLayoutString(std::string_view text) override { desk->SetLayoutString(text); }

    EditedScript& Script() override { return *script; }
    EditedScript const& Script() const { return *script; }
    bool HasScript() const { return script != nullptr; } // false: its window is not there yet
    ScriptDesk& Desk() { return *desk; }
    ScriptDesk const& Desk() const { return *desk; }
    Editor& GetEditor() { return desk->editor; }
    Editor const& GetEditor() const { return desk->editor; }
    Completer& Completion() { return *completion; }
    ServiceRegistry& Services() const { return site; }
    PainterRecord* Painter() const;
    std::string const& GetTitle() const { return title; }
    bool IsCurrent() const { return IsCurrentScriptView(); }
    CommandStateTable States() const; // of all its commands
    void ReadSettings();

    // Each gives the script the keyboard.
    bool Open(ScriptPlace const&, bool isQuiet = false); // false: the developer knows why
    void OpenKind(CodeKind);
    void OpenLevel(ClassRef); // of the same script
    void StartNew(CodeKind, ClassRef object = {}); // begins with how it is declared
    void DeleteShown(); // and go on with a new one
    void FocusPrototype();
    void DropList(SelectionBar::List);
    void DropScripts(CodeKind); // all events or functions
    void CloseView() { frame.CloseView(); }

    Environment& environment;

private:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void OnCreate() override;
    void OnDestroy() override;

    struct Notices; // what it does when the painter or another view tells it something
    Answer OnNotify(NotifyCode, Notice) override;

    void GetEditStates(CommandStateTable&) const override;
    void GetMenuStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;
    bool RunMenuCommand(int) override;

    void FocusText();
    ScriptPlace FindFirstPlace();
    ClassRef PaintedObject() const;
    void ShowTitle();

    SelectionBar::Shows const shows;
    ScriptInput input { *this };
    std::unique_ptr<ScriptDesk> desk; // these live as long as the window
    std::unique_ptr<EditedScript> script;
    std::unique_ptr<Completer> completion;
    ScriptSettings settings;
    PropertyPage optionsPages[3];
    std::string title;
};

ScriptView* FindCurrentScriptView(ServiceRegistry const&); // the one that was used last; null: none is open

Ref<View> CreateScriptViewWSS(ServiceRegistry&, ViewFrame&, Window parent);
Ref<View> CreateScriptViewWSV(ServiceRegistry&, ViewFrame&, Window parent);
