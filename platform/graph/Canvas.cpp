/*
 * Draws shapes with cairo straight into the pixel memory of a device context, and level text with
 * the context's own text functions. Both write to the same buffer, so cairo is flushed before the
 * context writes and told afterwards that the pixels changed. The clip and the origin are taken
 * over once, in the constructor, so later changes to them do not reach the shapes. Turned text
 * takes another way: cairo draws it with the FreeType face of the font, rotated about the middle
 * of its box.
 */
#include "platform/graph/Canvas.h"

#include "platform/CodePage.h"
#include "platform/drawing/Drawing.h"
#include "platform/drawing/ScaledFont.h"
#include "platform/runtime/controls/ControlPainting.h"

#include <cairo-ft.h>

#include <cmath>
#include <numbers>

namespace {

// A font for as long as a text is drawn or measured.
class BorrowedFont {
public:
    explicit BorrowedFont(LogFont const& look)
        : font(CreateFontIndirect(look))
    {
    }
    ~BorrowedFont() { static_cast<void>(DeleteObject(font)); }
    BorrowedFont(BorrowedFont const&) = delete;
    BorrowedFont& operator=(BorrowedFont const&) = delete;
    operator Font() const { return font; }

private:
    Font font;
};

// The escapement counts tenths of a degree: 900 gives a quarter turn. The remainder keeps its
// sign, so -900 gives a quarter turn the other way.
double Angle(GraphTextBlock const& text) { return text.font.escapement % 3600 * std::numbers::pi / 1800; }

Size Turned(Size size, double angle)
{
    // At 90 degrees a box of 100 by 20 becomes 20 by 100, but the cosine comes out near 6e-17
    // instead of 0. Without the 1e-6 taken off, rounding up would turn that 20 into 21.
    double const across = std::abs(std::cos(angle)), along = std::abs(std::sin(angle));
    return { static_cast<int>(std::ceil(size.width * across + size.height * along - 1e-6)),
        static_cast<int>(std::ceil(size.width * along + size.height * across - 1e-6)) };
}

}

Size TextSize(GraphTextBlock const& text, std::string_view shown)
{
    return Turned(GetTextExtentPoint(BorrowedFont(text.font), shown), Angle(text));
}

Colour Shaded(Colour colour, double brightness)
{
    auto const part = [&](int value) {
        // Up to 1 the value sinks towards 0, above 1 its distance from 255 shrinks: 200 becomes
        // 100 at 0.5 and 227 at 1.5.
        double const shaded = brightness <= 1 ? value * brightness : 255 - (255 - value) * (2 - brightness);
        return static_cast<int>(std::clamp(shaded, 0.0, 255.0));
    };
    return RGB(part(GetRValue(colour)), part(GetGValue(colour)), part(GetBValue(colour)));
}

void Canvas::Close::operator()(_cairo* drawn) const { cairo_destroy(drawn); }

Canvas::Canvas(DeviceContext& target, Rect area)
    : context(target)
{
    auto const [width, height] = context.buffer.GetSize();
    auto* const pixels = reinterpret_cast<unsigned char*>(context.buffer.Row(0));
    // The surface works on the buffer's own memory, not on a copy, and expects its rows without
    // padding between them. The buffer has to outlive the canvas.
    cairo_surface_t* const surface
        = cairo_image_surface_create_for_data(pixels, CAIRO_FORMAT_ARGB32, width, height, width * 4);
    drawing.reset(cairo_create(surface));
    cairo_surface_destroy(surface); // the drawing holds it
    // The visible rectangles join into one path that becomes the clip. This comes before the
    // translation, since they are given in pixels of the buffer. With none visible the clip shuts
    // out everything.
    context.ForEachVisible(area,
        [&](Rect part) { cairo_rectangle(drawing.get(), part.left, part.top, part.Width(), part.Height()); });
    cairo_clip(drawing.get());
    cairo_translate(drawing.get(), context.origin.x, context.origin.y);
    cairo_set_line_join(drawing.get(), CAIRO_LINE_JOIN_ROUND);
}

