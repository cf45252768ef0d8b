#pragma once

#include "platform/graph/Graph.h"

#include <span>

struct Spot {
    double x = 0, y = 0; // in pixels
};

enum class LineLook { continuous, dash, dot, dashDot, dashDotDot, transparent };

// Draws smooth shapes and texts in any direction, on the buffer and inside the clip of a context.
class Canvas {
public:
    Canvas(DeviceContext&, Rect area); // everything else stays as it is

    void Fill(std::span<Spot const>, Colour);
    void FillPiece(Spot centre, Size radius, double from, double to, Colour); // of an ellipse, in radians
    void Line(std::span<Spot const>, Colour, int look = 0, double width = 1);
    void Bars(std::span<Spot const> ends, Colour); // upright, one pixel wide: upper and lower end of each
    void Dot(Spot, double radius, Colour, std::size_t shape);

    // The text lies with `anchor` of its box, from 0, 0 at the upper left to 1, 1, at the spot.
    void Text(Spot, Spot anchor, GraphTextBlock const&, std::string_view);

private:
    struct Close {
        void operator()(struct _cairo*) const; // NOLINT(bugprone-reserved-identifier)
    };
    void Path(std::span<Spot const>);
    void Colourize(Colour);
    void TurnedText(Spot centre, GraphTextBlock const&, std::string_view);

    DeviceContext& context;
    std::unique_ptr<struct _cairo, Close> drawing; // NOLINT(bugprone-reserved-identifier)
};

// Of the box round a text, turned or not.
Size TextSize(GraphTextBlock const&, std::string_view);

Colour Shaded(Colour, double brightness); // 1: the same, above: lighter
