#pragma once

#include "platform/drawing/Drawing.h"
#include "platform/windows/menus/MenuEntries.h"

#include <span>

// Where the items of a menu stand and how they look. Drawing and clicks use the same places.

using MenuEntries = std::span<MenuEntry const>;

bool IsCaptionButton(MenuEntry const&); // of a maximised MDI child
std::vector<Rect> BarItemPlaces(MenuEntries, Rect bar);
enum class BarItemLook { plain, marked, open };
void DrawBarItem(DeviceContext&, MenuEntry const&, Rect, BarItemLook);

struct PopupItemPlace {
    Rect rect; // from the corner of the popup
    int shortcutLeft = 0;
};
struct PopupLayout {
    Size size;
    std::vector<PopupItemPlace> items; // in several columns when one would be higher than the screen
};
PopupLayout LayOutPopup(MenuEntries, int screenHeight);
void DrawPopupItem(DeviceContext&, MenuEntry const&, PopupItemPlace const&, bool marked);
