#pragma once

#include "platform/drawing/Handles.h"

// Where the parts of a line lie: the margin with the mark that folds it, the label, and the cells of the
// value.
struct LineLayout {
    static constexpr int height = 18, margin = 15;

    int width = 0;
    int divider = 0; // between labels and values
    int scrolled = 0; // pixels

    Rect Line(int index) const
    {
        int const top = index * height - scrolled;
        return { 0, top, width, top + height };
    }
    Rect Mark(int index) const { return { 0, Line(index).top, margin, Line(index).bottom - 1 }; }
    Rect Label(int index) const { return { margin, Line(index).top, divider, Line(index).bottom - 1 }; }
    Rect Value(int index) const { return { divider + 1, Line(index).top, width, Line(index).bottom - 1 }; }
    Rect Cell(int index, int column, int columns) const
    {
        auto cell = Value(index);
        int const room = cell.Width();
        cell.right = cell.left + room * (column + 1) / columns - (column + 1 < columns ? 1 : 0);
        cell.left += room * column / columns;
        return cell;
    }
    int LineAt(int y) const { return (y + scrolled) / height; }
};
