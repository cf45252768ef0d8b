/*
 * Places and paints a window's menu bar and turns presses and keys on it into calls to MenuMode,
 * which keeps what is marked or open. Places are worked out afresh from the menu and MenuBarRect
 * each time, in screen coordinates, and share their indexes with the menu's items. Painting asks
 * MenuMode for the mark, so the bar follows its state.
 */
#include "platform/windows/MenuBar.h"

#include <algorithm>
#include <cctype>

#include "platform/windows/Labels.h"
#include "platform/windows/MenuLayout.h"
#include "platform/windows/MenuMode.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"

namespace {

Style StyleOf(Window window, int index) { return static_cast<Style>(GetWindowLong(window, index)); }

// Made anew each time: its items depend on what the window can do at the moment.
Menu SystemMenu(Window window)
{
    // One menu serves all windows: each call destroys the former one, so the result is good only
    // until the next call.
    static Menu menu;
    DestroyMenu(menu);
    menu = CreatePopupMenu();
    Style const style = StyleOf(window, GWL_STYLE);
    // A zoomed window, for example, gets Restore enabled and Maximize grey; Minimize then depends
    // on its style alone.
    bool const isNormal = !IsZoomed(window) && !IsIconic(window);
    struct {
        int command;
        char const* text;
        bool enabled;
    } const items[] = {
        { SC_RESTORE, "&Restore", !isNormal },
        { SC_MINIMIZE, "Mi&nimize", (style & WS_MINIMIZEBOX) && !IsIconic(window) },
        { SC_MAXIMIZE, "Ma&ximize", (style & WS_MAXIMIZEBOX) && !IsZoomed(window) },
        { 0, "", true },
        { SC_CLOSE, "&Close\tAlt+F4", true },
    };
    for (auto const& item : items)
        AppendMenu(menu,
            item.command == 0  ? MF_SEPARATOR
                : item.enabled ? MF_ENABLED
                               : MF_GRAYED,
            item.command, item.text);
    return menu;
}

}

Rect MenuBarRect(Window window)
{
    if (!GetMenu(window))
        return {};
    Style const style = StyleOf(window, GWL_STYLE), exStyle = StyleOf(window, GWL_EXSTYLE);
    // Scroll bars are left out of the style, or their width would be taken off the bar.
    FrameExtent const frame = FrameOf(style & ~(WS_HSCROLL | WS_VSCROLL), exStyle, false);
    Rect const whole = GetWindowRect(window);
    int const top = whole.top + frame.top;
    return { whole.left + frame.left, top, whole.right - frame.right, top + GetSystemMetrics(SM_CYMENU) };
}

void PaintMenuBar(DeviceContext& context, Window window, Rect place)
{
    SavedContext const saved(context);
    // Items that are wider than the bar must not paint over the frame.
    IntersectClipRect(context, place);
    FillRect(context, place, GetSysColorBrush(COLOR_MENU));
    Menu const menu = GetMenu(window);
    auto const& items = ItemsOf(menu);
    auto const places = BarItemPlaces(menu, place);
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
    // A window context counts from the window's corner: with the window at (100, 50), a bar at
    // (104, 73) is painted at (4, 23).
    PaintMenuBar(context, window, bar.Offset(Point {} - corner));
    ReleaseDC(window, context);
    return true;
}

void PressMenuBar(Window window, Point screen)
{
    auto const places = BarItemPlaces(GetMenu(window), MenuBarRect(window));
    auto const pressed
        = std::ranges::find_if(places, [screen](Rect place) { return place.Contains(screen); });
    if (pressed != places.end())
        MenuMode::Get().PressBarItem(window, static_cast<int>(pressed - places.begin()));
}

// A space is taken as handled even when the window has no system menu. Character 0 means no
// letter: it marks the first item that has a popup, without opening it. A letter is compared in
// upper case, as LabelKey gives it, so 'f' pulls down "&File".
bool OpenMenuByKey(Window window, int character)
{
    if (character == ' ') {
        OpenSystemMenu(window);
        return true;
    }
    auto const& items = ItemsOf(GetMenu(window));
    int const key = std::toupper(character);
    auto const found = std::ranges::find_if(items,
        [key](MenuItem const& item) { return key == 0 ? bool(item.popup) : LabelKey(item.text) == key; });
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
    Style const style = StyleOf(window, GWL_STYLE);
    if (!(style & WS_SYSMENU))
        return;
    FrameExtent const frame = FrameOf(style, StyleOf(window, GWL_EXSTYLE), false);
    Point const corner = GetWindowRect(window).TopLeft() + Point { frame.left, 0 };
    // The rectangle has no width and is as high as the frame's top, so it spans the caption at the
    // window's left edge.
    MenuMode::Get().OpenSystemMenu(window, SystemMenu(window), RectAt(corner, { 0, frame.top }));
}

std::optional<Rect> NextStepTo(Window window, int command)
{
    // While a menu is open, the next step lies in it, and MenuMode answers. Otherwise it is the
    // bar item that leads to the command, or nothing if none does.
    if (MenuMode::Get().IsOpen())
        return MenuMode::Get().PlaceOnTheWayTo(command);
    Menu const menu = GetMenu(window);
    int const position = PositionTowards(menu, command);
    if (position < 0)
        return {};
    return BarItemPlaces(menu, MenuBarRect(window))[static_cast<std::size_t>(position)];
}
