/*
 * Supplies fonts and brushes for controls and paints item faces, shapes and the ground under a
 * container's controls. Fonts and brushes come from two static caches that never delete an entry,
 * so callers may select them but must not delete them; the pen of a shape is made for one drawing
 * and destroyed after it. vmDrawControlItem fills the background and then calls the draw function
 * of the kind, or DrawNamedBox where there is none.
 */
#include "platform/runtime/controls/ControlPainting.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/values/Units.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <ranges>
#include <unordered_map>

namespace {

struct LogFontHash {
    std::size_t operator()(LogFont const& font) const
    {
        // Fields left out here, such as the character set, only make two fonts share a hash; the
        // map still compares them for equality.
        auto const look = static_cast<std::size_t>(font.height * 4 + font.italic * 2 + font.underline);
        return std::hash<std::string>()(font.face) ^ (look << 12 ^ static_cast<std::size_t>(font.weight));
    }
};

int PatternOf(AttributeBlock const& block)
{
    auto const* text = std::get_if<StaticTextExtension>(&block.extension);
    return text ? text->fillPattern : 0;
}

// The outline of a shape, while it is selected in a context.
class ShapePen {
public:
    ShapePen(DeviceContext& target, ShapeExtension const& shape)
        : context(target)
        , pen(CreatePen(StyleOf(shape), shape.thickness, vmColorToRGB(shape.lineColor)))
        , former(SelectObject(context, pen))
    {
    }
    ~ShapePen()
    {
        // A pen that is still selected in a context cannot be deleted properly, so the former one
        // goes back first.
        SelectObject(context, former);
        DeleteObject(pen);
    }
    ShapePen(ShapePen const&) = delete;
    ShapePen& operator=(ShapePen const&) = delete;

private:
    static int StyleOf(ShapeExtension const& shape)
    {
        bool const isSeen = shape.lineColor != TransparentColour && shape.lineStyle < PS_NULL;
        // PS_INSIDEFRAME keeps a thick solid outline within the bounds of the shape, where
        // PS_SOLID would spread to both sides of the edge.
        return !isSeen ? PS_NULL : shape.lineStyle == PS_SOLID ? PS_INSIDEFRAME : shape.lineStyle;
    }

    DeviceContext& context;
    Pen pen, former;
};

}

Brush PatternBrush(int pattern, Colour colour)
{
    static std::unordered_map<std::uint64_t, Brush> brushes;
    if (colour == TransparentColour)
        return GetStockBrush(NULL_BRUSH);
    // Patterns 1 to 6 are the hatches HS_HORIZONTAL (0) to HS_DIAGCROSS (5), hence the - 1 below.
    // Any other number counts as 0 and shares the solid brush.
    bool const isHatched = pattern > 0 && pattern <= HS_DIAGCROSS + 1;
    Colour const shown = vmColorToRGB(colour);
    // The low three bits hold the pattern, at most 6, and the colour lies above them. It is
    // widened first, so that the shift loses none of it.
    auto& brush = brushes[std::uint64_t { shown } << 3 | static_cast<std::uint64_t>(isHatched ? pattern : 0)];
    if (!brush)
        brush = isHatched ? CreateHatchBrush(pattern - 1, shown) : CreateSolidBrush(shown);
    return brush;
}

void DrawNamedBox(AttributeBlock const& block, DrawItemStruct const& item)
{
    auto& context = *item.context;
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    if (block.borderStyle == Border::none)
        FrameRect(context, item.rect, GetSysColorBrush(COLOR_BTNSHADOW));
    Rect name = item.rect.Inflated(-4, -2);
    DrawText(context, block.text.empty() ? block.name : block.text, name,
        DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS);
}

Font ControlFont(LogFont const& font)
{
    static std::unordered_map<LogFont, Font, LogFontHash> fonts;
    if (font.height == -1 && font.face.empty())
        return GetStockFont(SYSTEM_FONT);
    auto& shared = fonts[font];
    if (!shared) {
        // The key of the cache keeps points; only this copy is turned into pixels.
        LogFont pixels = font;
        pixels.height = vmPointsToPixels(font.height);
        shared = CreateFontIndirect(pixels);
    }
    return shared;
}