void Canvas::Path(std::span<Spot const> spots)
{
    // Without a current point cairo takes the first line_to as a move_to, so a path left over from
    // earlier drawing would be joined to this one.
    for (Spot const spot : spots)
        cairo_line_to(drawing.get(), spot.x, spot.y);
}

void Canvas::Colourize(Colour colour)
{
    cairo_set_source_rgb(
        drawing.get(), GetRValue(colour) / 255.0, GetGValue(colour) / 255.0, GetBValue(colour) / 255.0);
}

void Canvas::Fill(std::span<Spot const> spots, Colour colour)
{
    Colourize(colour);
    Path(spots);
    cairo_fill(drawing.get());
}

void Canvas::FillPiece(Spot centre, Size radius, double from, double to, Colour colour)
{
    // A scale of 0 would put the drawing into an error state, in which cairo ignores all further
    // calls.
    if (radius.width <= 0 || radius.height <= 0)
        return;
    cairo_save(drawing.get());
    cairo_translate(drawing.get(), centre.x, centre.y);
    cairo_scale(drawing.get(), radius.width, radius.height);
    // A slice starts at the centre; a full ellipse must not, or its outline would show a line from
    // the centre to the rim.
    if (to - from < 2 * std::numbers::pi - 1e-6)
        cairo_move_to(drawing.get(), 0, 0);
    cairo_arc(drawing.get(), 0, 0, 1, from, to);
    cairo_close_path(drawing.get());
    // The path outlives the restore, while the scale does not. So the white outline is one even
    // pixel wide, not stretched with the ellipse.
    cairo_restore(drawing.get());
    Colourize(colour);
    cairo_fill_preserve(drawing.get());
    Colourize(RGB(255, 255, 255));
    cairo_set_line_width(drawing.get(), 1);
    cairo_stroke(drawing.get());
}

void Canvas::Line(std::span<Spot const> spots, Colour colour, int look, double width)
{
    static constexpr double dashes[][6] = { {}, { 6, 3 }, { 1, 2 }, { 6, 3, 1, 3 }, { 6, 3, 1, 3, 1, 3 } };
    static constexpr int counts[] = { 0, 2, 2, 4, 6 };
    if (look < 0 || look >= static_cast<int>(LineLook::transparent) || spots.size() < 2)
        return;
    Colourize(colour);
    cairo_set_line_width(drawing.get(), width);
    cairo_set_dash(drawing.get(), dashes[look], counts[look], 0);
    // A line one pixel wide at y = 10 would cover half of rows 9 and 10 and look grey; moved to
    // 10.5 it fills row 10 exactly.
    bool const isStraight = spots.size() == 2 && width <= 1
        && (std::abs(spots[0].x - spots[1].x) < 1e-6 || std::abs(spots[0].y - spots[1].y) < 1e-6);
    for (Spot const spot : spots) { // thin lines along the pixels are sharp
        if (isStraight)
            cairo_line_to(drawing.get(), std::floor(spot.x) + 0.5, std::floor(spot.y) + 0.5);
        else
            cairo_line_to(drawing.get(), spot.x, spot.y);
    }
    cairo_stroke(drawing.get());
    // FillPiece strokes without setting dashes, so they must not stay behind.
    cairo_set_dash(drawing.get(), nullptr, 0, 0);
}

void Canvas::Bars(std::span<Spot const> ends, Colour colour)
{
    Colourize(colour);
    for (std::size_t i = 1; i < ends.size(); i += 2) {
        // Rounded outwards and at least one pixel high: 10.2 to 10.8 fills row 10, and two equal
        // ends still leave a mark. An odd last spot is ignored.
        double const top = std::floor(ends[i - 1].y), bottom = std::ceil(ends[i].y);
        cairo_rectangle(drawing.get(), ends[i - 1].x, top, 1, std::max(bottom - top, 1.0));
    }
    cairo_fill(drawing.get());
}

