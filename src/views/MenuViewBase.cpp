/*
 * Holds what views of a painted menu have in common: commands, keys, dragging, text entry and
 * refreshing. Derived views supply the text field, the drop places and the drawing through calls
 * such as LabelField, EditText, FindDropPlace and Refresh. Changes go to the shared PainterRecord,
 * and the notices that come back are gathered into one posted refresh. Text entry runs from Insert
 * or a command through EditText to TakeText, which stores the label and may ask for the next item.
 * A place in the menu is a parent and the item to stand before, null meaning the end.
 */
#include "views/MenuViewBase.h"

#include "KVUDO90.h"
#include "controls/MenuItemObject.h"
#include "painted/PainterRecord.h"
#include "platform/development/CommandIds.h"
#include "platform/development/FieldCommands.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/menus/MenuClip.h"

using namespace CommandId;

static constexpr unsigned refresh = WM_USER + 1; // posted by the view to itself

// The PainterRecord is dereferenced untested and must be among the services.
MenuViewBase::MenuViewBase(ServiceRegistry& services, ViewFrame& pane, ViewKind const& kind)
    : ViewBase(services, pane, kind)
    , painter(*services.GetService<PainterRecord>())
    , advice(painter.environment, StatusKind::state)
{
}

void MenuViewBase::OnCreate()
{
    // The base goes first here and last in OnDestroy, so the drop target is registered within the
    // life of what the base sets up. The drag service may be absent.
    ViewBase::OnCreate();
    if (auto* const drags = site.GetService<DragService>())
        drags->RegisterDropTarget(window, *this);
}

void MenuViewBase::OnDestroy()
{
    if (auto* const drags = site.GetService<DragService>())
        drags->RevokeDropTarget(window);
    ViewBase::OnDestroy();
}

LRESULT MenuViewBase::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message != refresh)
        return ViewBase::WindowProc(message, wParam, lParam);
    RefreshNow();
    return 0;
}

Answer MenuViewBase::OnNotify(NotifyCode code, Notice notice)
{
    switch (code) {
    case NotifyCode::AskObject:
        // The current item is asked for once there is a main object, since the result is
        // dereferenced without a test.
        if (!GetViewState().active || !painter.mainObject)
            break;
        notice.As<ClassRef>() = CurrentMenuItem(painter)->GetClassRef();
        return Answer::handled;
    case NotifyCode::MenuItemChanged:
    case NotifyCode::NamesChanged:
    case NotifyCode::AfterSave:
    case NotifyCode::LayoutChanged:
        RefreshLater(Stale::items);
        break;
    case NotifyCode::ObjectSelected:
    case NotifyCode::SelectionShown:
        RefreshLater(Stale::selection);
        break;
    case NotifyCode::AskUnstored:
        // Handled means yes: there is text in the field that its item does not have.
        return IsTyping() ? Answer::handled : Answer::none;
    case NotifyCode::BeforeUndo:
    case NotifyCode::CommitEdits:
    case NotifyCode::KeepUnfinished:
    case NotifyCode::BeforeSave:
        // Closes the field before undo or saving goes on, so that no typing is still open
        // meanwhile.
        EndEditing();
        break;
    default:
        break;
    }
    return ViewBase::OnNotify(code, notice);
}

bool MenuViewBase::IsTyping() const
{
    Window const field = LabelField();
    auto const* const item = field ? dynamic_cast<MenuItemObject*>(CurrentMenuItem(painter)) : nullptr;
    // An open field whose text equals the label does not count as typing.
    return item && GetWindowText(field) != item->GetLabel();
}

void MenuViewBase::RefreshLater(Stale stale)
{
    // Items outweigh selection and are not lost among later notices: selection, items, selection
    // post one message and end in one Refresh with Stale::items.
    areItemsStale |= stale == Stale::items;
    if (!std::exchange(isRefreshComing, true))
        PostMessage(window, refresh);
}

void MenuViewBase::RefreshNow()
{
    // Cleared before Refresh, so that a notice arriving during it posts a new message. Without a
    // main object areItemsStale is left set, and the next refresh that has one deals with the
    // items.
    isRefreshComing = false;
    if (painter.mainObject)
        Refresh(std::exchange(areItemsStale, false) ? Stale::items : Stale::selection);
}

// Commands

std::vector<ControlObject*> MenuViewBase::Selected() const
{
    return { painter.selectionList.begin(), painter.selectionList.end() };
}

