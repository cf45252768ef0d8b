/*
 * Works out where each item lies, what is under a point and how far the tree can scroll, and
 * paints the rows. `PartsOf` is the one source of the geometry, used by hit testing, scrolling,
 * label editing and painting alike, so a change there moves them all together. Vertical scrolling
 * counts rows, horizontal scrolling counts pixels. `Rows` has to run before scroll positions are
 * used, since it may fit the bars anew.
 */
#include "platform/windows/controls/RowParts.h"
#include "platform/windows/controls/TreeViewControl.h"

#include <algorithm>

namespace {

constexpr int leftMargin = 2, pictureGap = 3, buttonSize = 9;

// Every second pixel, counted on the screen, so that the lines of neighbouring rows join.
void DrawDots(DeviceContext& context, Point from, Point to, Colour colour)
{
    // Runs down if both ends have the same x, otherwise to the right, so it suits only straight
    // lines. From (10, 0) to (10, 3) it sets the pixels at y 0 and 2.
    for (Point at = from; at.x <= to.x && at.y <= to.y; (from.x == to.x ? at.y : at.x) += 1)
        if ((at.x + at.y) % 2 == 0)
            SetPixel(context, at, colour);
}

}

LRESULT TreeViewControl::HandlePlaces(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case TVM_GETITEMRECT: {
        auto& place = *RecordAt<TreeItemPlace>(lParam);
        auto const* const node = nodes.Find(place.item);
        int const row = node ? RowOf(*node) : -1;
        // An item inside a closed one has no rectangle.
        if (row < 0)
            return 0;
        auto const parts = PartsOf(*node, row);
        place.rect = wParam ? parts.label : parts.row;
        return 1;
    }
    case TVM_HITTEST: {
        auto& hit = *RecordAt<TreeViewHit>(lParam);
        // `Hit` puts the point into its result, so overwriting the record does not lose it.
        hit = Hit(hit.at);
        return static_cast<LRESULT>(hit.item.value);
    }
    case TVM_SETINDENT:
        // Zero brings back the usual indent. The labels move with it, so the width of the contents
        // must be worked out again.
        indent = wParam ? std::clamp(static_cast<int>(wParam), 1, largestImage) : usualIndent;
        OnRearranged();
        return 0;
    default:
        return ItemWindow::Handle(message, wParam, lParam);
    }
}

void TreeViewControl::FontChanged()
{
    auto const image = GetImageSize(images[TVSIL_NORMAL]),
               state = StateImageSize(images[TVSIL_STATE], HasStyle(TVS_CHECKBOXES));
    int const text = GetTextMetrics(font).height + 3;
    // The tallest of text and pictures decides: 19 for text, 16 for images and 13 for state images
    // give rows of 19.
    rowHeight = std::max({ text, image.height, state.height });
    // This also marks the rows as rearranged, so the bars are fitted to the new height when the
    // rows are next needed.
    nodes.ForgetWidths();
    Redraw();
}

std::string TreeViewControl::CutTextAt(Point at)
{
    auto const* const node = nodes.Find(Hit(at).item);
    auto const label = node ? PartsOf(*node, RowOf(*node)).label : Rect {};
    // Only a label that runs past the right edge gives its text; otherwise the string is empty.
    return label.Contains(at) && label.right > GetClientRect(window).right ? node->text : std::string();
}

std::vector<TreeNode*> const& TreeViewControl::Rows()
{
    if (nodes.IsRearranged()) {
        // Called to take the flag down before the bars change, so that a call back into `Rows`
        // meanwhile does not arrange again.
        nodes.Rows();
        Arrange();
    }
    return nodes.Rows();
}

TreeNode* TreeViewControl::NodeAt(int row)
{
    auto const& rows = Rows();
    return row >= 0 && row < static_cast<int>(rows.size()) ? rows[static_cast<std::size_t>(row)] : nullptr;
}

