#include "platform/windows/controls/ListViewControl.h"

#include <algorithm>

#include "platform/windows/controls/RowParts.h"

namespace {

constexpr Size iconMargin { 20, 4 }; // beside and above a large picture
constexpr int narrowestIconCell = 75;
constexpr int rowMargin = 2, pictureGap = 2, columnIndent = 4;

}

LRESULT ListViewControl::HandlePlaces(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LVM_GETSTRINGWIDTH:
        return GetTextExtentPoint(font, TextAt(lParam)).width;
    case LVM_GETTOPINDEX:
        return IsReport()        ? vertical.Position()
            : View() == LVS_LIST ? horizontal.Position() * flow.perLine
                                 : 0;
    case LVM_GETCOUNTPERPAGE:
        return std::max((GetClientRect(window).Height() - HeaderHeight()) / flow.cell.height, 1);
    case LVM_ENSUREVISIBLE:
        Reveal(index);
        return IsItem(index);
    case LVM_REDRAWITEMS:
        Redraw();
        return 1;
    case LVM_HITTEST: {
        auto& hit = *RecordAt<ListViewHit>(lParam);
        hit = Hit(hit.at);
        return hit.item;
    }
    case LVM_GETITEMRECT: {
        if (!IsItem(index))
            return 0;
        auto& rect = *RecordAt<Rect>(lParam);
        auto const parts = PartsOf(index);
        rect = rect.left == LVIR_ICON ? parts.image : rect.left == LVIR_LABEL ? parts.label : parts.bounds;
        return 1;
    }
    case LVM_GETITEMPOSITION:
        if (!IsItem(index))
            return 0;
        *RecordAt<Point>(lParam) = PartsOf(index).bounds.TopLeft() - Origin();
        return 1;
    case LVM_SETITEMPOSITION:
        if (!IsItem(index) || IsReport() || View() == LVS_LIST || HasStyle(LVS_AUTOARRANGE))
            return 0;
        placedByHand += !At(index).place;
        At(index).place = PointOf(lParam);
        Arrange();
        Redraw();
        return 1;
    case LVM_ARRANGE:
        for (auto const& item : items)
            item->place.reset();
        placedByHand = 0;
        Arrange();
        Redraw();
        return 1;
    case LVM_EDITLABEL:
        SetFocus(window);
        return static_cast<LRESULT>(EditLabel(index).value);
    case LVM_GETEDITCONTROL:
        return static_cast<LRESULT>(editor.GetEdit().value);
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

void ListViewControl::FontChanged()
{
    widest = 0;
    if (!IsReport() && View() != LVS_ICON)
        for (auto const& item : items)
            widest = std::max(widest, GetTextExtentPoint(font, item->text).width);
    Measure();
    Arrange();
    Redraw();
}

void ListViewControl::NoteWidth(std::string_view label)
{
    if (IsReport() || View() == LVS_ICON)
        return;
    int const width = GetTextExtentPoint(font, label).width;
    if (width <= widest)
        return;
    widest = width;
    Measure();
}

int ListViewControl::PicturesWidth() const
{
    int const state = StateImageSize(images[LVSIL_STATE], HasExtended(LVS_EX_CHECKBOXES)).width;
    int const image = GetImageSize(Images()).width;
    return (state ? state + pictureGap : 0) + (image ? image + pictureGap : 0);
}

void ListViewControl::Measure()
{
    int const line = GetTextMetrics(font).height;
    auto const image = GetImageSize(Images());
    auto const state = StateImageSize(images[LVSIL_STATE], HasExtended(LVS_EX_CHECKBOXES));
    if (View() == LVS_ICON) {
        int const labelLines = HasStyle(LVS_NOLABELWRAP) ? 1 : 2;
        int const height = std::max(image.height, state.height) + 2 * iconMargin.height + labelLines * line;
        flow.cell = { std::max(image.width + 2 * iconMargin.width, narrowestIconCell), height };
    } else {
        int const label = std::max(widest, 4 * GetTextMetrics(font).averageWidth) + 2 * rowTextIndent;
        flow.cell = { rowMargin + PicturesWidth() + label + 3 * rowMargin,
            std::max({ line + rowMargin, image.height, state.height }) + 1 };
    }
}

int ListViewControl::HeaderHeight() const
{
    bool const has = IsReport() && !HasStyle(LVS_NOCOLUMNHEADER);
    return has ? GetTextMetrics(font).height + 6 : 0;
}

// Lets the cells flow into that room, and tells how much they take.
Size ListViewControl::FlowInto(Size room)
{
    int const height = std::max(room.height - HeaderHeight(), 0);
    flow.runsDown = View() == LVS_LIST;
    if (IsReport()) {
        flow.perLine = 1;
        return { header.Width(), Count() * flow.cell.height + HeaderHeight() };
    }
    flow.perLine = std::max(flow.runsDown ? height / flow.cell.height : room.width / flow.cell.width, 1);
    int const lines = flow.Lines(Count());
    if (flow.runsDown)
        return { lines * flow.cell.width, 0 };
    Size taken { 0, lines * flow.cell.height };
    if (placedByHand > 0)
        for (auto const& item : items)
            if (item->place)
                taken = { std::max(taken.width, item->place->x + flow.cell.width),
                    std::max(taken.height, item->place->y + flow.cell.height) };
    return taken;
}

void ListViewControl::Arrange()
{
    if (HasStyle(LVS_NOSCROLL)) {
        FlowInto(GetClientRect(window).GetSize());
        vertical.Fit(0, 0);
        horizontal.Fit(0, 0);
        return;
    }
    Size taken;
    auto const room = RoomBesideBars(window, [&](Size offered) { return taken = FlowInto(offered); });
    int const height = std::max(room.height - HeaderHeight(), 0);
    if (IsReport())
        vertical.Fit(Count(), std::max(height / flow.cell.height, 1));
    else
        vertical.Fit(taken.height, room.height);
    if (flow.runsDown)
        horizontal.Fit(flow.Lines(Count()), std::max(room.width / flow.cell.width, 1));
    else
        horizontal.Fit(taken.width, room.width);
}

Point ListViewControl::Origin() const
{
    int const across = View() == LVS_LIST ? flow.cell.width : 1, down = IsReport() ? flow.cell.height : 1;
    return { -horizontal.Position() * across, HeaderHeight() - vertical.Position() * down };
}

void ListViewControl::Scroll(unsigned message, WPARAM wParam)
{
    int const lineDown = IsReport() ? 1 : flow.cell.height / 2,
              lineAcross = View() == LVS_LIST ? 1 : GetTextMetrics(font).averageWidth;
    editor.End(true);
    bool const moved = message == WM_VSCROLL ? vertical.OnScroll(LOWORD(wParam), lineDown)
        : message == WM_HSCROLL              ? horizontal.OnScroll(LOWORD(wParam), lineAcross)
        : View() == LVS_LIST                 ? horizontal.ScrollTo(horizontal.Position() - WheelLines(wParam))
                             : vertical.ScrollTo(vertical.Position() - WheelLines(wParam) * lineDown);
    if (moved)
        Redraw();
}

void ListViewControl::Reveal(int index)
{
    if (!IsItem(index))
        return;
    auto const place = PartsOf(index).bounds.Offset(Point {} - Origin());
    bool moved = false;
    if (IsReport()) {
        moved = vertical.Reveal(index, index + 1);
    } else if (View() == LVS_LIST) {
        moved = horizontal.Reveal(index / flow.perLine, index / flow.perLine + 1);
    } else {
        moved = vertical.Reveal(place.top, place.bottom);
        moved = horizontal.Reveal(place.left, place.right) || moved;
    }
    if (moved)
        Redraw();
}

ListViewControl::Parts ListViewControl::PartsOf(int index) const
{
    auto const& item = At(index);
    auto const cell
        = (item.place && !flow.runsDown && !IsReport() ? RectAt(*item.place, flow.cell) : flow.PlaceOf(index))
              .Offset(Origin());
    return View() == LVS_ICON ? PartsOfIcon(item, cell) : PartsOfRow(item, cell);
}

ListViewControl::Parts ListViewControl::PartsOfRow(Item const& item, Rect cell) const
{
    Parts parts { .bounds = cell };
    int right = cell.right;
    int left = cell.left + rowMargin;
    if (IsReport() && header.Count() > 0) {
        parts.bounds.right = cell.left + header.Width();
        auto const column = header.PlaceOf(0, 0, 0).Offset({ cell.left, 0 });
        left = column.left + rowMargin;
        right = column.right;
    }
    auto const place = [&](Size size) {
        auto const picture = RectAt({ left, cell.top + (cell.Height() - size.height) / 2 }, size);
        left += size.width ? size.width + pictureGap : 0;
        return picture;
    };
    parts.state = place(StateImageSize(images[LVSIL_STATE], HasExtended(LVS_EX_CHECKBOXES)));
    parts.image = place(GetImageSize(Images()));
    int const text = GetTextExtentPoint(font, item.text).width + 2 * rowTextIndent;
    parts.label = { left, cell.top, std::max(std::min(left + text, right), left), cell.bottom - 1 };
    return parts;
}

ListViewControl::Parts ListViewControl::PartsOfIcon(Item const& item, Rect cell) const
{
    auto const image = GetImageSize(Images()),
               state = StateImageSize(images[LVSIL_STATE], HasExtended(LVS_EX_CHECKBOXES));
    Parts parts { .bounds = cell };
    int const top = cell.top + iconMargin.height, height = std::max(image.height, state.height);
    parts.image = RectAt({ cell.Centre().x - image.width / 2, top + height - image.height }, image);
    parts.state = RectAt({ parts.image.left - pictureGap - state.width, top + height - state.height }, state);
    int const room = cell.Width() - 2 * rowMargin, line = GetTextMetrics(font).height;
    int const text = GetTextExtentPoint(font, item.text).width + 2 * rowTextIndent;
    int const width = std::min(text, room), lines = text > room && !HasStyle(LVS_NOLABELWRAP) ? 2 : 1;
    parts.label
        = RectAt({ cell.Centre().x - width / 2, top + height + iconMargin.height }, { width, lines * line });
    return parts;
}

template<class Visit>
void ListViewControl::EachIn(Rect client, Visit visit) const
{
    auto const area = client.Offset(Point {} - Origin());
    auto const touched = placedByHand > 0 ? CellFlow::Range { 0, Count() } : flow.Touched(area, Count());
    for (int index = touched.begin; index < touched.end; ++index)
        visit(index);
}

ListViewHit ListViewControl::Hit(Point at) const
{
    ListViewHit hit { .at = at };
    if (at.y < HeaderHeight() || !GetClientRect(window).Contains(at))
        return hit;
    EachIn(RectAt(at, { 1, 1 }), [&](int index) {
        auto const parts = PartsOf(index);
        bool const inRow = IsReport() && HasExtended(LVS_EX_FULLROWSELECT) && parts.bounds.Contains(at);
        unsigned const flags = parts.state.Contains(at) ? unsigned { LVHT_ONITEMSTATEICON }
            : parts.image.Contains(at)                  ? unsigned { LVHT_ONITEMICON }
            : parts.label.Contains(at) || inRow         ? unsigned { LVHT_ONITEMLABEL }
                                                        : 0;
        if (flags)
            hit = { .at = at,
                .flags = flags,
                .item = index,
                .column = std::max(header.ColumnAt(at.x - Origin().x), 0) };
    });
    return hit;
}

void ListViewControl::RedrawItem(int index) const
{
    if (!IsItem(index))
        return;
    auto const parts = PartsOf(index);
    auto const place = parts.bounds.United(parts.label);
    InvalidateRect(window, &place);
}

// --- Painting

void ListViewControl::Paint(DeviceContext& context)
{
    auto const client = GetClientRect(window);
    Brush const back = AskForColours(context, WM_CTLCOLORLISTBOX);
    FillRect(context, client, back);
    SetBkMode(context, TRANSPARENT);
    SelectObject(context, font);
    int const top = HeaderHeight();
    {
        SavedContext const saved(context);
        IntersectClipRect(context, { client.left, top, client.right, client.bottom });
        if (IsReport() && HasExtended(LVS_EX_GRIDLINES))
            PaintGrid(context);
        EachIn(
            { client.left, top, client.right, client.bottom }, [&](int index) { PaintItem(context, index); });
    }
    if (top > 0)
        header.Draw(context, { client.left, client.top, client.right, top }, horizontal.Position());
}

void ListViewControl::PaintItem(DeviceContext& context, int index) const
{
    auto const& item = At(index);
    auto const parts = PartsOf(index);
    if (!RectVisible(context, parts.bounds))
        return;
    Colour const normal = context.textColour;
    auto mark = parts.label;
    if (IsReport() && HasExtended(LVS_EX_FULLROWSELECT))
        mark.right = std::max(parts.bounds.right, mark.left);
    DrawRowMark(context, mark,
        { .isSelected = (item.state & (LVIS_SELECTED | LVIS_DROPHILITED)) != 0,
            .isFocused = index == selection.Focus(),
            .isEnabled = IsWindowEnabled(window),
            .hasFocus = GetFocus() == window,
            .showsAlways = HasStyle(LVS_SHOWSELALWAYS) });
    DrawStateImage(context, parts.state, images[LVSIL_STATE], StateOf(item.state));
    DrawImage(context, Images(), item.image, parts.image.TopLeft());
    bool const wraps = View() == LVS_ICON && !HasStyle(LVS_NOLABELWRAP);
    if (edited != index)
        DrawRowText(context, parts.label, item.text,
            View() != LVS_ICON ? DT_SINGLELINE | DT_VCENTER
                : wraps        ? DT_CENTER | DT_WORDBREAK
                               : DT_CENTER | DT_SINGLELINE);
    if (HasExtended(LVS_EX_ONECLICKACTIVATE | LVS_EX_TWOCLICKACTIVATE)
        && HasExtended(index == hot ? LVS_EX_UNDERLINEHOT : LVS_EX_UNDERLINECOLD))
        FillRect(context,
            { parts.label.left, parts.label.bottom - 2, parts.label.right, parts.label.bottom - 1 },
            GetSysColorBrush(COLOR_WINDOWTEXT));
    if (!HasExtended(LVS_EX_FULLROWSELECT))
        SetTextColor(context, normal);
    if (IsReport())
        PaintColumns(context, item, parts.bounds);
    SetTextColor(context, normal);
}

// The texts behind the first one.
void ListViewControl::PaintColumns(DeviceContext& context, Item const& item, Rect row) const
{
    for (int const column : header.Shown()) {
        if (column == 0)
            continue;
        auto const cell = header.PlaceOf(column, row.top, row.bottom).Offset({ row.left, 0 });
        int const alignment = header.At(column).alignment;
        DrawRowText(context, cell.Inflated(-columnIndent, 0), TextOf(item, column),
            DT_SINGLELINE | DT_VCENTER
                | (alignment == LVCFMT_RIGHT         ? DT_RIGHT
                        : alignment == LVCFMT_CENTER ? DT_CENTER
                                                     : DT_LEFT));
    }
}

void ListViewControl::PaintGrid(DeviceContext& context) const
{
    auto const client = GetClientRect(window);
    Brush const lines = GetSysColorBrush(COLOR_BTNFACE);
    int const top = HeaderHeight();
    for (int y = top + flow.cell.height; y <= client.bottom; y += flow.cell.height)
        FillRect(context, { 0, y - 1, client.right, y }, lines);
    int x = Origin().x;
    for (int const column : header.Shown()) {
        x += header.At(column).width;
        FillRect(context, { x - 1, top, x, client.bottom }, lines);
    }
}
