#pragma once

#include <span>
#include <vector>

#include "platform/windows/Types.h"

struct _cairo_region;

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
    Rect Bounds() const;
    bool Contains(Point) const;
    std::vector<Rect> Rects() const;

    void Add(Region const&);
    void Subtract(Region const&);
    void Subtract(std::span<Rect const>);
    void Intersect(Region const&);
    void Offset(Point by);

    friend bool operator==(Region const&, Region const&);

private:
    _cairo_region* region = nullptr;
};