// Says whether something may stand right after the item. Two inherited neighbours may not be
// parted, but behind the last inherited one, or before an own one, there is room. The main object
// has nothing beside it.
static bool CanPasteBehind(ControlObject const& item)
{
    auto const* const next = item.GetNext();
    return !item.IsMainObject() && !(item.IsInherited() && next && next->IsInherited());
}

void MenuViewBase::GetEditStates(CommandStateTable& table) const
{
    // While a text is edited, the edit commands belong to the field, and duplicating, which is
    // meant for items, is off.
    if (Window const field = LabelField()) {
        table.Add(EditDuplicate, false);
        return AddFieldStates(field, table);
    }
    auto const* const current = painter.mainObject ? CurrentMenuItem(painter) : nullptr;
    bool const isOwn = current && !current->IsMainObject() && !current->IsInherited();
    for (int const command : { EditCut, EditCopy, EditDuplicate, EditDelete })
        table.Add(command, isOwn);
    // Pasting is possible behind an inherited item too, unlike the commands above, which need an
    // own one.
    table.Add(EditPaste, current && CanPasteBehind(*current) && CanPasteMenuItems());
}

void MenuViewBase::GetMenuStates(CommandStateTable& table) const
{
    // For the main object itself only inserting below it is offered outright, as it has no parent
    // to insert into.
    auto const* const current = painter.mainObject ? CurrentMenuItem(painter) : nullptr;
    bool const isItem = current && !current->IsMainObject();
    table.Add(MenuItemInsertSub, current);
    table.Add(MenuItemEditText, isItem);
    table.Add(MenuItemInsertAtEnd, isItem);
    table.Add(MenuItemInsert, current && CanInsertBefore(*current));
}

bool MenuViewBase::RunEditCommand(int command)
{
    // The field gets the command first; what it does not take goes on to the items.
    if (Window const field = LabelField(); field && RunFieldCommand(field, command))
        return true;
    // Needs a current item with a parent, which GetEditStates requires before it offers paste or
    // duplicate. A lambda, so that cutting, copying and deleting do not depend on that parent.
    auto const behindCurrent = [&]() -> MenuPlace {
        auto const& current = *CurrentMenuItem(painter);
        return { *current.parent, current.GetNext() };
    };
    switch (command) {
    case EditCut:
    case EditCopy:
        TakeMenuItems(painter, Selected(), command == EditCut ? Taking::cut : Taking::copy);
        return true;
    case EditPaste:
        PasteMenuItems(painter, behindCurrent());
        return true;
    case EditDuplicate:
        CopyMenuItems(painter, Selected(), behindCurrent());
        return true;
    case EditDelete:
        DeleteMenuItems(painter, Selected());
        return true;
    default:
        return false;
    }
}

bool MenuViewBase::RunMenuCommand(int command)
{
    if (!painter.mainObject)
        return true;
    auto& current = *CurrentMenuItem(painter);
    switch (command) {
    case MenuItemEditText:
        EndEditing();
        EditText(dynamic_cast<MenuItemObject&>(current));
        return true;
    case MenuItemContinue:
        // Tested here because TakeText posts this command directly, without the states of
        // GetMenuStates.
        if (!current.IsMainObject())
            Insert(*current.parent, current.GetNext());
        return true;
    case MenuItemInsert:
        Insert(*current.parent, &current);
        return true;
    case MenuItemInsertAtEnd:
        Insert(*current.parent, nullptr);
        return true;
    case MenuItemInsertSub:
        Insert(current, nullptr);
        return true;
    default:
        return false;
    }
}

void MenuViewBase::Insert(ControlObject& menu, ControlObject* successor)
{
    // The old edit has to be over before inserted is set: a TakeText that came later would clear
    // it, and the new item would no longer count as new.
    EndEditing();
    auto* const item = InsertMenuItem(painter, menu, successor);
    if (!item)
        return;
    // Lets TakeText recognise the item if its first text is given up.
    inserted = item->GetClassRef();
    EditText(*item);
}

// Texts