int TreeViewControl::RowOf(TreeNode const& node)
{
    // Called for its effect on the scroll bars: callers usually pass the row on to `PartsOf`,
    // which reads their positions.
    Rows();
    return nodes.RowOf(node);
}

int TreeViewControl::TextWidth(TreeNode& node) const
{
    // Measured once and kept until the text or the font changes. The indent is added on both sides
    // of the text.
    if (node.textWidth < 0)
        node.textWidth = GetTextExtentPoint(font, node.text).width + 2 * rowTextIndent;
    return node.textWidth;
}

void TreeViewControl::Arrange()
{
    auto const& rows = nodes.Rows();
    Size contents { 0, static_cast<int>(rows.size()) * rowHeight };
    for (auto* const node : rows)
        contents.width = std::max(contents.width, PartsOf(*node, 0).label.right + horizontal.Position());
    // `PartsOf` takes the scroll position off, so the loop above adds it back: a label ending at
    // 300, scrolled by 40, is at 260 and counts as 300 again. Its row 0 has no influence on the
    // width.
    auto const room = RoomBesideBars(window, [&contents](Size) { return contents; });
    // Only whole rows count, but at least one, even if the window is lower than a row.
    vertical.Fit(static_cast<int>(rows.size()), std::max(room.height / rowHeight, 1));
    horizontal.Fit(contents.width, room.width);
}

TreeViewControl::Parts TreeViewControl::PartsOf(TreeNode const& node, int row)
{
    // With row 10 scrolled to the top and rows of 16, row 12 starts at 32.
    int const top = (row - vertical.Position()) * rowHeight;
    // `TVS_LINESATROOT` gives top-level items a column for their button too. With an indent of 19
    // and no scrolling, level 1 then starts at 2 + 2 * 19 = 40 and has its button from 21 to 40;
    // without it, it starts at 21.
    int const levels
        = node.level + (HasStyle(TVS_LINESATROOT) && HasStyle(TVS_HASLINES | TVS_HASBUTTONS) ? 1 : 0);
    int left = leftMargin - horizontal.Position() + levels * indent;
    Parts parts { .row = { 0, top, GetClientRect(window).right, top + rowHeight } };
    parts.button = { left - indent, top, left, top + rowHeight };
    // Centres a picture in the row and moves `left` past it, so the order of the calls is the
    // order on the screen. A picture 16 wide at 40 puts the next part at 59; one without width
    // takes no gap either.
    auto const place = [&](Size size) {
        auto const picture = RectAt({ left, top + (rowHeight - size.height) / 2 }, size);
        left += size.width ? size.width + pictureGap : 0;
        return picture;
    };
    parts.state = place(StateImageSize(images[TVSIL_STATE], HasStyle(TVS_CHECKBOXES)));
    parts.image = place(GetImageSize(images[TVSIL_NORMAL]));
    // The cast only lets the measured width be stored in the node.
    parts.label = { left, top, left + TextWidth(const_cast<TreeNode&>(node)), top + rowHeight };
    return parts;
}

TreeViewHit TreeViewControl::Hit(Point at)
{
    TreeViewHit hit { .at = at };
    // Division rounds towards zero, so y = -5 would otherwise count as the first row shown.
    int const row = at.y < 0 ? -1 : at.y / rowHeight + vertical.Position();
    auto const* const node = GetClientRect(window).Contains(at) ? NodeAt(row) : nullptr;
    if (!node)
        return hit;
    auto const parts = PartsOf(*node, row);
    // The same condition under which `PaintLines` draws the button, so that no unseen button can
    // be hit.
    bool const hasButton
        = HasStyle(TVS_HASBUTTONS) && node->CanOpen() && (node->level > 0 || HasStyle(TVS_LINESATROOT));
    // As far as the label, and as high as it
    bool const isAtPicture = parts.image.Width() > 0 && at.x >= parts.image.left && at.x < parts.label.left;
    hit.item = node->handle;
    // The first match wins. What is left of the label and in none of the parts before is the
    // indent.
    hit.flags = parts.state.Contains(at)         ? TVHT_ONITEMSTATEICON
        : isAtPicture                            ? TVHT_ONITEMICON
        : parts.label.Contains(at)               ? TVHT_ONITEMLABEL
        : hasButton && parts.button.Contains(at) ? TVHT_ONITEMBUTTON
        : at.x < parts.label.left                ? TVHT_ONITEMINDENT
                                                 : TVHT_ONITEMRIGHT;
    return hit;
}

