/*
 * Creates windows and takes them down again. CreateWindowEx checks the request, links a new record
 * into the window tree and then sends the messages of creation, from WM_NCCREATE to the first
 * showing. DestroyWindow marks the record as dying, ends the owned windows, sends WM_DESTROY from
 * the window down and WM_NCDESTROY from the children up, and frees the records on that second way.
 * A handler may destroy the window it is called for, so the record is looked up again by its
 * handle between the steps.
 */
#include "platform/Log.h"
#include "platform/PlannedFailure.h"
#include "platform/windows/controls/ScrollBars.h"
#include "platform/windows/core/Activation.h"
#include "platform/windows/core/Contexts.h"
#include "platform/windows/core/MessageQueue.h"
#include "platform/windows/core/Placement.h"
#include "platform/windows/core/Repainting.h"
#include "platform/windows/core/WindowClasses.h"
#include "platform/windows/menus/Menus.h"

#include <string>

namespace {

Window Refuse(std::string_view className, char const* reason)
{
    LogLine("CreateWindowEx \"" + std::string(className) + "\": " + reason);
    return {};
}

Rect FirstPlace(WindowRecord const& parent, CreateStruct const& create)
{
    // Only x and width are tested for CW_USEDEFAULT; y and height follow them. Given values are
    // taken as they are, but a negative size becomes 0.
    if (create.x != CW_USEDEFAULT && create.width != CW_USEDEFAULT)
        return RectAt({ create.x, create.y }, { std::max(create.width, 0), std::max(create.height, 0) });
    if (create.style & WS_CHILD && !(create.exStyle & WS_EX_MDICHILD))
        return {};
    // The cascade fills in what is missing: with x left to default and a size of 300 by 200, the
    // corner comes from the cascade and the size stays 300 by 200.
    Rect const usual = NextCascadePlace(parent);
    Point const at = create.x == CW_USEDEFAULT ? usual.TopLeft() : Point { create.x, create.y };
    bool const sized = create.width != CW_USEDEFAULT;
    return RectAt(at, sized ? Size { create.width, create.height } : usual.GetSize());
}

Menu MenuOf(WindowClass const& definition, std::uintptr_t given)
{
    // A menu that the caller gives wins; that of the class is loaded only when none is given.
    return given || !definition.menu ? Menu { given } : LoadMenu(definition.menu);
}

WindowRecord& MakeRecord(
    Ref<WindowClass> const& windowClass, WindowRecord* parent, CreateStruct const& create)
{
    // A child must come with a parent, which is dereferenced below; CreateWindowEx has refused the
    // others.
    bool const child = create.style & WS_CHILD;
    WindowRecord& record = NewRecord();
    record.windowClass = windowClass;
    record.procedure = windowClass->procedure;
    // Shown, minimised and maximised at the end, when the window is ready for it.
    record.style = create.style & ~(WS_VISIBLE | WS_MINIMIZE | WS_MAXIMIZE);
    record.exStyle = create.exStyle;
    record.text = create.name;
    // One field with two meanings: the id of a child, or the menu of another window. Release tells
    // them apart by WS_CHILD too.
    record.idOrMenu = child ? static_cast<std::intptr_t>(create.menuOrId)
                            : Parameter(MenuOf(*windowClass, create.menuOrId)).value;
    // If the given parent is itself a child, the top-level window above it becomes the owner.
    if (!child && parent)
        record.owner = TopLevelOf(*parent).handle;
    WindowRecord& linkedTo = child ? *parent : DesktopRecord();
    // The place has to be known before Link, which enters the child in the parent's grid under it.
    record.place = FirstPlace(linkedTo, create);
    record.client = ClientAreaOf(record);
    // An ordinary child goes below its siblings; top-level windows and MDI children start on top.
    Link(record, linkedTo, child && !(create.exStyle & WS_EX_MDICHILD) ? linkedTo.lastChild : nullptr);
    return record;
}

void TellSizeAndPlace(Window window)
{
    SendSize(window);
    SendMove(window);
}

void ShowFirst(Window window, Style style)
{
    // Maximising wins if both bits are set. A window without WS_VISIBLE takes on the state but is
    // not shown.
    int const state = style & WS_MAXIMIZE ? SW_MAXIMIZE : style & WS_MINIMIZE ? SW_SHOWMINIMIZED : SW_SHOW;
    if (style & WS_VISIBLE)
        ShowWindow(window, state);
    else if (state != SW_SHOW)
        ChangeState(window, state == SW_MAXIMIZE ? WS_MAXIMIZE : WS_MINIMIZE);
}

// From the window down, while all of them still exist.
void SendDestroy(Window window)
{
    SendMessage(window, WM_DESTROY);
    WindowRecord const* const record = RecordOf(window);
    if (!record)
        return;
    // The list is a copy, so handlers may change the tree meanwhile. A child that is dying already
    // is passed over and does not get WM_DESTROY a second time from here.
    for (Window const child : ChildrenOf(*record)) {
        WindowRecord* const childRecord = RecordOf(child);
        if (childRecord && !std::exchange(childRecord->dying, true))
            SendDestroy(child);
    }
}

void Release(WindowRecord& record)
{
    Window const window = record.handle;
    ForgetTimers(window);
    ForgetContexts(window);
    ForgetScrollBars(window);
    if (!record.Has(WS_CHILD) && record.idOrMenu)
        DestroyMenu(Menu { record.idOrMenu });
    // Unlink needs the pointers to parent and siblings, which FreeRecord clears.
    Unlink(record);
    FreeRecord(record);
}

// Children first. Nothing is sent to a window after this.
void SendNcDestroy(Window window)
{
    // The first child is read anew in each round, because its handlers may have removed siblings
    // as well. The call below frees that child, so the next one moves up.
    while (WindowRecord const* const record = RecordOf(window)) {
        if (!record->firstChild)
            break;
        SendNcDestroy(record->firstChild->handle);
    }
    SendMessage(window, WM_NCDESTROY);
    if (WindowRecord* const record = RecordOf(window))
        Release(*record);
}

void DestroyOwned(Window owner)
{
    // Destroying one window may take others in this copied list with it, hence the lookup for
    // each.
    for (Window const window : ChildrenOf(DesktopRecord())) {
        WindowRecord const* const record = RecordOf(window);
        if (record && record->owner == owner)
            DestroyWindow(window);
    }
}

}

