/*
 * Files each child that has an area under the cells it covers, or in one list if they are too
 * many. Remove needs the same place that Add got, for the place alone decides where the entries
 * are.
 */
#include "platform/windows/core/ChildGrid.h"

static constexpr int mostCells = 64; // of one child

// Right and bottom lie just outside the area, hence the 1: from 0 to 64 is cell 0 alone, from 0 to
// 65 cells 0 and 1.
ChildGrid::Cells::Cells(Rect area)
    : left(area.left >> cellShift)
    , top(area.top >> cellShift)
    , right((area.right - 1) >> cellShift)
    , bottom((area.bottom - 1) >> cellShift)
{
}

std::uint64_t ChildGrid::Cells::Count() const
{
    return (std::uint64_t(right) - std::uint64_t(left) + 1)
        * (std::uint64_t(bottom) - std::uint64_t(top) + 1);
}

void ChildGrid::Add(WindowRecord& child, Rect place)
{
    if (place.IsEmpty())
        return;
    Cells const covered(place);
    if (covered.Count() > mostCells)
        return large.push_back({ &child, place });
    covered.Find([&](std::uint64_t cell) {
        cells[cell].push_back({ &child, place });
        return false;
    });
}

void ChildGrid::Remove(WindowRecord& child, Rect place)
{
    if (place.IsEmpty())
        return;
    // The last entry fills the gap, as order does not matter.
    auto const removeFrom = [&](Entries& entries) {
        *std::ranges::find(entries, &child, &Entry::child) = entries.back();
        entries.pop_back();
    };
    Cells const covered(place);
    if (covered.Count() > mostCells)
        return removeFrom(large);
    covered.Find([&](std::uint64_t cell) {
        auto const found = cells.find(cell);
        removeFrom(found->second);
        if (found->second.empty())
            cells.erase(found);
        return false;
    });
}

std::vector<WindowRecord*> ChildGrid::Touching(Rect area) const
{
    std::vector<WindowRecord*> found;
    FindTouching(area, [&](WindowRecord& child) {
        found.push_back(&child);
        return false;
    });
    return found;
}
