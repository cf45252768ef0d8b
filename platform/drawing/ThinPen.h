#pragma once

#include "platform/drawing/Ink.h"

#include <optional>
#include <string_view>

// A pen of one pixel that goes from point to point. Dashes run on across the corners.
class ThinPen {
public:
    ThinPen(DeviceContext&, PenRecord const&);

    static bool IsDashed(PenRecord const&);

    void Line(Point from, Point to); // without the last point
    void Dot(Point);

private:
    DeviceContext& context;
    Rect visible;
    Ink ink;
    std::optional<Ink> gapInk;
    std::string_view dashes;
    std::size_t travelled = 0;
};
