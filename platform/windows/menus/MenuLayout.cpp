/*
 * Works out where the items of a bar or a popup stand and draws single items into those places.
 * The bar counts in the coordinates of the rectangle it is given, a popup from its own corner, so
 * the caller moves popup places to the screen. Measuring and drawing share the constants below and
 * FontOf; a change to one of them has to suit both sides. Nothing is remembered between calls
 * except the bold font.
 */
#include "platform/windows/menus/MenuLayout.h"

#include "platform/drawing/Glyphs.h"
#include "platform/drawing/Labels.h"
#include "platform/windows/CaptionParts.h"
#include "platform/windows/Metrics.h"

#include <algorithm>

namespace {

constexpr int barMargin = 7; // on both sides of a text in the bar
constexpr int popupEdge = 3;
constexpr int itemPadding = 2; // above and below the text
constexpr int separatorHeight = 9;
constexpr int checkColumn = 20;
constexpr int arrowColumn = 18;
constexpr int shortcutGap = 14;

Font MenuFont() { return GetStockFont(DEFAULT_GUI_FONT); }

Font FontOf(MenuEntry const& item)
{
    // Made at the first call and kept for good, so that measuring and drawing do not create a font
    // for each item.
    static Font const bold = [] {
        auto look = GetLogFont(MenuFont());
        look.weight = 700;
        return CreateFontIndirect(look);
    }();
    return item.flags & MF_DEFAULT ? bold : MenuFont();
}

// Splits an item's text at the first tab: "Open\tCtrl+O" gives "Open" and "Ctrl+O". Without a tab
// the label is the whole text and the shortcut stays empty. Both are views, so the text must
// outlive the caption.
struct Caption {
    explicit Caption(std::string_view text)
        : label(text.substr(0, text.find('\t')))
        , shortcut(label.size() < text.size() ? text.substr(label.size() + 1) : std::string_view())
    {
    }
    // The label has to be declared first, because the shortcut is initialised from its size.
    std::string_view label, shortcut;
};

int WidthOf(std::string_view label, MenuEntry const& item)
{
    return GetTextExtentPoint(FontOf(item), Label(label).text).width;
}

int BarItemWidth(MenuEntry const& item)
{
    return item.flags & MF_SYSMENU ? GetSystemMetrics(SM_CXSIZE)
                                   : WidthOf(Caption(item.text).label, item) + 2 * barMargin;
}

int ItemHeight(MenuEntry const& item)
{
    return item.IsSeparator() ? separatorHeight : GetTextMetrics(MenuFont()).height + 2 * itemPadding;
}

void DrawLabel(DeviceContext& context, std::string_view label, Rect place, Colour colour)
{
    SetTextColor(context, colour);
    DrawText(context, label, place, DT_SINGLELINE | DT_VCENTER);
}

// A grey text looks engraved, except on the mark. A bar has no room for shortcuts.
void DrawItemText(
    DeviceContext& context, MenuEntry const& item, Rect label, std::optional<int> shortcutLeft, bool marked)
{
    // Without `shortcutLeft` the shortcut is left out. The light copy of a grey text goes one
    // pixel down and right and must be drawn first, so that the grey one lies over it.
    Caption const caption(item.text);
    auto const draw = [&](Point by, int colour) {
        DrawLabel(context, caption.label, label.Offset(by), GetSysColor(colour));
        if (shortcutLeft)
            DrawLabel(context, caption.shortcut,
                Rect { *shortcutLeft, label.top, label.right, label.bottom }.Offset(by), GetSysColor(colour));
    };
    if (item.IsEnabled())
        return draw({}, marked ? COLOR_HIGHLIGHTTEXT : COLOR_MENUTEXT);
    if (!marked)
        draw({ 1, 1 }, COLOR_BTNHIGHLIGHT);
    draw({}, COLOR_GRAYTEXT);
}

}

bool IsCaptionButton(MenuEntry const& item) { return item.flags & MF_SYSMENU && !item.popup; }

// Fills the bar from both ends: ordinary items from the left, caption buttons from the right. The
// places keep the indices of the items, whichever pass sets them.
std::vector<Rect> BarItemPlaces(MenuEntries items, Rect bar)
{
    std::vector<Rect> places(items.size());
    int left = bar.left, right = bar.right;
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (IsCaptionButton(items[i]))
            continue;
        places[i] = { left, bar.top, left + BarItemWidth(items[i]), bar.bottom };
        left = places[i].right;
    }
    // Backwards, so that the last button touches the right end and the order stays. With a right
    // end of 200 and buttons 18 wide, three of them begin at 182, 164 and 146.
    for (std::size_t i = items.size(); i-- > 0;) {
        if (!IsCaptionButton(items[i]))
            continue;
        places[i] = { right - BarItemWidth(items[i]), bar.top, right, bar.bottom };
        right = places[i].left;
    }
    return places;
}