Window CreateWindowEx(Style exStyle, std::string_view className, std::string_view name, Style style, int x,
    int y, int width, int height, Window parent, Parameter menuOrId, void* createParams)
{
    if (FailsByPlan())
        return Refuse(className, plannedReason);
    auto const windowClass = FindWindowClass(className);
    if (!windowClass)
        return Refuse(className, "no such class");
    WindowRecord* const parentRecord = RecordOf(parent, "CreateWindowEx");
    // A window without WS_CHILD may have no parent, but a parent handle that is gone is refused
    // for it as well.
    if (!parentRecord && (parent || style & WS_CHILD))
        return Refuse(className, "no parent");
    // SendDestroy walks a copy of the children, so a child added during that walk could miss its
    // WM_DESTROY.
    if (parentRecord && parentRecord->dying)
        return Refuse(className, "the parent is being destroyed");

    // The structure holds C strings, and a string_view need not end in a zero.
    std::string const ownName(name), ownClassName(className);
    CreateStruct create { createParams, parent, static_cast<std::uintptr_t>(menuOrId.value), x, y, width,
        height, style, exStyle, ownName.c_str(), ownClassName.c_str() };
    WindowRecord const& record = MakeRecord(windowClass, parentRecord, create);
    Window const window = record.handle;
    // Handlers see the real place and size instead of CW_USEDEFAULT.
    std::tie(create.x, create.y) = std::tuple(record.place.left, record.place.top);
    std::tie(create.width, create.height) = std::tuple(record.place.Width(), record.place.Height());

    // A window refused here gets WM_NCDESTROY without WM_DESTROY; one refused by WM_CREATE goes
    // the full way through DestroyWindow.
    if (!SendMessage(window, WM_NCCREATE, {}, &create)) {
        if (RecordOf(window))
            SendNcDestroy(window);
        return {};
    }
    if (RecordOf(window) && SendMessage(window, WM_CREATE, {}, &create) == -1) {
        if (RecordOf(window))
            DestroyWindow(window);
        return {};
    }
    if (RecordOf(window))
        TellSizeAndPlace(window);
    if (RecordOf(window))
        ShowFirst(window, style);
    return RecordOf(window) ? window : Window {};
}

bool DestroyWindow(Window window)
{
    WindowRecord* const record = RecordOf(window, "DestroyWindow");
    if (!record || record == &DesktopRecord())
        return false;
    // Set before the first message, so that a handler that calls DestroyWindow for the same window
    // is turned away.
    if (std::exchange(record->dying, true)) {
        LogLine("DestroyWindow: window " + std::to_string(window.value) + " is being destroyed already");
        return false;
    }
    // Has to come while the record is still linked, as it needs the parent and the place.
    if (record->Has(WS_VISIBLE))
        RepaintArea(*record->parent, record->place);
    LeaveInput(window);
    // When the lookup succeeds, `record` is still the same window, since records do not move in
    // memory.
    if (RecordOf(window) && record->IsTopLevel())
        DestroyOwned(window);
    if (RecordOf(window))
        SendDestroy(window);
    if (RecordOf(window))
        SendNcDestroy(window);
    return true;
}

bool IsWindow(Window window) { return RecordOf(window); }
