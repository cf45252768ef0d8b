#include "platform/windows/Metrics.h"
#include "platform/windows/controls/ListBoxControl.h"

#include <algorithm>

static constexpr int textIndent = 2, imageGap = 4;

LRESULT ListBoxControl::HandleLayout(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LB_GETTOPINDEX:
        return Top();
    case LB_GETITEMRECT:
        if (!IsItem(index))
            return LB_ERR;
        *RecordAt<Rect>(lParam) = RectOf(index);
        return LB_OKAY;
    case LB_ITEMFROMPOINT: {
        auto const at = PointOf(lParam);
        return MAKELONG(ItemAt(at), !GetClientRect(window).Contains(at));
    }
    case LB_GETITEMHEIGHT:
        return HasStyle(LBS_OWNERDRAWVARIABLE) && IsItem(index) ? HeightOf(index) : itemHeight;
    case LB_SETIMAGELIST:
        if (std::exchange(images, ImageList(lParam)) == images)
            return LB_OKAY;
        FontChanged();
        Redraw();
        return LB_OKAY;
    case LB_SETTABSTOPS: {
        auto const* const stops = RecordAt<int const>(lParam);
        tabStops.assign(stops, stops + (stops ? wParam : 0));
        ruler = TabbedText(font, tabStops);
        Redraw();
        return 1;
    }
    case LB_SETHORIZONTALEXTENT:
        extent = std::max(index, 0);
        Arrange();
        return 0;
    default:
        return RowWindow::Handle(message, wParam, lParam);
    }
}

void ListBoxControl::OnResized()
{
    FitHeight();
    RowWindow::OnResized();
}

void ListBoxControl::FontChanged()
{
    ruler = TabbedText(font, tabStops);
    itemHeight = HasStyle(LBS_OWNERDRAWFIXED)
        ? MeasuredHeight(0, 0)
        : std::max(GetTextMetrics(font).height, GetImageSize(images).height);
    FitHeight();
    Arrange();
}

int ListBoxControl::ItemAt(Point at) const
{
    int item = Top();
    for (int y = 0; item < Count() - 1; ++item) {
        y += HeightOf(item);
        if (at.y < y)
            break;
    }
    return IsItem(item) ? item : -1;
}

Rect ListBoxControl::RectOf(int item) const
{
    int y = 0;
    if (HasStyle(LBS_OWNERDRAWVARIABLE)) {
        for (int above = Top(); above < item; ++above)
            y += HeightOf(above);
        for (int below = item; below < Top(); ++below)
            y -= HeightOf(below);
    } else {
        y = (item - Top()) * itemHeight;
    }
    return { 0, y, GetClientRect(window).right, y + HeightOf(item) };
}

int ListBoxControl::VisibleFrom(int item) const
{
    int const room = GetClientRect(window).Height();
    int visible = 0;
    for (int y = 0; item < Count() && (y += HeightOf(item)) <= room; ++item)
        ++visible;
    return std::max(visible, 1);
}

int ListBoxControl::LastTop() const
{
    int room = GetClientRect(window).Height();
    int item = Count();
    while (item > 0 && (room -= HeightOf(item - 1)) >= 0)
        --item;
    return std::max(std::min(item, Count() - 1), 0);
}

void ListBoxControl::ScrollTo(int item)
{
    if (vertical.ScrollTo(item))
        Redraw();
}

void ListBoxControl::Arrange()
{
    vertical.Fit(Count(), Count() - LastTop());
    horizontal.Fit(extent, GetClientRect(window).Width());
}

// Unless the style says otherwise, a list shows whole entries only.
void ListBoxControl::FitHeight()
{
    if (HasStyle(LBS_NOINTEGRALHEIGHT | LBS_OWNERDRAWVARIABLE) || itemHeight == 0)
        return;
    int const client = GetClientRect(window).Height(), rest = client % itemHeight;
    if (rest == 0 || client < itemHeight)
        return;
    auto const place = GetWindowRect(window);
    SetWindowPos(
        window, {}, 0, 0, place.Width(), place.Height() - rest, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void ListBoxControl::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    FillRect(context, area, AskForColours(context, WM_CTLCOLORLISTBOX));
    SetBkMode(context, TRANSPARENT);
    SelectObject(context, font);
    for (int item = Top(), y = 0; item < Count() && y < area.bottom; ++item) {
        Rect const place { 0, y, area.right, y + HeightOf(item) };
        if (IsOwnerDrawn())
            AskParentToPaint(context,
                { .controlType = ODT_LISTBOX,
                    .rect = place.Offset({ -horizontal.Position(), 0 }),
                    .selected = At(item).selected,
                    .focused = item == selection.Focus() && GetFocus() == window,
                    .index = item,
                    .data = At(item).data });
        else
            PaintItem(context, item, place);
        y = place.bottom;
    }
}

int ListBoxControl::TextLeft() const
{
    return textIndent + (images ? GetImageSize(images).width + imageGap : 0);
}

std::string ListBoxControl::CutTextAt(Point at)
{
    auto const room = GetClientRect(window);
    int const item = ItemAt(at);
    if (!HasStrings() || item < 0 || !room.Contains(at) || !RectOf(item).Contains(at))
        return {};
    auto const& text = At(item).text;
    int const width = HasStyle(LBS_USETABSTOPS) ? ruler.Width(text) : GetTextExtentPoint(font, text).width;
    return TextLeft() + width > room.right ? text : std::string();
}

void ListBoxControl::PaintItem(DeviceContext& context, int index, Rect place) const
{
    auto const& item = At(index);
    Colour const normal = SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    if (item.selected)
        FillRect(
            context, place, GetSysColorBrush(IsWindowEnabled(window) ? COLOR_HIGHLIGHT : COLOR_BTNSHADOW));
    else
        SetTextColor(context, IsWindowEnabled(window) ? normal : GetSysColor(COLOR_GRAYTEXT));
    int const scrolled = horizontal.Position();
    if (images)
        DrawImage(context, images, item.image,
            { place.left + textIndent - scrolled,
                place.top + (place.Height() - GetImageSize(images).height) / 2 });
    Rect text { place.left + TextLeft() - scrolled, place.top, place.right, place.bottom };
    if (HasStyle(LBS_USETABSTOPS))
        ruler.Draw(context, text.TopLeft(), item.text);
    else if (extent > 0)
        TextOut(context, text.TopLeft(), item.text);
    else
        DrawText(context, item.text, text,
            DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS | (images ? unsigned { DT_VCENTER } : 0));
    SetTextColor(context, normal);
    if (index == selection.Focus() && GetFocus() == window)
        DrawFocusRect(context, place);
}
