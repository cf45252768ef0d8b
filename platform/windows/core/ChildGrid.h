#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "platform/windows/Types.h"

struct WindowRecord;

// Finds the children of a window that touch a rectangle without asking all of them: a form has thousands.
class ChildGrid {
public:
    void Add(WindowRecord&, Rect place);
    void Remove(WindowRecord&, Rect place);
    std::vector<WindowRecord*> Touching(Rect) const; // in no order, each once

private:
    struct Entry {
        WindowRecord* child;
        Rect place;
    };
    using Entries = std::vector<Entry>;

    std::unordered_map<std::uint64_t, Entries> cells;
    Entries large; // would fill too many cells
};
