#include "platform/windows/core/ChildGrid.h"

#include <algorithm>

namespace {

constexpr int cellShift = 6; // 64 pixels, a little more than a usual control
constexpr int mostCells = 64;

struct Cells {
    int left, top, right, bottom; // the last ones included

    explicit Cells(Rect area)
        : left(area.left >> cellShift)
        , top(area.top >> cellShift)
        , right((area.right - 1) >> cellShift)
        , bottom((area.bottom - 1) >> cellShift)
    {
    }
    std::uint64_t Count() const
    {
        return (std::uint64_t(right) - std::uint64_t(left) + 1)
            * (std::uint64_t(bottom) - std::uint64_t(top) + 1);
    }
    template<class Visit>
    void ForEach(Visit visit) const
    {
        for (int y = top; y <= bottom; ++y) {
            for (int x = left; x <= right; ++x)
                visit(std::uint64_t(std::uint32_t(y)) << 32 | std::uint32_t(x));
        }
    }
};

std::uint64_t CellAt(Point at)
{
    return std::uint64_t(std::uint32_t(at.y >> cellShift)) << 32 | std::uint32_t(at.x >> cellShift);
}

}

void ChildGrid::Add(WindowRecord& child, Rect place)
{
    if (place.IsEmpty())
        return;
    Cells const covered(place);
    if (covered.Count() > mostCells)
        large.push_back({ &child, place });
    else
        covered.ForEach([&](std::uint64_t cell) { cells[cell].push_back({ &child, place }); });
}

void ChildGrid::Remove(WindowRecord& child, Rect place)
{
    if (place.IsEmpty())
        return;
    auto const removeFrom = [&](Entries& entries) {
        auto const found = std::ranges::find(entries, &child, &Entry::child);
        *found = entries.back();
        entries.pop_back();
    };
    Cells const covered(place);
    if (covered.Count() > mostCells)
        return removeFrom(large);
    covered.ForEach([&](std::uint64_t cell) {
        auto const found = cells.find(cell);
        removeFrom(found->second);
        if (found->second.empty())
            cells.erase(found);
    });
}

std::vector<WindowRecord*> ChildGrid::Touching(Rect area) const
{
    std::vector<WindowRecord*> found;
    if (area.IsEmpty())
        return found;
    for (Entry const& entry : large) {
        if (!entry.place.Intersected(area).IsEmpty())
            found.push_back(entry.child);
    }
    // A child that fills several cells is reported by the one that holds the corner of the common part.
    auto const search = [&](std::uint64_t cell, Entries const& entries) {
        for (Entry const& entry : entries) {
            Rect const common = entry.place.Intersected(area);
            if (!common.IsEmpty() && CellAt(common.TopLeft()) == cell)
                found.push_back(entry.child);
        }
    };
    if (Cells const covered(area); covered.Count() > cells.size()) {
        for (auto const& [cell, entries] : cells)
            search(cell, entries);
    } else {
        covered.ForEach([&](std::uint64_t cell) {
            if (auto const entries = cells.find(cell); entries != cells.end())
                search(cell, entries->second);
        });
    }
    return found;
}
