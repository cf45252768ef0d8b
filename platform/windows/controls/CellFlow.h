#pragma once

#include "platform/drawing/Handles.h"

#include <algorithm>

// Cells of one size, one after the other: lines run across, or downwards.
struct CellFlow {
    Size cell { 1, 1 };
    int perLine = 1;
    bool runsDown = false;

    Rect PlaceOf(int index) const
    {
        int const line = index / perLine, inLine = index % perLine;
        Point const at = runsDown ? Point { line, inLine } : Point { inLine, line };
        return RectAt({ at.x * cell.width, at.y * cell.height }, cell);
    }
    int Lines(int count) const { return (count + perLine - 1) / perLine; }

    // The cells that a rectangle touches lie from `begin` to before `end`; others may lie between them.
    struct Range {
        int begin = 0, end = 0;
    };
    Range Touched(Rect area, int count) const
    {
        int const from = runsDown ? area.left / cell.width : area.top / cell.height;
        int const to = runsDown ? (area.right - 1) / cell.width : (area.bottom - 1) / cell.height;
        int const lines = Lines(count);
        return { std::clamp(from, 0, lines) * perLine,
            std::min(std::clamp(to + 1, 0, lines) * perLine, count) };
    }
};
