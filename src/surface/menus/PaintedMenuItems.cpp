/*
 * Inserts, deletes, moves, orders and selects the items of a painted menu. Inserting and moving
 * both end in SettleMenuItems, which fits the items to their new neighbours and then has the
 * painter order the level. A position is given by the successor, where null means the end.
 * Inherited items set the limits: CanInsertBefore tells where something may go, and MoveMenuItems
 * does not check this itself, so CanDropMenuItems has to be asked first.
 */
#include "surface/menus/PaintedMenuItems.h"

#include "controls/MenuItemNames.h"
#include "controls/MenuItemObject.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/MenuOrder.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/arranging/ControlOrder.h"

#include <unordered_map>

namespace {

bool IsShifted(ControlObject const& item) { return item.GetPropertyLong(Property::ShiftToRight) != 0; }

// The places that the items of a level have in the ancestor.
std::unordered_map<ClassRef, std::size_t> PlacesInAncestor(Runtime& runtime, ControlObject const& menu)
{
    // Stays empty for an own item, whose level has no counterpart in an ancestor. OrderMenuLevel
    // then finds the same place for each item, and its stable sort changes nothing.
    std::unordered_map<ClassRef, std::size_t> places;
    auto const instance = menu.IsInherited() || menu.IsMainObject()
        ? vmCreateDefaultInstance(runtime, vmGetAncestorClass(runtime, menu.GetClassRef()))
        : nullptr;
    if (!instance)
        return places;
    int const itemField = FindProperty(SystemType::Menu, Property::Item)->field;
    // The size before the insertion is the place: three different items get 0, 1 and 2.
    for (auto const& item : vmGetArrayField(*instance, itemField))
        places.emplace(vmGetInstanceClass(*item), places.size());
    return places;
}

}

ControlObject* CurrentMenuItem(PainterRecord const& painter)
{
    auto const& selection = painter.selectionList;
    return selection.IsEmpty() ? painter.mainObject : *std::prev(selection.end());
}

ControlObject* PreviousMenuItem(ControlObject const& item)
{
    ControlObject* previous = nullptr;
    for (auto const& each : item.parent->GetChildren()) {
        if (each.get() == &item)
            break;
        previous = each.get();
    }
    return previous;
}

void SelectMenuItem(PainterRecord& painter, ControlObject& item, Pick pick)
{
    SelectionChange change(painter);
    auto* const first = painter.selectionList.First();
    // With nothing selected, or a selection in another level, toggle and range both act like a
    // plain click: the old selection goes and the item is selected alone.
    bool const isAlone = !first || first->parent != item.parent;
    if (pick == Pick::toggle && !isAlone) {
        if (painter.selectionList.Contains(item))
            return change.Remove(item);
        return change.Add(item);
    }
    change.Clear();
    if (pick == Pick::range && !isAlone) {
        // Turns true at the end that comes first in the menu and false at the other, so the
        // direction does not matter. With A B C D, first D and item B, it is true from B on and C
        // is added. If both ends are the same item it never turns true, or all that follow would
        // be selected.
        bool isBetween = false;
        change.Add(*first); // the next range begins there, too
        for (auto const& each : item.parent->GetChildren()) {
            bool const isEnd = each.get() == &item || each.get() == first;
            if ((isBetween || isEnd) && each.get() != &item)
                change.Add(*each);
            isBetween = isBetween != (isEnd && first != &item);
        }
    }
    // Added after the others, so that CurrentMenuItem returns the item that was clicked.
    change.Add(item);
}

void SettleMenuItems(PainterRecord& painter, std::vector<ControlObject*> const& items)
{
    if (items.empty())
        return;
    auto& menu = *items.front()->parent;
    // The items have to come in the order in which they stand, because a shift is passed on from
    // one to the next: behind a shifted X, a new A takes it from X, and a new B behind it from A.
    for (auto* const item : items)
        if (auto const* const previous = PreviousMenuItem(*item); previous && IsShifted(*previous))
            item->SetPropertyLong(Property::ShiftToRight, true);
    // Equal sizes mean that the level holds nothing but these items, as when the first ones come
    // into an item that had none.
    if (auto* const owner = dynamic_cast<MenuItemObject*>(&menu);
        owner && menu.GetChildren().size() == items.size() && menu.GetPropertyLong(Property::Shortcut) != 0)
        owner->SetShortcut(0);
    painter.OrderItems(menu);
}

