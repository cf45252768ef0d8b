/*
 * Works out where the parts of a painted menu lie, finds items by point and draws them. LayOut
 * must run first: it makes one panel for the bar and one for each open popup, then the rows of
 * tool buttons below the bar. The other methods read these panels and buttons. Their order
 * matters, as later panels lie over earlier ones: Draw goes forwards through them and ItemAt
 * backwards. Items are held by plain pointers, so after one is removed the picture has to be laid
 * out again before use.
 */
#include "views/MenuPicture.h"

#include "controls/ControlObject.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/RunningMenu.h"
#include "platform/system/frame/ToolButton.h"
#include "platform/windows/Metrics.h"
#include "surface/menus/PaintedMenuItems.h"

#include <algorithm>
#include <limits>
#include <map>

namespace {

// In pixels, both sideways and upwards.
constexpr int popupOverlap = 3; // of a popup and the one it was opened from
constexpr int rowEdge = 2, gap = 6; // of a tool bar; the gap stands for each unit of "ToolbarItemSpace"

MenuItemExtension const& ExtensionOf(ControlObject const& item)
{
    return item.GetAttributes().As<MenuItemExtension>();
}

// Users do not see the item: every other pixel of it is covered.
void DrawVeil(DeviceContext& context, Rect place)
{
    PixelBuffer veil({ place.Width(), place.Height() });
    auto const cover = PixelOf(GetSysColor(COLOR_MENU));
    for (int y = 0; y < place.Height(); ++y)
        for (int x = 0; x < place.Width(); ++x)
            veil.Row(y)[x] = (x + y) % 2 ? cover : transparentPixel;
    DrawPicture(context, place, veil, RectAt({}, veil.GetSize()));
}

}

// Places

void MenuPicture::LayOut(PainterRecord const& painter, ControlObject const& open, int width)
{
    std::vector<ControlObject const*> chain;
    // Collected from the open menu up to the root and then read in reverse, because AddPanel
    // places a popup by its item in the panel before it.
    for (auto const* menu = &open; menu; menu = menu->parent)
        chain.push_back(menu);
    panels.clear();
    for (auto menu = chain.rbegin(); menu != chain.rend(); ++menu)
        if (menu == chain.rbegin() || !(*menu)->GetChildren().empty())
            AddPanel(**menu, width);
    AddToolBars(painter, width);
}

// The first call after the panels are cleared makes the bar, later ones make popups. items,
// entries and places run in parallel: one index stands for the same item in the three of them.
void MenuPicture::AddPanel(ControlObject const& menu, int width)
{
    Panel panel { .menu = &menu };
    for (auto const& item : menu.GetChildren()) {
        panel.items.push_back(item.get());
        panel.entries.push_back(vmMenuEntry(item->GetAttributes(), !item->GetChildren().empty()));
    }
    if (panels.empty()) {
        panel.place = { 0, 0, width, GetSystemMetrics(SM_CYMENU) };
        for (Rect const place : BarItemPlaces(panel.entries, panel.place))
            panel.places.push_back({ place });
    } else {
        auto layout = LayOutPopup(panel.entries, std::numeric_limits<int>::max());
        // The parent's panel is already there and holds this menu among its items, so a place is
        // found.
        Rect const from = *PlaceOf(menu);
        // A popup of the bar hangs from its item: one at left 40, bottom 20 gives the corner (40,
        // 20). A deeper one opens to the right: from an item with right 140 and top 23, the corner
        // is (137, 20).
        Point const corner = panels.size() == 1
            ? Point { from.left, from.bottom }
            : Point { from.right - popupOverlap, from.top - popupOverlap };
        panel.place = RectAt(corner, layout.size);
        panel.places = std::move(layout.items);
        for (auto& item : panel.places) {
            // LayOutPopup counts from the popup's own corner; from here on places count from that
            // of the whole picture, as ItemAt and the drawing expect.
            item.rect = item.rect.Offset(corner);
            item.shortcutLeft += corner.x;
        }
    }
    panels.push_back(std::move(panel));
}

void MenuPicture::AddToolBars(PainterRecord const& painter, int width)
{
    // The map puts the bars in order of number, and numbers without buttons take up no row. An
    // item set to bar 0 lands in bar 1.
    std::map<int, std::vector<ControlObject*>> bars;
    for (auto& item : painter.controlList)
        if (!item.IsMainObject() && !ExtensionOf(item).toolbarPicture.empty()
            && ExtensionOf(item).toolbarVisible)
            bars[std::clamp(ExtensionOf(item).toolbarBar, 1, lastToolBar)].push_back(&item);
    buttons.clear();
    int top = panels.front().place.bottom;
    toolBars = { 0, top, width, top };
    for (auto& [number, items] : bars) {
        // Stable, so items with equal order keep their sequence in the control list.
        std::ranges::stable_sort(items, {}, [](auto const* item) { return ExtensionOf(*item).toolbarOrder; });
        int left = rowEdge;
        for (auto* const item : items) {
            auto const& extension = ExtensionOf(*item);
            int const arrow = item->GetTypeCode() == SystemType::MenuCascade ? dropArrowWidth : 0;
            // A space of 1 puts the first button at 2 + 6 = 8; negative values count as 0.
            left += std::max(extension.toolbarSpace, 0) * gap;
            buttons.push_back({ item,
                RectAt({ left, top + rowEdge }, { toolButtonSize.width + arrow, toolButtonSize.height }),
                vmFindPicture(painter.environment.runtime, extension.toolbarPicture) });
            left = buttons.back().place.right;
        }
        top += toolButtonSize.height + 2 * rowEdge;
    }
    // Without buttons the area keeps a height of 0, and its bottom is that of the bar.
    toolBars.bottom = top;
}

