/*
 * Shows a menu in a topmost window that only paints; the clicks and keys are dealt with by its
 * caller. The window itself holds the state, the menu in GWL_USERDATA and the marked item in
 * GWL_CONTROL. Painting, marking and finding places each lay the menu out anew from the same items
 * and screen height, which keeps them in agreement.
 */
#include "platform/windows/menus/MenuPopup.h"

#include "platform/windows/Painting.h"
#include "platform/windows/Windows.h"
#include "platform/windows/menus/MenuLayout.h"

#include <algorithm>

namespace {

constexpr std::string_view popupClass = "#32768";
constexpr int overlap = 3; // of a popup and the one it was opened from

Menu MenuOf(Window popup) { return Menu(GetWindowLong(popup, GWL_USERDATA)); }
int MarkedItem(Window popup) { return static_cast<int>(GetWindowLong(popup, GWL_CONTROL)); }
int ScreenHeight() { return GetWindowRect(GetDesktopWindow()).Height(); }

void Paint(Window popup)
{
    PaintStruct paint;
    DeviceContext& context = BeginPaint(popup, paint);
    Rect const client = GetClientRect(popup);
    FillRect(context, client, GetSysColorBrush(COLOR_MENU));
    DrawEdge(context, client, EDGE_RAISED, BF_RECT);
    auto const& items = ItemsOf(MenuOf(popup));
    PopupLayout const layout = LayOutPopup(items, ScreenHeight());
    for (std::size_t i = 0; i < items.size(); ++i)
        DrawPopupItem(context, items[i], layout.items[i], static_cast<int>(i) == MarkedItem(popup));
    EndPaint(popup, paint);
}

LRESULT PopupProcedure(Window popup, unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT:
        Paint(popup);
        return 0;
    case WM_ERASEBKGND:
        // Paint covers the whole client area, so erasing before it would only flicker.
        return 1;
    }
    return DefWindowProc(popup, message, wParam, lParam);
}

// `wanted`, unless the screen ends before `size`; then `otherwise`, moved inside.
int Fit(int wanted, int otherwise, int size, int screen)
{
    // The inner maximum keeps the bounds of the clamp in order when the popup is larger than the
    // screen; it then begins at 0.
    return wanted + size <= screen ? wanted : std::clamp(otherwise, 0, std::max(0, screen - size));
}

Point PlaceOf(Size size, Rect from, PopupSide side)
{
    Rect const screen = GetWindowRect(GetDesktopWindow());
    // Beside an item: flips to the left side when the right has no room. From an item between 500
    // and 650, a popup 200 wide would end at 847; on a screen of 800 it begins at 500 - 200 + 3 =
    // 303. Vertically it is pushed up just far enough.
    if (side == PopupSide::right)
        return { Fit(from.right - overlap, from.left - size.width + overlap, size.width, screen.right),
            Fit(from.top - overlap, screen.bottom, size.height, screen.bottom) };
    // Below: a popup at a point flips to the left of it, one from the bar is only pushed in from
    // the right. Both go above `from` when the space below is too small.
    return { Fit(from.left, side == PopupSide::belowPoint ? from.left - size.width : screen.right, size.width,
                 screen.right),
        Fit(from.bottom, from.top - size.height, size.height, screen.bottom) };
}

}

Window OpenMenuPopup(Menu menu, Window owner, Rect from, PopupSide side)
{
    if (!GetClassInfo(popupClass))
        RegisterClass({ .name = std::string(popupClass), .procedure = PopupProcedure, .style = CS_SAVEBITS });
    Size const size = LayOutPopup(ItemsOf(menu), ScreenHeight()).size;
    Point const corner = PlaceOf(size, from, side);
    Window const popup = CreateWindowEx(
        WS_EX_TOPMOST, popupClass, {}, WS_POPUP, corner.x, corner.y, size.width, size.height, owner);
    SetWindowLong(popup, GWL_USERDATA, menu);
    // Both values must be there before the window is shown, as painting reads them. An index of 0
    // would mark the first item.
    SetWindowLong(popup, GWL_CONTROL, -1);
    // The activation stays with the window that had it.
    ShowWindow(popup, SW_SHOWNOACTIVATE);
    return popup;
}

void MarkPopupItem(Window popup, int item)
{
    PopupLayout const layout = LayOutPopup(ItemsOf(MenuOf(popup)), ScreenHeight());
    // Repaints just the old and the new item. The range test leaves out -1, and the new mark is
    // stored only after the old one has been read.
    for (int const changed : { MarkedItem(popup), item }) {
        if (changed >= 0 && changed < static_cast<int>(layout.items.size()))
            InvalidateRect(popup, &layout.items[static_cast<std::size_t>(changed)].rect, false);
    }
    SetWindowLong(popup, GWL_CONTROL, item);
}

std::vector<Rect> PopupItemPlaces(Window popup)
{
    std::vector<Rect> places;
    // The window has no frame of its own, so its corner is also the origin of the layout.
    Point const corner = GetWindowRect(popup).TopLeft();
    for (PopupItemPlace const& item : LayOutPopup(ItemsOf(MenuOf(popup)), ScreenHeight()).items)
        places.push_back(item.rect.Offset(corner));
    return places;
}
