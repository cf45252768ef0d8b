#pragma once

#include "platform/gridsheet/Bands.h"
#include "platform/gridsheet/Grid.h"
#include "platform/windows/controls/Scrolling.h"

#include <memory>

// Where the rows of a Gridsheet and their cells lie in its window.
class RowPlaces {
public:
    RowPlaces(Window const& gridWindow, Bands const& shown, std::unique_ptr<RowSource> const& source,
        Scrolling const& scrolledRows, Scrolling const& scrolledPixels)
        : window(gridWindow)
        , bands(shown)
        , rows(source)
        , vertical(scrolledRows)
        , horizontal(scrolledPixels)
    {
    }

    int HeightOf(int row) const;
    bool IsOneAtATime() const; // a row fills the window
    int SeenFrom(int row, int direction) const; // how many whole ones are seen at once
    Rect Of(int row) const;
    Rect Of(Cell) const;
    Point OfFields() const; // where they begin: above them may be buttons

    int RowAt(int y) const; // 0 in the header; one more than there are below the last
    int ColumnAt(Point, int row) const;

private:
    int Room() const;

    Window const& window;
    Bands const& bands;
    std::unique_ptr<RowSource> const& rows;
    Scrolling const &vertical, &horizontal; // rows and pixels
};
