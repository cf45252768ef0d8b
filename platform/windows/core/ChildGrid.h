#pragma once

#include "platform/drawing/Handles.h"

#include <algorithm>
#include <cstdint>
#include <unordered_map>
#include <vector>

struct WindowRecord;

// Finds the children of a window that touch a rectangle without asking all of them: a form has thousands.
class ChildGrid {
public:
    void Add(WindowRecord&, Rect place);
    void Remove(WindowRecord&, Rect place);

    // Visits each child that touches the area once, in no order, until `visit` gives true.
    template<class Visit>
    bool FindTouching(Rect area, Visit visit) const;
    std::vector<WindowRecord*> Touching(Rect) const;

private:
    struct Entry {
        WindowRecord* child;
        Rect place;
    };
    using Entries = std::vector<Entry>;

    // A little more than a usual control.
    static constexpr int cellShift = 6;
    static std::uint64_t CellAt(Point at)
    {
        return std::uint64_t(std::uint32_t(at.y >> cellShift)) << 32 | std::uint32_t(at.x >> cellShift);
    }
    struct Cells {
        int left, top, right, bottom; // the last ones included

        explicit Cells(Rect area);
        std::uint64_t Count() const;
        template<class Visit>
        bool Find(Visit visit) const;
    };

    std::unordered_map<std::uint64_t, Entries> cells;
    Entries large; // would fill too many cells
};

template<class Visit>
bool ChildGrid::Cells::Find(Visit visit) const
{
    for (int y = top; y <= bottom; ++y) {
        for (int x = left; x <= right; ++x) {
            if (visit(std::uint64_t(std::uint32_t(y)) << 32 | std::uint32_t(x)))
                return true;
        }
    }
    return false;
}

template<class Visit>
bool ChildGrid::FindTouching(Rect area, Visit visit) const
{
    if (area.IsEmpty())
        return false;
    // A child that fills several cells is reported by the one that holds the corner of the common part.
    auto const search = [&](std::uint64_t cell, Entries const& entries) {
        return std::ranges::any_of(entries, [&](Entry const& entry) {
            Rect const common = entry.place.Intersected(area);
            return !common.IsEmpty() && CellAt(common.TopLeft()) == cell && visit(*entry.child);
        });
    };
    bool const found = std::ranges::any_of(large,
        [&](Entry const& entry) { return !entry.place.Intersected(area).IsEmpty() && visit(*entry.child); });
    Cells const covered(area);
    if (found || covered.Count() > cells.size())
        return found
            || std::ranges::any_of(cells, [&](auto const& cell) { return search(cell.first, cell.second); });
    return covered.Find([&](std::uint64_t cell) {
        auto const entries = cells.find(cell);
        return entries != cells.end() && search(cell, entries->second);
    });
}
