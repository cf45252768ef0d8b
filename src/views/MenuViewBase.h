#pragma once

#include "foundation/ViewBase.h"
#include "platform/development/DragService.h"
#include "platform/system/StatusText.h"
#include "surface/menus/PaintedMenuItems.h"

// What the two views of a menu have in common. Both show the items in the order of the control list, and
// serve the commands that insert, change and delete them. The item that is selected last is the one they are
// about, and with nothing selected it is the menu itself.
class MenuViewBase
    : public ViewBase
    , private DropTarget {
protected:
    MenuViewBase(ServiceRegistry&, ViewFrame&, ViewKind const&);

    void OnCreate() override;
    void OnDestroy() override;

    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    Answer OnNotify(NotifyCode, Notice) override;

    void GetEditStates(CommandStateTable&) const override;
    void GetMenuStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;
    bool RunMenuCommand(int) override;

    virtual void EditText(MenuItemObject&) = 0; // in place; TakeText ends it
    virtual void EndEditing() = 0; // and keeps the text
    virtual Window LabelField() const = 0; // null while no text is edited
    void OnTyped() { Notify(NotifyCode::TypingChanged); }
    // Shows what has changed, the items or only the selection.
    enum class Stale { selection, items };
    virtual void Refresh(Stale) = 0;
    void RefreshLater(Stale); // once, when all that is happening is over
    void RefreshNow();

    // How the developer has ended the editing of a text.
    enum class End { keep, giveUp, goOn }; // goOn: with another item behind this one
    void TakeText(ClassRef edited, std::string const& text, End);

    // Where something goes that is dropped. Mark and drop ask the same function.
    struct DropPlace {
        ControlObject* item = nullptr; // null: nowhere
        enum Side { before, behind, into } side = before;
    };
    static MenuPlace PlaceOf(DropPlace);
    virtual DropPlace FindDropPlace(Point screen) const = 0;
    virtual void ShowDropMark(DropPlace) = 0;
    void DragSelection();

    bool TakeKey(int virtualKey); // false: the key has no meaning in a menu view
    void Press(ControlObject&); // with the keys that are held down
    void ShowContextMenu(ControlObject* pressed, Point screen); // null: beside all items

    PainterRecord& painter;
    StatusText const advice; // while a text is typed, or items are dragged

private:
    DropEffect DragOver(Drag const&) override;
    void DragLeave() override;
    void Drop(Drag const&) override;
    std::vector<ControlObject*> Selected() const;
    bool IsTyping() const;

    void Insert(ControlObject& menu, ControlObject* successor);

    ClassRef inserted; // whose text is being typed for the first time: to give that up takes the item back
    bool isRefreshComing = false, areItemsStale = true;
};
