#pragma once

#include <vector>

class ControlObject;
class MenuItemObject;
class PainterRecord;

// The items of a painted menu. Each of these is one step to undo, and selects what it leaves behind.

// Before the successor, or last in the menu, which can be an item itself. Null: there is no room for it; the
// developer has been told.
MenuItemObject* InsertMenuItem(PainterRecord&, ControlObject& menu, ControlObject* successor = nullptr);
// Those that have come to one place take over what holds there, and the item that they lie in loses its
// shortcut.
void SettleMenuItems(PainterRecord&, std::vector<ControlObject*> const&);
void OrderMenuLevel(PainterRecord&, ControlObject& menu); // as the running menu has them
void DeleteMenuItems(PainterRecord&, std::vector<ControlObject*>); // without inherited ones

bool CanInsertBefore(ControlObject const&); // new items go behind the inherited ones, or before shifted ones

struct MenuPlace {
    ControlObject& menu;
    ControlObject* successor = nullptr; // null: at the end
};
// None goes into itself, and only copies of inherited ones go anywhere. Those keep their order, too.
bool CanDropMenuItems(std::vector<ControlObject*> const&, MenuPlace const&, bool isCopy);
void MoveMenuItems(PainterRecord&, std::vector<ControlObject*> const&, MenuPlace);

// The item selected last, or the menu itself.
ControlObject* CurrentMenuItem(PainterRecord const&);
ControlObject* PreviousMenuItem(ControlObject const&); // of the same level; null: it is the first

// Only items of one level are selected together.
enum class Pick { only, toggle, range };
void SelectMenuItem(PainterRecord&, ControlObject&, Pick);