Brush SolidBrush(Colour colour) { return PatternBrush(0, colour); }

bool DropsDown(AttributeBlock const& block)
{
    auto const* const list = std::get_if<ListExtension>(&block.extension);
    return list && list->dropsDown;
}

bool ShowsGround(AttributeBlock const& block)
{
    bool const isPicture
        = block.typeCode == SystemType::Picture || block.typeCode == SystemType::PictureHyperlink;
    return isPicture || DropsDown(block) || IsGroupBox(block) || block.backColor == TransparentColour
        || PatternOf(block) > 0;
}

bool IsGroupBox(AttributeBlock const& block) { return block.typeCode == SystemType::GroupBox; }

Brush vmControlColorBrush(AttributeBlock const& block, DeviceContext& context)
{
    SetTextColor(context, vmColorToRGB(block.textColor));
    SetBkColor(context, vmColorToRGB(block.backColor));
    return PatternBrush(PatternOf(block), block.backColor);
}

void vmDrawControlItem(AttributeBlock const& block, DrawItemStruct const& item)
{
    SavedContext const saved(*item.context);
    IntersectClipRect(*item.context, item.rect);
    // Before the fill, because in opaque mode the gaps of a hatch are painted with the background
    // colour.
    SetBkMode(*item.context, TRANSPARENT);
    FillRect(*item.context, item.rect, vmControlColorBrush(block, *item.context));
    auto const draw = KindOf(block.typeCode).kind.draw;
    (draw ? draw : DrawNamedBox)(block, item);
}

void vmDrawShape(AttributeBlock const& block, DeviceContext& context)
{
    auto const& shape = block.As<ShapeExtension>();
    SavedContext const saved(context);
    ShapePen const pen(context, shape);
    SetBkMode(context, TRANSPARENT);
    SelectObject(context, PatternBrush(shape.fillPattern, shape.fillColor));
    Rect const place = block.Place();
    switch (block.typeCode) {
    case SystemType::Line:
        // For a line, width and height are its end point, not a size: x 10, y 20, width 110,
        // height 20 runs from 10, 20 to 110, 20.
        MoveTo(context, { block.x, block.y });
        return LineTo(context, { block.width, block.height });
    case SystemType::Oval:
        return Ellipse(context, place);
    case SystemType::RoundRectangle:
        return RoundRect(context, place, { shape.cornerWidth, shape.cornerHeight });
    default:
        return Rectangle(context, place);
    }
}

void vmDrawBelowControls(std::vector<AttributeBlock const*> const& siblings, DeviceContext& context)
{
    std::vector<AttributeBlock const*> boxes; // the first of the siblings lies uppermost
    for (auto const* const block : std::views::reverse(siblings))
        if (IsGroupBox(*block))
            boxes.push_back(block);
    // The largest area is filled first, so 400 by 300 (120000) lies beneath 100 by 50 (5000). The
    // product is taken in 64 bits, as int could overflow. Among equal areas the reversed order
    // stays, and the uppermost box is painted last.
    std::ranges::stable_sort(
        boxes, std::greater(), [](auto const* box) { return std::int64_t { box->width } * box->height; });
    for (auto const* const box : boxes)
        FillRect(context, box->Place(), SolidBrush(box->backColor));
    for (auto const* const block : siblings)
        if (std::holds_alternative<ShapeExtension>(block->extension))
            vmDrawShape(*block, context);
}

void vmDrawBelowControls(std::vector<AttributeBlock> const& siblings, DeviceContext& context)
{
    std::vector<AttributeBlock const*> shown;
    for (auto const& block : siblings)
        if (block.style & WS_VISIBLE)
            shown.push_back(&block);
    vmDrawBelowControls(shown, context);
}