Size MenuPicture::GetSize() const
{
    Size size { 0, toolBars.bottom };
    for (auto const& button : buttons)
        size.width = std::max(size.width, button.place.right);
    for (auto const& panel : panels) {
        // The bar's panel is as wide as the view, so its last item is measured instead; an empty
        // bar adds no width.
        int const right = &panel != &panels.front() ? panel.place.right
            : panel.places.empty()                  ? 0
                                                    : panel.places.back().rect.right;
        size = { std::max(size.width, right), std::max(size.height, panel.place.bottom) };
    }
    return size;
}

ControlObject* MenuPicture::ItemAt(Point at) const
{
    // Backwards, so that where popups overlap the one drawn last is hit. Tool buttons are not
    // looked at.
    for (auto panel = panels.rbegin(); panel != panels.rend(); ++panel) {
        for (std::size_t i = 0; i < panel->items.size(); ++i)
            if (panel->places[i].rect.Contains(at))
                return panel->items[i];
        // Ends the search, or an item covered by this popup would be found.
        if (panel->place.Contains(at))
            return nullptr; // the edge of the popup
    }
    return nullptr;
}

std::optional<Rect> MenuPicture::PlaceOf(ControlObject const& item) const
{
    for (auto const& panel : panels)
        for (std::size_t i = 0; i < panel.items.size(); ++i)
            if (panel.items[i] == &item)
                return panel.places[i].rect;
    return {};
}

bool MenuPicture::IsOpen(ControlObject const& menu) const
{
    return std::ranges::any_of(panels, [&](Panel const& panel) { return panel.menu == &menu; });
}

// Drawing

void MenuPicture::Draw(DeviceContext& context, PainterRecord const& painter) const
{
    // Tool bars go first, as open popups hang down over them.
    FillRect(context, toolBars, GetSysColorBrush(COLOR_MENU));
    auto const* const current = CurrentMenuItem(painter);
    for (auto const& button : buttons) {
        auto const& item = *button.item;
        auto const pixels = PixelsOf(button.picture);
        bool const isDown = ExtensionOf(item).toolbarDown || ExtensionOf(item).checked;
        // Disabled outweighs pressed, and a button whose picture has no pixels is drawn with an
        // empty one.
        DrawToolButton(context, button.place, pixels ? *pixels : PixelBuffer(),
            item.GetAttributes().style & WS_DISABLED ? ButtonState::disabled
                : isDown                             ? ButtonState::pressed
                                                     : ButtonState::normal,
            item.GetTypeCode() == SystemType::MenuCascade ? ButtonLook::dropsDown : ButtonLook::plain);
        if (&item == current)
            FrameRect(context, button.place, GetSysColorBrush(COLOR_HIGHLIGHT));
    }
    for (auto const& panel : panels)
        DrawPanel(context, painter, panel);
}

void MenuPicture::DrawPanel(DeviceContext& context, PainterRecord const& painter, Panel const& panel) const
{
    bool const isBar = &panel == &panels.front();
    FillRect(context, panel.place, GetSysColorBrush(COLOR_MENU));
    if (!isBar)
        DrawEdge(context, panel.place, EDGE_RAISED, BF_RECT);
    for (std::size_t i = 0; i < panel.items.size(); ++i) {
        auto const& item = *panel.items[i];
        bool const isSelected = painter.selectionList.Contains(item);
        // The bar tells open items from selected ones; in a popup both look alike.
        if (isBar)
            DrawBarItem(context, panel.entries[i], panel.places[i].rect,
                IsOpen(item)     ? BarItemLook::open
                    : isSelected ? BarItemLook::marked
                                 : BarItemLook::plain);
        else
            DrawPopupItem(context, panel.entries[i], panel.places[i], isSelected || IsOpen(item));
        // The veil goes over the finished item and the focus frame over the veil, so the current
        // item stays recognisable even when it is hidden.
        if (!item.IsVisible())
            DrawVeil(context, panel.places[i].rect);
        if (&item == CurrentMenuItem(painter))
            DrawFocusRect(context, panel.places[i].rect.Inflated(-1, -1));
    }
}
