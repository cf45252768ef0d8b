/*
 * Lays out and paints the field, its button and the list. FontChanged settles the height of the
 * field, from which ClosedHeight and the rectangles follow; OnResized keeps a greater height for
 * the dropped list before Arrange shrinks the window to the field. Paint fills the field first and
 * draws the entry, the border and the button over it.
 */
#include "platform/drawing/Glyphs.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/OwnStyles.h"
#include "platform/windows/controls/ComboBoxControl.h"
#include "platform/windows/core/Borders.h"

#include <algorithm>

static constexpr int highestImage = 48; // that the field grows for

int ComboBoxControl::ClosedHeight() const
{
    auto const frame = FrameOf(GetStyle(), ExStyleOf(window), false);
    return FieldHeight() + frame.top + frame.bottom;
}

void ComboBoxControl::OnResized()
{
    // With 24 closed, a size of 200 is kept for the list; when Arrange then makes the window 24
    // high, that is not greater and 200 stays.
    if (int const height = GetWindowRect(window).Height(); height > ClosedHeight())
        droppedHeight = height;
    Arrange();
}

void ComboBoxControl::FontChanged()
{
    int const imageHeight = std::min(GetImageSize(images).height, highestImage);
    // Text of 16 and images of 32 give 34; images of 64 count as 48 and give 50.
    fieldHeight = std::max(GetTextMetrics(font).height, imageHeight) + 2;
    for (Window const inner : { edit, list })
        if (inner)
            SendMessage(inner, WM_SETFONT, font, 1);
    Arrange();
}

Rect ComboBoxControl::ButtonRect() const
{
    auto const inside = Field().Inflated(-border, -border);
    // In a field too narrow for the button, the button shrinks and does not pass the left border.
    return { std::max(inside.left, inside.right - GetSystemMetrics(SM_CXVSCROLL)), inside.top, inside.right,
        inside.bottom };
}

Rect ComboBoxControl::TextRect() const
{
    auto const inside = Field().Inflated(-border, -border);
    return { inside.left, inside.top, IsSimple() ? inside.right : ButtonRect().left, inside.bottom };
}

// A list that drops down takes no room: only the field is left of the height that somebody gave the window.
void ComboBoxControl::Arrange()
{
    auto const size = GetWindowRect(window);
    // What remains is exactly fieldHeight high: fieldEdges is 6, which the two borders of 2 and
    // this 1 on either side use up.
    auto text = TextRect().Inflated(-1, -1);
    // Keeps the width from going below 0 when the image leaves no room.
    text.left = std::min(text.left + ImageWidth(), text.right);
    if (IsSimple()) {
        MoveWindow(
            list, 0, FieldHeight(), GetClientRect(window).right, std::max(size.Height() - ClosedHeight(), 0));
    } else if (size.Height() != ClosedHeight()) {
        // Sizing only on a difference ends the round: the new size can bring OnResized and Arrange
        // again, and then nothing is left to change.
        SetWindowPos(
            window, {}, 0, 0, size.Width(), ClosedHeight(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (edit)
        MoveWindow(edit, text.left, text.top, text.Width(), text.Height());
    Redraw();
}

void ComboBoxControl::Paint(DeviceContext& context)
{
    bool const enabled = IsWindowEnabled(window);
    // Asking also sets the text colour, which PaintSelected keeps unless the field is marked or
    // disabled.
    FillRect(context, Field(), AskForColours(context, enabled ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC));
    if (edit)
        PaintImage(context,
            static_cast<int>(SendMessage(list, LB_FINDSTRINGEXACT, -1, GetWindowText(edit).c_str())));
    else
        PaintSelected(context);
    if (HasStyle(CBS_OWNBORDER))
        DrawBorder(context, Field(), borderStyle, borderExStyle);
    else
        DrawEdge(context, Field(), EDGE_SUNKEN, BF_RECT);
    if (IsSimple())
        return;
    auto const button = ButtonRect();
    FillRect(context, button, GetSysColorBrush(COLOR_BTNFACE));
    if (isOpen)
        FrameRect(context, button, GetSysColorBrush(COLOR_BTNSHADOW));
    else
        DrawEdge(context, button, EDGE_RAISED, BF_RECT);
    if (enabled)
        DrawArrow(context, button, Direction::down, GetSysColor(COLOR_BTNTEXT));
    else
        DrawDisabledArrow(context, button, Direction::down);
}

void ComboBoxControl::PaintSelected(DeviceContext& context) const
{
    auto const place = TextRect().Inflated(-1, -1);
    bool const marked = GetFocus() == window && !isOpen;
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    if (marked) {
        FillRect(context, place, GetSysColorBrush(COLOR_HIGHLIGHT));
        SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    } else if (!IsWindowEnabled(window)) {
        SetTextColor(context, GetSysColor(COLOR_GRAYTEXT));
    }
    // While the list is open this is toldItem, so entries marked by the mouse do not show in the
    // field.
    int const selected = Shown();
    if (HasStyle(CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE)) {
        AskParentToPaint(context,
            { .controlType = ODT_COMBOBOX,
                .rect = place,
                .selected = marked,
                .focused = marked,
                .index = selected,
                .data = static_cast<std::uintptr_t>(SendMessage(list, LB_GETITEMDATA, selected)),
                .state = ODS_COMBOBOXEDIT });
    } else {
        PaintImage(context, selected);
        auto text = SelectedRect();
        DrawText(context, ListBox(list).TextOf(selected), text,
            DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
    if (marked)
        DrawFocusRect(context, place);
}

Rect ComboBoxControl::SelectedRect() const
{
    auto place = TextRect().Inflated(-1, -1);
    // The image starts 2 in as well: a width of 16 and the gap of 4 put the text at 22.
    place.left += 2 + ImageWidth();
    return place;
}

// Of its text. Who draws it may use another font, or put something before it.
int ComboBoxControl::WidthOf(int item) const
{
    // The width of the text is only a proposal; a parent that draws the entries may overwrite it
    // in its answer.
    MeasureItemStruct measured { .controlType = ODT_COMBOBOX,
        .controlId = GetDlgCtrlID(window),
        .itemId = item,
        .itemWidth = GetTextExtentPoint(font, ListBox(list).TextOf(item)).width };
    if (HasStyle(CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE))
        SendMessage(Listener(), WM_MEASUREITEM, measured.controlId, &measured);
    return measured.itemWidth;
}

std::string ComboBoxControl::CutTextAt(Point at)
{
    bool const isCut = !edit && !isOpen && SelectedRect().Contains(at) && Selected() >= 0
        && WidthOf(Selected()) > SelectedRect().Width();
    return isCut ? ListBox(list).TextOf(Selected()) : std::string();
}

void ComboBoxControl::PaintImage(DeviceContext& context, int item) const
{
    auto const place = TextRect().Inflated(-1, -1);
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    // Above the place for an image that is higher, which is then cut evenly at both ends: 64 in 50
    // starts 7 higher.
    int const top = place.top + (place.Height() - GetImageSize(images).height) / 2;
    DrawImage(
        context, images, static_cast<int>(SendMessage(list, LB_GETITEMIMAGE, item)), { place.left + 2, top });
}

int ComboBox::FieldHeight() const
{
    // The index -1 asks for the height of the field, not of an entry in the list.
    return static_cast<int>(SendMessage(*this, CB_GETITEMHEIGHT, -1)) + ComboBoxControl::fieldEdges;
}