void DrawBarItem(DeviceContext& context, MenuEntry const& item, Rect place, BarItemLook look)
{
    if (IsCaptionButton(item))
        return DrawCaptionButton(context, place.Inflated(-1, -2), item.id, look != BarItemLook::plain);
    if (look != BarItemLook::plain)
        DrawEdge(context, place.Inflated(0, -1),
            look == BarItemLook::open ? BDR_SUNKENOUTER : BDR_RAISEDINNER, BF_RECT);
    if (item.flags & MF_SYSMENU)
        return DrawWindowIcon(context, RectAt(place.Centre() - Point { 8, 8 }, { 16, 16 }));
    SelectObject(context, FontOf(item));
    SetBkMode(context, TRANSPARENT);
    Rect const text { place.left + barMargin, place.top, place.right, place.bottom };
    // An open item's text moves by a pixel along with its sunken edge. It is never drawn as
    // marked, since the bar shows the mark by an edge and not by a dark background.
    DrawItemText(context, item, look == BarItemLook::open ? text.Offset({ 1, 1 }) : text, {}, false);
}

// Each round of the outer loop fills one column with the items from `first` up to `end`. An empty
// menu gets no column, only the width of the two edges and no height.
PopupLayout LayOutPopup(MenuEntries items, int screenHeight)
{
    PopupLayout layout { { 0, 0 }, std::vector<PopupItemPlace>(items.size()) };
    int left = popupEdge;
    for (std::size_t first = 0, end = 0; first < items.size(); first = end) {
        int bottom = popupEdge, labels = 0, shortcuts = 0;
        for (end = first; end < items.size(); ++end) {
            int const height = ItemHeight(items[end]);
            // The first item of a column is taken whatever its height or flags, or the outer loop
            // would not move on. With a screen height of 100 and items 17 high, five fit: they end
            // at 88, and a sixth would need 88 + 17 + 3 = 108.
            if (end > first
                && (items[end].flags & MF_MENUBREAK || bottom + height + popupEdge > screenHeight))
                break;
            // The right side is provisional until the widest label and shortcut of the column are
            // known.
            layout.items[end].rect = { left, bottom, left, bottom + height };
            bottom += height;
            Caption const caption(items[end].text);
            labels = std::max(labels, WidthOf(caption.label, items[end]));
            if (!caption.shortcut.empty())
                shortcuts = std::max(shortcuts, shortcutGap + WidthOf(caption.shortcut, items[end]));
        }
        // `shortcuts` already contains the gap, so a column without shortcuts spends no room on
        // it. Labels up to 60 and shortcuts up to 40 wide give 20 + 60 + 54 + 18 = 152, with the
        // shortcuts beginning at 94.
        int const right = left + checkColumn + labels + shortcuts + arrowColumn;
        for (std::size_t i = first; i < end; ++i) {
            layout.items[i].rect.right = right;
            layout.items[i].shortcutLeft = left + checkColumn + labels + shortcutGap;
        }
        left = right;
        layout.size.height = std::max(layout.size.height, bottom + popupEdge);
    }
    layout.size.width = left + popupEdge;
    return layout;
}

void DrawPopupItem(DeviceContext& context, MenuEntry const& item, PopupItemPlace const& place, bool marked)
{
    Rect const rect = place.rect;
    // Fills the whole place first, so that a repaint after a change of the mark leaves nothing of
    // the old look.
    FillRect(context, rect, GetSysColorBrush(marked ? COLOR_HIGHLIGHT : COLOR_MENU));
    if (item.IsSeparator()) {
        int const middle = rect.Centre().y;
        DrawEdge(context, { rect.left + 1, middle - 1, rect.right - 1, middle + 1 }, EDGE_ETCHED, BF_TOP);
        return;
    }
    SelectObject(context, FontOf(item));
    SetBkMode(context, TRANSPARENT);
    DrawItemText(context, item, { rect.left + checkColumn, rect.top, rect.right, rect.bottom },
        place.shortcutLeft, marked);
    Colour const signColour = GetSysColor(marked ? COLOR_HIGHLIGHTTEXT
            : item.IsEnabled()                   ? COLOR_MENUTEXT
                                                 : COLOR_GRAYTEXT);
    if (item.flags & MF_CHECKED)
        DrawTick(context, { rect.left, rect.top, rect.left + checkColumn, rect.bottom }, signColour);
    if (item.flags & MF_POPUP)
        DrawArrow(context, { rect.right - arrowColumn, rect.top, rect.right, rect.bottom }, Direction::right,
            signColour);
}
