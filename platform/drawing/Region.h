#pragma once

#include "platform/drawing/Handles.h"

#include <span>
#include <vector>

struct _cairo_region; // NOLINT(bugprone-reserved-identifier): the name that cairo gave it

// A set of pixels, kept as rectangles. Taking many rectangles out at once costs about as much as taking one.
class Region {
public:
    Region();
    Region(Rect);
    explicit Region(std::span<Rect const>);
    Region(Region const&);
    Region(Region&&) noexcept;
    Region& operator=(Region) noexcept;
    ~Region();

    bool IsEmpty() const;
    int Count() const; // of the rectangles
    Rect Bounds() const;
    bool Contains(Point) const;
    std::vector<Rect> Rects() const; // from top to bottom, those of one height from left to right

    void Add(Region const&);
    void Subtract(Region const&);
    void Subtract(std::span<Rect const>);
    void Intersect(Region const&);
    void Offset(Point by);

    // Visits the parts inside `area`. What lies elsewhere costs nothing, however many rectangles there are.
    template<class Visit>
    void ForEachWithin(Rect area, Visit visit) const
    {
        int const count = Count();
        for (int i = FirstBelow(area.top); i < count; ++i) {
            Rect const rect = At(i);
            if (rect.top >= area.bottom)
                return;
            if (Rect const part = rect.Intersected(area); !part.IsEmpty())
                visit(part);
        }
    }

    friend bool operator==(Region const&, Region const&);

private:
    Rect At(int) const;
    int FirstBelow(int y) const; // the first rectangle that reaches below that line

    _cairo_region* region; // never null
};