void TreeViewControl::Reveal(TreeNode& node)
{
    // Opening the items above notifies the parent, so only the handle is kept across it.
    auto const item = node.handle;
    OpenParents(node);
    auto const* const still = nodes.Find(item);
    // The parent may also refuse to open one of them; the item then has no row and nothing
    // scrolls.
    int const row = still ? RowOf(*still) : -1;
    if (row < 0)
        return;
    auto const parts = PartsOf(*still, row);
    // Added to the parts, it turns window positions back into positions in the contents, as the
    // bar counts them.
    int const hidden = horizontal.Position();
    // A long label does not push its button out of sight.
    bool const across
        = horizontal.Reveal(std::max(hidden + parts.button.left, 0), hidden + parts.label.right);
    // `across` is worked out beforehand, because `||` would skip the sideways scrolling whenever
    // the rows had moved.
    if (vertical.Reveal(row, row + 1) || across)
        Redraw();
}

void TreeViewControl::OnScrollBar(int bar, int code)
{
    // The bar must fit the present rows before it moves; items may have come since it was last
    // fitted.
    Rows();
    ItemWindow::OnScrollBar(bar, code);
}

bool TreeViewControl::OnMouseWheel(int lines)
{
    Rows();
    return ItemWindow::OnMouseWheel(lines);
}

// --- Painting

void TreeViewControl::Paint(DeviceContext& context)
{
    // Comes before the client area is read, as fitting the bars can change its size.
    auto const& rows = Rows();
    auto const client = GetClientRect(window);
    FillRect(context, client, AskForColours(context, WM_CTLCOLORLISTBOX));
    SetBkMode(context, TRANSPARENT);
    SelectObject(context, font);
    // One more row for the part that is left over: 100 pixels with rows of 16 hold 6 whole rows,
    // and the seventh shows 4 pixels.
    int const end
        = std::min(vertical.Position() + client.Height() / rowHeight + 1, static_cast<int>(rows.size()));
    for (int row = vertical.Position(); row < end; ++row) {
        auto const& node = *rows[static_cast<std::size_t>(row)];
        auto const parts = PartsOf(node, row);
        if (!RectVisible(context, parts.row))
            continue;
        if (HasStyle(TVS_HASLINES | TVS_HASBUTTONS))
            PaintLines(context, node, parts);
        PaintItem(context, node, parts);
    }
    // After all rows, because the line lies across the edge of two and the later one would paint
    // over half of it.
    PaintMark(context);
}

