/*
 * Works out places for a list of windows and moves them there, either overlapping with a shift or
 * side by side without gaps. No state is kept, and an empty list moves nothing.
 */
#include "platform/windows/core/MdiArrangement.h"

#include "platform/windows/Metrics.h"

#include <algorithm>
#include <cmath>

static void Place(Window window, Rect place)
{
    MoveWindow(window, place.left, place.top, place.Width(), place.Height());
}

void Cascade(std::span<Window const> windows, Size room)
{
    Size const size { room.width * 3 / 4, room.height * 3 / 4 };
    int const step = GetSystemMetrics(SM_CYCAPTION) + GetSystemMetrics(SM_CYFRAME);
    // In a height of 400 the windows are 300 high; with a step of 23, 100 / 23 + 1 = 5 fit, and
    // the sixth begins at the corner again.
    int const fitting = std::max((room.height - size.height) / step + 1, 1);
    for (std::size_t i = 0; i < windows.size(); ++i) {
        int const offset = static_cast<int>(i) % fitting * step;
        Place(windows[i], RectAt({ offset, offset }, size));
    }
}

void Tile(std::span<Window const> windows, Size room, bool belowEachOther)
{
    int const count = static_cast<int>(windows.size());
    int const few = static_cast<int>(std::sqrt(count));
    int const columns = belowEachOther ? few : (count + few - 1) / std::max(few, 1);
    for (int column = 0, next = 0; column < columns; ++column) {
        // Spreads what is left over the columns left: 7 windows in 4 columns make 1, 2, 2 and 2
        // rows.
        int const rows = (count - next) / (columns - column);
        for (int row = 0; row < rows; ++row, ++next) {
            Rect const place { room.width * column / columns, room.height * row / rows,
                room.width * (column + 1) / columns, room.height * (row + 1) / rows };
            Place(windows[static_cast<std::size_t>(next)], place);
        }
    }
}
