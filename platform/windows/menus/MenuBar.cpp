/*
 * Measures, paints and opens the menu bar of a window and builds its system menu. Painting,
 * pressing and looking for the way to a command go by the same BarItemPlaces, whose results run
 * parallel to the items of the menu, so that an index found in one serves for the other. Which
 * item is marked or open is kept by MenuMode, which the functions here ask or tell.
 */
#include "platform/windows/menus/MenuBar.h"

#include "platform/CodePage.h"
#include "platform/drawing/Labels.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/OwnStyles.h"
#include "platform/windows/Painting.h"
#include "platform/windows/menus/MenuLayout.h"
#include "platform/windows/menus/MenuMode.h"

#include <algorithm>

Rect MenuBarRect(Window window)
{
    if (!GetMenu(window))
        return {};
    Style const style = StyleOf(window), exStyle = ExStyleOf(window);
    // Scroll bars lie below the menu bar, which runs on above them to the edge of the frame, so
    // their styles are taken out before measuring.
    FrameExtent const frame = FrameOf(style & ~(WS_HSCROLL | WS_VSCROLL), exStyle, false);
    Rect const whole = GetWindowRect(window);
    int const top = whole.top + frame.top;
    return { whole.left + frame.left, top, whole.right - frame.right, top + GetSystemMetrics(SM_CYMENU) };
}

Menu MakeSystemMenu(Window window)
{
    Style const style = StyleOf(window), exStyle = ExStyleOf(window);
    bool const isMdiChild = exStyle & WS_EX_MDICHILD;
    bool const isNormal = !IsZoomed(window) && !IsIconic(window);
    struct Item {
        int command;
        char const* text;
        bool enabled = true;
    };
    // Restore is grey in a normal window, and Move, Size and Maximize are in a maximized one; a
    // minimized one can still be moved.
    std::vector<Item> items {
        { SC_RESTORE, "&Restore", !isNormal },
        { SC_MOVE, "&Move", !IsZoomed(window) },
        { SC_SIZE, "&Size", (style & WS_THICKFRAME) && isNormal },
        { SC_MINIMIZE, "Mi&nimize", HasBox(style, exStyle, WS_MINIMIZEBOX) && !IsIconic(window) },
        { SC_MAXIMIZE, "Ma&ximize", HasBox(style, exStyle, WS_MAXIMIZEBOX) && !IsZoomed(window) },
        {},
        { SC_CLOSE, isMdiChild ? "&Close\tCtrl+F4" : "&Close\tAlt+F4" },
    };
    if (isMdiChild)
        items.insert(items.end(), { {}, { SC_NEXTWINDOW, "Nex&t\tCtrl+F6" } });
    // The caller has to destroy it.
    Menu const menu = CreatePopupMenu();
    for (Item const& item : items) {
        unsigned const state = item.enabled ? MF_ENABLED : MF_GRAYED;
        // An item without a command becomes a separator.
        AppendMenu(menu, item.command ? state : MF_SEPARATOR, item.command, item.text ? item.text : "");
    }
    return menu;
}

void PaintMenuBar(DeviceContext& context, Window window, Rect place)
{
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    FillRect(context, place, GetSysColorBrush(COLOR_MENU));
    Menu const menu = GetMenu(window);
    auto const& items = ItemsOf(menu);
    auto const places = BarItemPlaces(items, place);
    MenuMode::BarMark const mark = MenuMode::Get().MarkOfBar(window);
    for (std::size_t i = 0; i < items.size(); ++i) {
        bool const isMarked = static_cast<int>(i) == mark.item;
        DrawBarItem(context, items[i], places[i],
            !isMarked         ? BarItemLook::plain
                : mark.isOpen ? BarItemLook::open
                              : BarItemLook::marked);
    }
}

bool DrawMenuBar(Window window)
{
    Rect const bar = MenuBarRect(window);
    if (bar.IsEmpty() || !IsWindowVisible(window))
        return false;
    Point const corner = GetWindowRect(window).TopLeft();
    DeviceContext& context = GetWindowDC(window);
    // A window's DC counts from the window's corner, and MenuBarRect gives screen coordinates: in
    // a window at x = 100 a bar at 104 is painted at 4.
    PaintMenuBar(context, window, bar.Offset(Point {} - corner));
    ReleaseDC(window, context);
    return true;
}

void PressMenuBar(Window window, Point screen, bool twice)
{
    auto const& items = ItemsOf(GetMenu(window));
    auto const places = BarItemPlaces(items, MenuBarRect(window));
    auto const pressed
        = std::ranges::find_if(places, [screen](Rect place) { return place.Contains(screen); });
    if (pressed == places.end())
        return;
    auto const item = pressed - places.begin();
    if (!twice || !IsCaptionButton(items[static_cast<std::size_t>(item)])) // of the child behind a closed one
        MenuMode::Get().PressBarItem(window, static_cast<int>(item));
}

bool OpenMenuByKey(Window window, int character)
{
    // The answer is true even for a window without a system menu, where nothing opens.
    if (character == ' ') {
        OpenSystemMenu(window);
        return true;
    }
    auto const& items = ItemsOf(GetMenu(window));
    int const key = UpperLetter(character);
    // With key 0 the first item that has a popup is taken and only marked; a letter pulls its menu
    // down at once.
    auto const found = std::ranges::find_if(items,
        [key](MenuEntry const& item) { return key == 0 ? bool(item.popup) : Label(item.text).Key() == key; });
    if (found == items.end())
        return false;
    int const position = static_cast<int>(found - items.begin());
    if (key == 0)
        MenuMode::Get().MarkBarItem(window, position);
    else
        MenuMode::Get().PullDown(window, position);
    return true;
}

void OpenSystemMenu(Window window)
{
    Style const style = StyleOf(window);
    if (!(style & WS_SYSMENU))
        return;
    FrameExtent const frame = FrameOf(style, ExStyleOf(window), false);
    Point const corner = GetWindowRect(window).TopLeft() + Point { frame.left, 0 };
    // One menu for all windows, built anew each time because its grey items depend on the state of
    // the window.
    static Menu menu;
    DestroyMenu(menu); // that of the last time
    menu = MakeSystemMenu(window);
    MenuMode::Get().OpenSystemMenu(window, menu, RectAt(corner, { 0, frame.top }));
}

std::optional<Rect> NextStepTo(Window window, int command)
{
    // While a menu is open, MenuMode tells the next step; otherwise it is the item of the bar that
    // leads to the command, and nothing if no item does.
    if (MenuMode::Get().IsOpen())
        return MenuMode::Get().PlaceOnTheWayTo(command);
    Menu const menu = GetMenu(window);
    int const position = PositionTowards(menu, command);
    if (position < 0)
        return {};
    return BarItemPlaces(ItemsOf(menu), MenuBarRect(window))[static_cast<std::size_t>(position)];
}
