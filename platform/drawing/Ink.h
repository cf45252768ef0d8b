#pragma once

#include "platform/drawing/DeviceContext.h"

// What a pen or a brush does to the pixels that it covers.
class Ink {
public:
    Ink(Colour, int rasterOperation);
    // Where the brush's tile is transparent, the background colour shows, unless the mode is TRANSPARENT.
    Ink(DeviceContext const&, Brush, int rasterOperation);

    void Cover(DeviceContext&, Rect) const;
    void Cover(DeviceContext&, Region const&) const;

private:
    // Every raster operation keeps some bits of a pixel and then turns some over.
    struct Change {
        std::uint32_t keep, flip;
    };
    static Change ChangeBy(std::uint32_t pixel, int rasterOperation);
    static void Apply(Change, std::uint32_t* begin, std::uint32_t* end);
    void CoverRow(std::uint32_t* row, int y, int left, int right) const;

    static constexpr Change nothing { 0xFFFFFFFF, 0 };

    Change change = nothing; // for a solid colour
    std::vector<Change> tile; // for anything else
    Size tileSize;
    Point tileOrigin;
};
