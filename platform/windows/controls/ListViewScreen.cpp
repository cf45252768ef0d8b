#include "platform/windows/controls/ListViewControl.h"
#include "platform/windows/controls/RowParts.h"

#include <algorithm>

LRESULT ListViewControl::HandlePlaces(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LVM_GETTOPINDEX:
        return Layout().FirstShown();
    case LVM_ENSUREVISIBLE:
        Reveal(index);
        return IsItem(index);
    case LVM_GETITEMRECT: {
        if (!IsItem(index))
            return 0;
        auto& rect = *RecordAt<Rect>(lParam);
        auto const parts = Layout().PartsOf(index);
        rect = rect.left == LVIR_ICON ? parts.image : rect.left == LVIR_LABEL ? parts.label : parts.bounds;
        return 1;
    }
    case LVM_SETITEMPOSITION:
        if (!IsItem(index) || IsReport() || View() == LVS_LIST || HasStyle(LVS_AUTOARRANGE))
            return 0;
        placedByHand += !At(index).place;
        At(index).place = PointOf(lParam);
        Arrange();
        Redraw();
        return 1;
    case LVM_EDITLABEL:
        SetFocus(window);
        return static_cast<LRESULT>(EditLabel(index).value);
    default:
        return ItemWindow::Handle(message, wParam, lParam);
    }
}

void ListViewControl::FontChanged()
{
    Layout().Measure();
    Arrange();
    Redraw();
}

void ListViewControl::Reveal(int index)
{
    if (IsItem(index) && Layout().Reveal(index))
        Redraw();
}

ListViewHit ListViewControl::Hit(Point at) const
{
    ListViewHit hit { .at = at };
    auto const& layout = Layout();
    if (at.y < layout.HeaderHeight() || !GetClientRect(window).Contains(at))
        return hit;
    auto const touched = layout.Touched(RectAt(at, { 1, 1 }));
    for (int index = touched.begin; index < touched.end; ++index) {
        auto const parts = layout.PartsOf(index);
        bool const inRow = IsReport() && HasExtended(LVS_EX_FULLROWSELECT) && parts.bounds.Contains(at);
        unsigned const flags = parts.state.Contains(at) ? unsigned { LVHT_ONITEMSTATEICON }
            : parts.image.Contains(at)                  ? unsigned { LVHT_ONITEMICON }
            : parts.label.Contains(at) || inRow         ? unsigned { LVHT_ONITEMLABEL }
                                                        : 0;
        if (flags)
            hit = { .at = at,
                .flags = flags,
                .item = index,
                .column = std::max(header.ColumnAt(at.x - layout.Origin().x), 0) };
    }
    return hit;
}

std::string ListViewControl::CutTextAt(Point at)
{
    auto const& layout = Layout();
    if (at.y < layout.HeaderHeight() || !(IsReport() || View() == LVS_LIST))
        return {};
    int const column = std::max(header.ColumnAt(at.x - layout.Origin().x), 0);
    auto const touched = layout.Touched(RectAt(at, { 1, 1 }));
    for (int index = touched.begin; index < touched.end; ++index) {
        auto const cell = layout.CellOf(index, column);
        auto const text = At(index).TextOf(column);
        int const room = std::min(cell.right, GetClientRect(window).right) - cell.left - 2 * rowTextIndent;
        if (cell.Contains(at) && GetTextExtentPoint(font, text).width > room)
            return std::string(text);
    }
    return {};
}

void ListViewControl::RedrawItem(int index) const
{
    if (!IsItem(index))
        return;
    auto const parts = Layout().PartsOf(index);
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
    auto const& layout = Layout();
    Rect const below { client.left, layout.HeaderHeight(), client.right, client.bottom };
    {
        SavedContext const saved(context);
        IntersectClipRect(context, below);
        layout.PaintGround(context);
        auto const touched = layout.Touched(below);
        for (int index = touched.begin; index < touched.end; ++index)
            PaintItem(context, index);
    }
    layout.PaintHeader(context);
}

void ListViewControl::PaintItem(DeviceContext& context, int index) const
{
    auto const& item = At(index);
    auto const& layout = Layout();
    auto const parts = layout.PartsOf(index);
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
    DrawImage(context, layout.Images(), item.image, parts.image.TopLeft());
    if (edited != index)
        DrawRowText(context, parts.label, item.text, layout.LabelFormat());
    if (HasExtended(LVS_EX_ONECLICKACTIVATE | LVS_EX_TWOCLICKACTIVATE)
        && HasExtended(index == hot ? LVS_EX_UNDERLINEHOT : LVS_EX_UNDERLINECOLD))
        FillRect(context,
            { parts.label.left, parts.label.bottom - 2, parts.label.right, parts.label.bottom - 1 },
            GetSysColorBrush(COLOR_WINDOWTEXT));
    if (!HasExtended(LVS_EX_FULLROWSELECT))
        SetTextColor(context, normal);
    layout.PaintMore(context, item, parts.bounds);
    SetTextColor(context, normal);
}
