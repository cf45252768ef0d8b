#include "platform/windows/controls/RowParts.h"

#include "platform/drawing/Drawing.h"
#include "platform/drawing/Glyphs.h"
#include "platform/windows/Metrics.h"

void DrawRowMark(DeviceContext& context, Rect place, RowLook const& look)
{
    if (!look.isEnabled)
        SetTextColor(context, GetSysColor(COLOR_GRAYTEXT));
    if (look.isSelected && look.hasFocus && look.isEnabled) {
        FillRect(context, place, GetSysColorBrush(COLOR_HIGHLIGHT));
        SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    } else if (look.isSelected && look.showsAlways) {
        FillRect(context, place, GetSysColorBrush(COLOR_BTNFACE));
        if (look.isEnabled)
            SetTextColor(context, GetSysColor(COLOR_BTNTEXT));
    }
    if (look.isFocused && look.hasFocus)
        DrawFocusRect(context, place);
}

void DrawRowText(DeviceContext& context, Rect label, std::string_view text, unsigned format)
{
    auto inside = label.Inflated(-rowTextIndent, 0);
    if (!inside.IsEmpty())
        DrawText(context, text, inside, format | DT_NOPREFIX | DT_END_ELLIPSIS);
}

Size StateImageSize(ImageList states, bool hasCheckBoxes)
{
    return states ? GetImageSize(states) : hasCheckBoxes ? checkMarkSize : Size {};
}

void DrawStateImage(DeviceContext& context, Rect place, ImageList states, int state)
{
    if (state == 0)
        return;
    if (states)
        return DrawImage(context, states, state - 1, place.TopLeft());
    FillRect(context, place, GetSysColorBrush(COLOR_WINDOW));
    FrameRect(context, place, GetSysColorBrush(COLOR_BTNSHADOW));
    if (state == 2)
        DrawTick(context, place, GetSysColor(COLOR_WINDOWTEXT));
}
