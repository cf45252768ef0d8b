#pragma once

#include "foundation/ViewBase.h"
#include "platform/development/DragService.h"
#include "platform/system/StatusText.h"
#include "platform/windows/dialogs/TypingStop.h"
#include "script/structures/NameField.h"
#include "script/structures/StructureGrid.h"
#include "symbols/StructureChanges.h"

class PainterRecord;

// View "WSX": types the variables of one structure, of those that the painted object declares, or of the
// painted one itself.
class StructureView final
    : public ViewBase
    , public StructureWriter
    , DropTarget {
public:
    StructureView(ServiceRegistry&, ViewFrame&);

    bool QueryCloseView() override;
    KnownStructure const& Shown() const override { return shown; }
    void Show(KnownStructure) override;

private:
    void OnCreate() override;
    void OnDestroy() override;
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void Arrange();
    void OnName(int code);
    void OnGrid(int code);

    Answer OnNotify(NotifyCode, Notice) override;
    Answer Open(ScriptLocation const&);
    Answer Begin(StructureDefinition); // another one, which nobody knows yet
    Answer LeaveForSave(SaveNotice const&);

    // What was typed becomes the next state of the structure. False: there is a mistake, which stays. Whether
    // it may replace another one is asked when the name is typed, and again by a save.
    enum class Asks : bool { once, again };
    bool Commit(Asks = Asks::once);
    bool TakeBackType(); // of a variable that has no name yet
    bool MayReplace(ClassRef) const;
    bool MayLeave(); // else the mistake is told
    bool MayShowOther(); // which the developer types next
    void ShowMistake();
    void KeepUnfinished();
    void GoToChange(std::vector<StructureVariable> const& before, std::vector<StructureVariable> const& now);
    void ShowState();
    bool IsBegun() const;
    void SetTyping(bool);

    void GetEditStates(CommandStateTable&) const override;
    void GetMenuStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;
    bool RunMenuCommand(int) override;
    Window TextField() const; // that has the keyboard
    bool CopyRows() const;
    void InsertRow();
    void DeleteRows();
    void Paste();
    void ShowMenu(Point screen);

    DropEffect DragOver(Drag const&) override;
    void Drop(Drag const&) override;

    PainterRecord& painter;
    bool const isGlobal; // the painted object is the structure itself
    std::unique_ptr<NameField> name; // null: the library knows the name
    std::unique_ptr<StructureGrid> grid;
    std::unique_ptr<TypingStop> typingStop; // at wrong rows
    KnownStructure shown = std::make_shared<StructureState>();
    bool isFilling = false, isTyping = false;
    bool isStale = false; // the fields may say something else than `shown`
    std::optional<std::size_t> formerEntryPlace; // before Insert Row, when that was the last thing done here
    StatusText const reason; // why it cannot be left as it is
};

Ref<View> CreateStructureView(ServiceRegistry&, ViewFrame&, Window parent);