void MenuViewBase::TakeText(ClassRef edited, std::string const& text, End end)
{
    advice.Withdraw();
    // Cleared whatever the outcome, so an item counts as new for its first text alone.
    bool const isNew = std::exchange(inserted, {}) == edited;
    auto* const item = dynamic_cast<MenuItemObject*>(painter.controlList.Find(edited));
    if (!item)
        return;
    if (end == End::giveUp) {
        // Giving up the first text of a new item undoes its insertion; with an older item the
        // label simply stays.
        if (isNew)
            SendMessage(painter.painterWindow, WM_COMMAND, EditUndo);
        return;
    }
    OwnUndoStep const step(painter.services.GetService<UndoManager>());
    item->SetLabel(text);
    // Posted, not sent, so that this edit is finished before the next item is inserted and opened
    // for typing.
    if (end == End::goOn)
        PostMessage(window, WM_COMMAND, MenuItemContinue);
}

// Mouse and keyboard

bool MenuViewBase::TakeKey(int virtualKey)
{
    if (virtualKey != VK_F2 && virtualKey != VK_INSERT)
        return false;
    bool const isInside
        = IsDown(VK_CONTROL) || painter.selectionList.IsEmpty(); // nothing stands beside the menu
    SendMessage(painter.painterWindow, WM_COMMAND,
        virtualKey == VK_F2 ? MenuItemEditText
            : isInside      ? MenuItemInsertSub
                            : MenuItemInsert);
    return true;
}

// Shift outweighs Ctrl when both are held.
void MenuViewBase::Press(ControlObject& item)
{
    SelectMenuItem(painter, item,
        IsDown(VK_SHIFT)         ? Pick::range
            : IsDown(VK_CONTROL) ? Pick::toggle
                                 : Pick::only);
}

void MenuViewBase::ShowContextMenu(ControlObject* pressed, Point screen)
{
    EndEditing();
    // A press beside the items counts only while the menu is still empty, when there is no item to
    // press.
    if (!painter.mainObject || (!pressed && !painter.mainObject->GetChildren().empty()))
        return;
    // Pressing an item that is already selected keeps the whole selection, so the menu's commands
    // apply to it.
    if (pressed && !painter.selectionList.Contains(*pressed))
        SelectMenuItem(painter, *pressed, Pick::only);
    KVWS_RightMouse(painter, CurrentMenuItem(painter), screen);
}

// Dragging

MenuPlace MenuViewBase::PlaceOf(DropPlace drop)
{
    auto& item = *drop.item;
    if (drop.side == DropPlace::into)
        return { item, item.GetChildren().empty() ? nullptr : item.GetChildren().front().get() };
    return { *item.parent, drop.side == DropPlace::before ? &item : item.GetNext() };
}

void MenuViewBase::DragSelection()
{
    auto* const drags = site.GetService<DragService>();
    auto* const current = dynamic_cast<MenuItemObject*>(CurrentMenuItem(painter));
    // Passed as a MenuItemObject*, the type DragOver looks for in the drag. It stands for the
    // whole selection, which is what Drop moves or copies.
    if (drags && current && !current->IsMainObject())
        drags->StartDrag(current, DropCopy | DropMove);
}

DropEffect MenuViewBase::DragOver(Drag const& drag)
{
    auto const* const dragged = std::get_if<MenuItemObject*>(&drag.item);
    // Refuses things of other types and items that are not in this painter's list.
    if (!dragged || !painter.controlList.Find((*dragged)->GetClassRef()))
        return DropNone;
    // Ctrl decides between copying and moving, here and in Drop alike. Inherited items can be
    // copied but not moved.
    bool const isCopy = drag.keys & MK_CONTROL;
    if (!isCopy && (*dragged)->IsInherited()) {
        advice.Tell(LoadString(TextId::InheritedStays));
        return DropNone;
    }
    auto const place = FindDropPlace(drag.screen);
    bool const isPossible = place.item && CanDropMenuItems(Selected(), PlaceOf(place), isCopy);
    bool const isInside = isPossible && place.side == DropPlace::into;
    // An empty text takes back an earlier hint as soon as the pointer leaves the inside of an
    // item.
    advice.Tell(isInside ? LoadString(TextId::GoesBelowItem) : "");
    ShowDropMark(isPossible ? place : DropPlace {});
    return !isPossible ? DropNone : isCopy ? DropCopy : DropMove;
}

void MenuViewBase::DragLeave()
{
    ShowDropMark({});
    advice.Withdraw();
}

void MenuViewBase::Drop(Drag const& drag)
{
    auto const place = PlaceOf(FindDropPlace(drag.screen));
    // Takes away mark and hint here, at the end of the drag, before the items change.
    DragLeave();
    if (drag.keys & MK_CONTROL)
        CopyMenuItems(painter, Selected(), place);
    else
        MoveMenuItems(painter, Selected(), place);
}
