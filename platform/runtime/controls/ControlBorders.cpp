/*
 * Swaps the style bits of one border for those of another and paints the coloured frame of a
 * static text. The table is indexed by the number of the enumerator, so its entries must keep the
 * order of Border.
 */
#include "platform/runtime/controls/ControlBorders.h"

#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Windows.h"

#include <array>

namespace {

struct BorderStyles {
    Style style = 0, exStyle = 0;
};
constexpr std::array<BorderStyles, 7> borders { {
    {}, // Border::none
    { WS_BORDER, WS_EX_SHADOWBOX },
    { WS_BORDER },
    { WS_THICKFRAME }, // Border::resize
    { 0, WS_EX_UNDERLINE },
    { 0, WS_EX_CLIENTEDGE }, // Border::lowered
    { WS_DLGFRAME },
} };

BorderStyles const& StylesOf(Border border) { return borders.at(static_cast<std::size_t>(border)); }

}

Style vmBorderStyle(Style style, Border border)
{
    // WS_CAPTION is WS_BORDER and WS_DLGFRAME together, so only both bits mean a title. With one,
    // neither is cleared; without one, a single bit left by a box or raised border goes too.
    bool const hasTitle = (style & WS_CAPTION) == WS_CAPTION;
    Style const old = hasTitle ? WS_THICKFRAME : WS_THICKFRAME | WS_CAPTION;
    return (style & ~old) | StylesOf(border).style;
}

Style vmBorderExStyle(Style exStyle, Border border)
{
    constexpr Style old = WS_EX_SHADOWBOX | WS_EX_UNDERLINE | WS_EX_CLIENTEDGE;
    return (exStyle & ~old) | StylesOf(border).exStyle;
}

void vmDrawBorder(AttributeBlock const& block)
{
    auto const* text = std::get_if<StaticTextExtension>(&block.extension);
    if (!text || block.borderStyle != Border::box || !IsWindow(block.window))
        return;
    auto const place = GetWindowRect(block.window);
    auto& context = GetWindowDC(block.window);
    // The window's own context begins at its outer corner, hence 0, 0 and the whole size.
    FrameRect(context, { 0, 0, place.Width(), place.Height() }, SolidBrush(text->borderColor));
    ReleaseDC(block.window, context);
}

Size vmWindowSizeForStyle(Size client, Style style, Style exStyle, bool menu)
{
    auto const frame = FrameOf(style, exStyle, menu);
    return { client.width + frame.left + frame.right, client.height + frame.top + frame.bottom };
}
