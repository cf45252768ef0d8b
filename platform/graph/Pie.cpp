/*
 * Draws a pie from the first series of the data. PiecesOf turns the values into angles, colours
 * and texts; DrawPie fits an ellipse into the area and draws the walls, then the pieces over them
 * with their texts. A pie in space is a flattened ellipse with a wall below its front half.
 */
#include "platform/graph/Plot.h"
#include "platform/values/Formats.h"

#include <cmath>
#include <numbers>

namespace {

struct Piece {
    double from, to; // in radians, clockwise from the top
    Colour colour;
    std::string text;
};

// A pie shows the first series; what is below 0 has no piece.
std::vector<Piece> PiecesOf(GraphRecord const& record, GraphData const& data)
{
    std::vector<Piece> pieces;
    if (data.series.empty())
        return pieces;
    double sum = 0;
    for (auto const& value : data.series[0].values)
        sum += std::max(value.value_or(0) / 1e5, 0.0);
    GraphTextBlock const& texts = record.Text(GraphText::pie);
    std::string const format = texts.format.empty() ? "0%" : texts.format;
    // The second remainder brings negative angles into 0 to 359: -90 becomes 270.
    int const rotation = TypeOf(record).look == Look::space ? (record.rotation % 360 + 360) % 360 : 0;
    // Angles are those of cos and sin with y growing downward: 0 points right and they grow
    // clockwise, so a quarter turn less starts at the top.
    double from = rotation * std::numbers::pi / 180 - std::numbers::pi / 2;
    // Without a positive sum there are no pieces, and nothing is divided by 0.
    for (std::size_t i = 0; i < data.series[0].values.size() && sum > 0; ++i) {
        double const part = std::max(data.series[0].values[i].value_or(0) / 1e5, 0.0) / sum;
        double const to = from + part * 2 * std::numbers::pi;
        // A part above 0 also proves that the value exists, which the text below relies on.
        // Skipped values still use up their colour: 3, -1, 1 give parts 0.75 and 0.25 in colours 0
        // and 2.
        if (part > 0)
            pieces.push_back({ from, to, SeriesColour(i),
                ExpressedText(texts, KnownName(record, GraphText::pie), *data.series[0].values[i],
                    vmFormatNumber(part, format)) });
        from = to;
    }
    return pieces;
}

// The outer wall of a pie that lies: only its front is seen.
void DrawWall(Canvas& canvas, Spot centre, Size radius, double thickness, Piece const& piece)
{
    // Angles from 0 to pi are the lower half on the canvas, which is the front. A piece from -pi/2
    // to pi/4 keeps a wall from 0 to pi/4; one wholly behind has none.
    double const from = std::max(piece.from, 0.0), to = std::min(piece.to, std::numbers::pi);
    if (from >= to)
        return;
    std::vector<Spot> wall;
    int const steps = std::max(2, static_cast<int>((to - from) * 40));
    auto const at = [&](int step, double down) {
        double const angle = from + (to - from) * step / steps;
        return Spot { centre.x + std::cos(angle) * radius.width,
            centre.y + std::sin(angle) * radius.height + down };
    };
    for (int i = 0; i <= steps; ++i)
        wall.push_back(at(i, 0));
    // Back along the lower edge, so that the outline does not cross itself.
    for (int i = steps; i >= 0; --i)
        wall.push_back(at(i, thickness));
    canvas.Fill(wall, Shaded(piece.colour, 0.65));
}

}

void DrawPie(Canvas& canvas, Rect area, GraphRecord const& record, GraphData const& data)
{
    auto const pieces = PiecesOf(record, data);
    GraphTextBlock const& texts = record.Text(GraphText::pie);
    Size const text = TextSize(texts, "100%");
    bool const isInSpace = TypeOf(record).look == Look::space;
    bool const hasTexts = area.Width() > 5 * text.width && area.Height() > 5 * text.height;
    Size const margin { hasTexts ? text.width + 4 : 2, hasTexts ? text.height + 4 : 2 };
    // Seen from higher up than the other graphs with the same elevation: from the side it shows nothing.
    double const tilt = isInSpace ? std::clamp(0.65 + record.elevation / 250.0, 0.3, 1.0) : 1;
    // The height limits the width through the tilt, and a tiny area gives 0 instead of a negative
    // radius.
    int const width = std::max(0,
        std::min(
            area.Width() / 2 - margin.width, static_cast<int>((area.Height() / 2 - margin.height) / tilt)));
    double const thickness = isInSpace ? width * std::clamp(record.depth, 1, 300) / 100.0 * 0.2 : 0;
    // Half the thickness comes off the radius and the centre moves up by as much, so ellipse and
    // wall together are as high as the ellipse alone would be. Width 100, tilt 0.8 and thickness
    // 20 give radius 70, and 140 + 20 is twice 80.
    Size const radius { width, static_cast<int>((width * tilt) - thickness / 2) };
    Spot const centre { area.left + area.Width() / 2.0, area.top + area.Height() / 2.0 - thickness / 2 };
    if (isInSpace) {
        for (Piece const& piece : pieces) {
            DrawWall(canvas, centre, radius, thickness, piece);
            // With the rotation, angles can pass a full turn and reach the front again between 2
            // pi and 3 pi; one turn less brings that share into the range that DrawWall keeps.
            DrawWall(canvas, centre, radius, thickness,
                { piece.from - 2 * std::numbers::pi, piece.to - 2 * std::numbers::pi, piece.colour, {} });
        }
    }
    for (Piece const& piece : pieces) {
        canvas.FillPiece(centre, radius, piece.from, piece.to, piece.colour);
        double const middle = (piece.from + piece.to) / 2;
        // In radians, about 2% of the pie.
        constexpr double tooNarrow = 0.12;
        if (!hasTexts || piece.to - piece.from < tooNarrow)
            continue;
        Spot const way { std::cos(middle), std::sin(middle) };
        // Texts below the centre also have to clear the wall.
        Spot const at { centre.x + way.x * (radius.width + 3),
            centre.y + way.y * (radius.height + 3) + (way.y > 0 ? thickness : 0) };
        canvas.Text(at, { (1 - way.x) / 2, (1 - way.y) / 2 }, texts, piece.text);
    }
}