void TreeViewControl::PaintItem(DeviceContext& context, TreeNode const& node, Parts const& parts) const
{
    // Kept to be put back at the end, so the colour of a selected row does not pass to the next.
    Colour const normal = context.textColour;
    auto mark = parts.label;
    if (HasStyle(TVS_FULLROWSELECT) && !HasStyle(TVS_HASLINES))
        mark.right = std::max(parts.row.right, mark.right);
    bool const isTarget = node.handle == dropTarget || (node.handle == markedFor && markPlace == TIM_ON);
    // While an item is pressed it takes the look of the selection from the selected one. Others
    // that have `TVIS_SELECTED` set by the parent keep theirs.
    bool const isSelected = pressed
        ? node.handle == pressed || (node.Has(TVIS_SELECTED) && node.handle != selected)
        : node.Has(TVIS_SELECTED);
    DrawRowMark(context, mark,
        { .isSelected = isSelected || isTarget || node.Has(TVIS_DROPHILITED),
            .isFocused = node.handle == selected,
            .isEnabled = IsWindowEnabled(window),
            .hasFocus = GetFocus() == window || isTarget,
            .showsAlways = HasStyle(TVS_SHOWSELALWAYS) });
    DrawStateImage(context, parts.state, images[TVSIL_STATE], StateOf(node.state));
    // The selected image is used only for the selected item, and only if it was given one.
    DrawImage(context, images[TVSIL_NORMAL],
        node.handle == selected ? node.selectedImage.value_or(node.image) : node.image,
        parts.image.TopLeft());
    // The text is left out while the edit window stands in its place.
    if (node.handle != edited)
        DrawRowText(context, parts.label, node.text, DT_SINGLELINE | DT_VCENTER);
    SetTextColor(context, normal);
}

// From the button to the item, and past the siblings of all that it lies in.
void TreeViewControl::PaintLines(DeviceContext& context, TreeNode const& node, Parts const& parts) const
{
    Colour const grey = GetSysColor(COLOR_BTNSHADOW);
    auto const middle = parts.button.Centre();
    bool const atRoot = HasStyle(TVS_LINESATROOT);
    if (HasStyle(TVS_HASLINES) && (node.level > 0 || atRoot)) {
        // Nothing lies above the very first item, so its line starts at the middle of the row. An
        // item without a next sibling ends its line there.
        bool const isFirst = node.level == 0 && !node.Previous();
        DrawDots(context, middle, { parts.button.right - 1, middle.y }, grey);
        DrawDots(context, { middle.x, isFirst ? middle.y : parts.row.top },
            { middle.x, node.Next() ? parts.row.bottom - 1 : middle.y }, grey);
        // Each step up the tree goes one indent to the left. An item above that has a next sibling
        // needs its line carried through this row; the walk ends where no column is left.
        int x = middle.x - indent;
        for (auto const* above = node.parent; above->parent && (above->level > 0 || atRoot);
             above = above->parent, x -= indent)
            if (above->Next())
                DrawDots(context, { x, parts.row.top }, { x, parts.row.bottom - 1 }, grey);
    }
    if (!HasStyle(TVS_HASBUTTONS) || !node.CanOpen() || (node.level == 0 && !atRoot))
        return;
    // Drawn after the dots, which it covers. Its 9 pixels leave 4 on each side of the middle.
    auto const box = RectAt(middle - Point { buttonSize / 2, buttonSize / 2 }, { buttonSize, buttonSize });
    FillRect(context, box, GetSysColorBrush(COLOR_WINDOW));
    FrameRect(context, box, GetSysColorBrush(COLOR_BTNSHADOW));
    Brush const ink = GetSysColorBrush(COLOR_WINDOWTEXT);
    FillRect(context, { box.left + 2, middle.y, box.right - 2, middle.y + 1 }, ink);
    // The upright stroke makes a plus of the minus while the item is closed.
    if (!node.IsOpen())
        FillRect(context, { middle.x, box.top + 2, middle.x + 1, box.bottom - 2 }, ink);
}

// Where something that is dragged will go: a line before or after an item.
void TreeViewControl::PaintMark(DeviceContext& context)
{
    auto const* const node = nodes.Find(markedFor);
    // `TIM_ON` draws no line, as `PaintItem` colours the item for it.
    int const row = node && markPlace != TIM_ON ? RowOf(*node) : -1;
    if (row < 0)
        return;
    auto const label = PartsOf(*node, row).label;
    int const y = markPlace == TIM_BEFORE ? label.top : label.bottom;
    // Two pixels high, one on each side of the edge between the rows.
    FillRect(context, { label.left, y - 1, label.right, y + 1 }, GetSysColorBrush(COLOR_WINDOWTEXT));
}
