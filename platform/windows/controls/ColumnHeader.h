#pragma once

#include "platform/drawing/Drawing.h"

#include <optional>
#include <string>
#include <vector>

// The columns of a list and the row of buttons above them. Counts across from the left edge of the first one.
class ColumnHeader {
public:
    struct Column {
        std::string text;
        int width = 0;
        int alignment = 0; // LVCFMT_…
    };

    int Count() const { return static_cast<int>(columns.size()); }
    Column& At(int column) { return columns[static_cast<std::size_t>(column)]; }
    Column const& At(int column) const { return columns[static_cast<std::size_t>(column)]; }
    int Insert(int place, Column);
    void Remove(int column);

    std::vector<int> const& Shown() const { return order; } // the columns from left to right
    int Width() const;
    Rect PlaceOf(int column, int top, int bottom) const;
    int ColumnAt(int x) const; // -1: beside all

    // Mouse: a button is pressed, moved to another place, or its right edge is pulled.
    enum class Use { click, move, size };
    std::optional<Use> Press(int x, bool hasButtons);
    bool Pull(int x, bool canMove); // tells whether anything looks different now
    std::optional<int> Release(); // the column that was clicked
    bool IsPressed() const { return use.has_value(); }
    int DividerAt(int x) const; // the column whose right edge is there, or -1

    void Draw(DeviceContext&, Rect row, int scrolled) const;

private:
    std::vector<Column> columns;
    std::vector<int> order;
    std::optional<Use> use;
    int used = -1; // column
    bool isOver = false; // the mouse is on the pressed button
    int grip = 0;
};