void Canvas::Dot(Spot at, double radius, Colour colour, std::size_t shape)
{
    double const r = radius;
    Spot const square[]
        = { { at.x - r, at.y - r }, { at.x + r, at.y - r }, { at.x + r, at.y + r }, { at.x - r, at.y + r } };
    Spot const triangle[]
        = { { at.x, at.y - r * 1.2 }, { at.x + r * 1.2, at.y + r }, { at.x - r * 1.2, at.y + r } };
    Spot const diamond[] = { { at.x, at.y - r * 1.4 }, { at.x + r * 1.4, at.y }, { at.x, at.y + r * 1.4 },
        { at.x - r * 1.4, at.y } };
    // The remainder lets callers pass a running number: shape 5 is a square again, like 1.
    switch (shape % 4) {
    case 0:
        Colourize(colour);
        cairo_arc(drawing.get(), at.x, at.y, r * 1.1, 0, 2 * std::numbers::pi);
        cairo_fill(drawing.get());
        return;
    case 1:
        return Fill(square, colour);
    case 2:
        return Fill(triangle, colour);
    default:
        return Fill(diamond, colour);
    }
}

void Canvas::Text(Spot at, Spot anchor, GraphTextBlock const& text, std::string_view shown)
{
    if (shown.empty())
        return;
    Size const size = TextSize(text, shown);
    // The anchor is a share of the box: for a box of 40 by 10 at 100, 50 the anchor 0.5, 0 puts
    // the corner at 80, 50.
    Point const corner { static_cast<int>(std::lround(at.x - anchor.x * size.width)),
        static_cast<int>(std::lround(at.y - anchor.y * size.height)) };
    if (text.backColor != TransparentColour) {
        cairo_surface_flush(cairo_get_target(drawing.get()));
        FillRect(context, RectAt(corner, size), PatternBrush(text.fillPattern, text.backColor));
        cairo_surface_mark_dirty(cairo_get_target(drawing.get()));
    }
    if (text.font.escapement % 3600 != 0) {
        // The middle of the box is the one point that stays in place when the text turns, so it is
        // handed over instead of the corner.
        TurnedText({ corner.x + size.width / 2.0, corner.y + size.height / 2.0 }, text, shown);
        return;
    }
    cairo_surface_flush(cairo_get_target(drawing.get()));
    BorrowedFont const font(text.font);
    // Declared after the font and so destroyed before it: the context gets its former state back
    // before the font is deleted.
    SavedContext const saved(context);
    SelectObject(context, static_cast<Font>(font));
    SetTextColor(context, vmColorToRGB(text.textColor));
    SetBkMode(context, TRANSPARENT);
    TextOut(context, corner, shown);
    cairo_surface_mark_dirty(cairo_get_target(drawing.get()));
}

void Canvas::TurnedText(Spot centre, GraphTextBlock const& text, std::string_view shown)
{
    BorrowedFont const font(text.font);
    ScaledFont& scaled = ScaledFontOf(font);
    FT_Face const file = scaled.FaceForCairo();
    if (!file)
        return;
    // This is the size of the level text, not of the turned box, because the rotation below does
    // the turning.
    Size const size = GetTextExtentPoint(font, shown);
    TextMetrics const metrics = GetTextMetrics(static_cast<Font>(font));
    cairo_save(drawing.get());
    cairo_font_face_t* const face = cairo_ft_font_face_create_for_ft_face(file, 0);
    cairo_set_font_face(drawing.get(), face);
    cairo_font_face_destroy(face);
    cairo_set_font_size(drawing.get(), scaled.Height());
    cairo_translate(drawing.get(), centre.x, centre.y);
    // Escapement runs counterclockwise, but with y pointing down cairo turns clockwise, hence the
    // minus.
    cairo_rotate(drawing.get(), -Angle(text));
    // Cairo places text by its baseline. With a size of 80 by 16 and an ascent of 13 it starts at
    // -40, 5 from the centre.
    cairo_move_to(drawing.get(), -size.width / 2.0, metrics.ascent - size.height / 2.0);
    Colourize(vmColorToRGB(text.textColor));
    cairo_show_text(drawing.get(), ToUtf8(shown).c_str());
    cairo_new_path(drawing.get()); // the text leaves a point, where the next shape would begin
    if (text.font.underline) {
        cairo_rectangle(drawing.get(), -size.width / 2.0, metrics.ascent + 1 - size.height / 2.0, size.width,
            std::max(size.height / 16, 1));
        cairo_fill(drawing.get());
    }
    cairo_restore(drawing.get());
}
