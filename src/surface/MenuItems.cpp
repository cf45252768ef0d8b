#include "surface/MenuItems.h"

#include "controls/MenuItemNames.h"
#include "controls/MenuItemObject.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/MenuOrder.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/AddControl.h"
#include "surface/ControlAddDeleteUnit.h"
#include "surface/ControlMoveUnit.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionChange.h"

namespace {

bool IsShifted(ControlObject const& item) { return item.GetPropertyLong(Property::ShiftToRight) != 0; }

// The items of a level as the ancestor has them.
std::vector<ClassRef> ItemsOfAncestor(Runtime& runtime, ControlObject const& menu)
{
    std::vector<ClassRef> items;
    auto const instance = menu.IsInherited() || menu.IsMainObject()
        ? vmCreateDefaultInstance(runtime, vmGetAncestorClass(runtime, menu.GetClassRef()))
        : nullptr;
    if (!instance)
        return items;
    int const itemField = FindProperty(SystemType::Menu, Property::Item)->field;
    for (auto const& item : vmGetArrayField(*instance, itemField))
        items.push_back(vmGetInstanceClass(*item));
    return items;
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
    bool const isAlone = !first || first->parent != item.parent;
    if (pick == Pick::toggle && !isAlone) {
        if (painter.selectionList.Contains(item))
            return change.Remove(item);
        return change.Add(item);
    }
    change.Clear();
    if (pick == Pick::range && !isAlone) {
        bool isBetween = false;
        change.Add(*first); // the next range begins there, too
        for (auto const& each : item.parent->GetChildren()) {
            bool const isEnd = each.get() == &item || each.get() == first;
            if ((isBetween || isEnd) && each.get() != &item)
                change.Add(*each);
            isBetween = isBetween != (isEnd && first != &item);
        }
    }
    change.Add(item);
}

void SettleMenuItem(PainterRecord& painter, ControlObject& item)
{
    auto& menu = *item.parent;
    if (auto const* const previous = PreviousMenuItem(item);
        previous && IsShifted(*previous) && !IsShifted(item))
        item.SetPropertyLong(Property::ShiftToRight, true);
    if (auto* const owner = dynamic_cast<MenuItemObject*>(&menu);
        owner && menu.GetChildren().size() == 1 && menu.GetPropertyLong(Property::Shortcut) != 0)
        owner->SetShortcut(0);
    painter.OrderItems(menu);
}

void PainterRecord::OrderItems(ControlObject& menu)
{
    auto& runtime = environment.runtime;
    auto const* const undo = services.GetService<UndoManager>();
    if ((undo && undo->IsReplaying()) || !vmIsInheritedClass(runtime, mainObject->GetClassRef()))
        return;
    std::vector<ControlObject*> wanted;
    for (auto const ref : ItemsOfAncestor(runtime, menu))
        for (auto const& item : menu.GetChildren())
            if (item->IsInherited() && vmGetAncestorClass(runtime, item->GetClassRef()) == ref)
                wanted.push_back(item.get());
    for (auto const& item : menu.GetChildren())
        if (!item->IsInherited())
            wanted.push_back(item.get());
    OrderMenuItems(
        wanted, [](auto const* item) { return item->IsInherited(); },
        [](auto const* item) { return IsShifted(*item); });
    ControlObject* successor = nullptr;
    for (auto item = wanted.rbegin(); item != wanted.rend(); ++item) {
        MoveInControlList(*this, **item, menu, successor);
        successor = *item;
    }
}

bool CanInsertBefore(ControlObject const& item)
{
    if (item.IsMainObject() || !item.IsInherited())
        return !item.IsMainObject();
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
            .successor = successor }));
    if (!item)
        return nullptr;
    item->LetNameFollowText();
    SettleMenuItem(painter, *item);
    selection.Clear();
    selection.Add(*item);
    return item;
}

void DeleteMenuItems(PainterRecord& painter, std::vector<ControlObject*> items)
{
    std::erase_if(
        items, [](ControlObject const* item) { return item->IsInherited() || item->IsMainObject(); });
    if (items.empty())
        return;
    auto const isDeleted
        = [&](ControlObject const* item) { return std::ranges::find(items, item) != items.end(); };
    auto* const menu = items.back()->parent;
    auto* next = items.back()->GetNext();
    while (next && isDeleted(next))
        next = next->GetNext();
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
    while (std::ranges::find(items, place.successor) != items.end())
        place.successor = place.successor->GetNext();
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::MenuItemMoveStep));
    for (auto* const item : items)
        if (MoveInControlList(painter, *item, place.menu, place.successor))
            SettleMenuItem(painter, *item);
    painter.TellViews(NotifyCode::NamesChanged);
}
