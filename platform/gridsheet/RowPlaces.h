#pragma once

#include "platform/gridsheet/BandPainting.h"
#include "platform/gridsheet/Grid.h"
#include "platform/windows/controls/Scrolling.h"

#include <memory>

// Where the rows of a Gridsheet and their cells lie in its window.
class RowPlaces {
public:
    static constexpr int missedBy = 4; // pixels, by who means a field all the same

    RowPlaces(Window const& gridWindow, Bands const& shown, std::unique_ptr<RowSource> const& source,
        Scrolling const& scrolledRows, Scrolling const& scrolledPixels, int const& raisedPixels)
        : window(gridWindow)
        , bands(shown)
        , rows(source)
        , vertical(scrolledRows)
        , horizontal(scrolledPixels)
        , raised(raisedPixels)
    {
    }

    Rect Room() const; // between header and footer
    int HeightOf(int row) const;
    int Hidden(int row) const; // how much of it, when it fills the window
    bool IsOneAtATime() const; // a row fills the window
    int SeenFrom(int row, int direction) const; // how many whole ones are seen at once
    bool IsSeen(int row) const;
    Rect Of(int row) const;
    Rect Of(Cell) const; // empty: it has been scrolled away
    Rect InRow(Cell) const; // from the corner of its row
    Point CornerOf(Cell) const; // of the band, as it lies around this column
    Point OfFields() const; // where they begin: above them may be buttons

    int RowAt(int y) const; // 0 in header and footer; one more than there are below the last
    BandObject const* ValueAt(Point, int row) const; // a column or computed field; null: there is none
    BandObject const* TextAt(Point, int row) const; // that only tells something

private:
    RowGrowth GrowthOf(int row) const;
    // The nearest one, and of several that lie there the one in front.
    BandObject const* ObjectAt(Point, int row, std::span<TypeCode const> types, Size reach = {}) const;

    Window const& window;
    Bands const& bands;
    std::unique_ptr<RowSource> const& rows;
    Scrolling const &vertical, &horizontal; // rows and pixels
    int const& raised;
};