void OrderMenuLevel(PainterRecord& painter, ControlObject& menu)
{
    auto& runtime = painter.environment.runtime;
    auto const* const undo = painter.services.GetService<UndoManager>();
    // During a replay the order comes from the recorded steps, and moving items here would
    // interfere. A menu without an inherited class has no ancestor's order to follow.
    if ((undo && undo->IsReplaying()) || !vmIsInheritedClass(runtime, painter.mainObject->GetClassRef()))
        return;
    auto const places = PlacesInAncestor(runtime, menu);
    std::vector<ControlObject*> wanted;
    for (auto const& item : menu.GetChildren())
        wanted.push_back(item.get());
    // If the ancestor has File at 0 and Edit at 1, then Own, Edit, File becomes File, Edit, Own:
    // an own item gets 2, the number of places. Being stable, the sort keeps the own ones in their
    // order.
    std::ranges::stable_sort(wanted, {}, [&](ControlObject const* item) {
        auto const place = places.find(vmGetAncestorClass(runtime, item->GetClassRef()));
        return place == places.end() ? places.size() : place->second; // own ones come last
    });
    OrderMenuItems(
        wanted, [](auto const* item) { return item->IsInherited(); },
        [](auto const* item) { return IsShifted(*item); });
    ControlObject* successor = nullptr;
    // Goes from the last to the first, since each item is put before one that already has its
    // final place: C to the end, B before C, A before B.
    for (auto item = wanted.rbegin(); item != wanted.rend(); ++item) {
        MoveInControlList(painter, **item, menu, successor);
        successor = *item;
    }
}

bool CanInsertBefore(ControlObject const& item)
{
    if (item.IsMainObject() || !item.IsInherited())
        return !item.IsMainObject();
    // Of the inherited items only the first shifted one qualifies. With File, Edit, Help and About
    // inherited and the last two shifted, something can go before Help, but not before Edit or
    // About.
    auto const* const previous = PreviousMenuItem(item);
    return IsShifted(item) && (!previous || !IsShifted(*previous));
}

MenuItemObject* InsertMenuItem(PainterRecord& painter, ControlObject& menu, ControlObject* successor)
{
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::MenuItemAddStep));
    SelectionChange selection(painter);
    auto* const item = dynamic_cast<MenuItemObject*>(AddControl(painter,
        { .ancestor = systemClass(SystemType::Menu),
            .container = menu,
            .name = MenuItemNames(painter.environment, painter.entry).OfNewItem(),
            .findSuccessor = Before(successor) }));
    if (!item)
        return nullptr;
    item->LetNameFollowText();
    SettleMenuItems(painter, { item });
    selection.Clear();
    selection.Add(*item);
    return item;
}

void DeleteMenuItems(PainterRecord& painter, std::vector<ControlObject*> items)
{
    std::erase_if(
        items, [](ControlObject const* item) { return item->IsInherited() || item->IsMainObject(); });
    items = OutermostOf(std::move(items));
    if (items.empty())
        return;
    auto const isDeleted
        = [&](ControlObject const* item) { return std::ranges::find(items, item) != items.end(); };
    // What gets selected afterwards is chosen while the items still exist. With A B C D, deleting
    // B and C selects D.
    auto* const menu = items.back()->parent;
    auto* next = items.back()->GetNext();
    while (next && isDeleted(next))
        next = next->GetNext();
    // Nothing that stays follows, so the loop runs through and keeps the last one that stays:
    // deleting C and D selects B. If none stays, the menu itself is selected.
    if (!next)
        for (auto const& item : menu->GetChildren())
            if (!isDeleted(item.get()))
                next = item.get();
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::MenuItemDeleteStep));
    SelectionChange selection(painter);
    DeleteControls(painter, items);
    selection.Add(next ? *next : *menu);
}

bool CanDropMenuItems(std::vector<ControlObject*> const& items, MenuPlace const& place, bool isCopy)
{
    if (items.empty() || (place.successor && !CanInsertBefore(*place.successor)))
        return false;
    // A single item that may not go there refuses the whole drop. A copy, too, is refused inside
    // an item that it is made from.
    return std::ranges::none_of(items, [&](ControlObject const* item) {
        return item->IsMainObject() || (item->IsInherited() && !isCopy) || item->Holds(place.menu);
    });
}

void MoveMenuItems(PainterRecord& painter, std::vector<ControlObject*> const& selected, MenuPlace place)
{
    std::vector<ControlObject*> items; // in the order in which they stand
    for (auto const& item : selected.front()->parent->GetChildren())
        if (std::ranges::find(selected, item.get()) != selected.end())
            items.push_back(item.get());
    // An item that moves itself cannot mark the place. With A B C D, moving B and C before C makes
    // D the successor, and the order stays as it was. Past the last item the successor is null,
    // the end.
    while (std::ranges::find(items, place.successor) != items.end())
        place.successor = place.successor->GetNext();
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::MenuItemMoveStep));
    // The condition does the moving. Each item goes directly before the same successor, which
    // keeps their order. Those that could not be moved leave the list, as SettleMenuItems expects
    // items of one level.
    std::erase_if(items,
        [&](ControlObject* item) { return !MoveInControlList(painter, *item, place.menu, place.successor); });
    SettleMenuItems(painter, items);
    painter.TellViews(NotifyCode::NamesChanged);
}
