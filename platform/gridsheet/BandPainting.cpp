#include "platform/gridsheet/BandPainting.h"

#include "platform/runtime/ControlPainting.h"
#include "platform/windows/Drawing.h"

#include <algorithm>

namespace {

void DrawField(DeviceContext& context, AttributeBlock const& field, std::string_view text, bool isSelected)
{
    constexpr unsigned alignments[] = { DT_LEFT, DT_CENTER, DT_RIGHT };
    auto const& look = field.As<GridsheetFieldExtension>();
    Rect place = RectAt({ field.x, field.y }, { field.width, field.height });
    if (!RectVisible(context, place))
        return;
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    auto const background = vmControlColorBrush(field, context);
    if (isSelected)
        SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    else
        FillRect(context, place, background);
    if (text.empty())
        return;
    auto const font = ControlFont(field.font);
    SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    place = { place.left + 3, place.top + 2, place.right - 1, place.bottom }; // where a field has its text
    bool const hasLines = field.height >= 2 * GetTextMetrics(font).height;
    DrawText(context, text, place,
        alignments[std::clamp(look.alignment, 0, 2)] | DT_NOPREFIX
            | (hasLines ? DT_WORDBREAK : DT_SINGLELINE));
}

}

void DrawBand(
    DeviceContext& context, AttributeBlock const& band, Rect place, FieldText const& textOf, bool isSelected)
{
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    if (isSelected)
        FillRect(context, place, GetSysColorBrush(COLOR_HIGHLIGHT));
    else if (band.backColor != TransparentColour)
        FillRect(context, place, SolidBrush(band.backColor));
    context.origin = context.origin + place.TopLeft();
    for (auto const& object : band.children)
        if (std::holds_alternative<GridsheetFieldExtension>(object.extension))
            DrawField(context, object, textOf(object), isSelected);
        else if (std::holds_alternative<ShapeExtension>(object.extension))
            vmDrawShape(object, context);
}
