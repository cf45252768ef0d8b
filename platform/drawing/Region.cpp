/*
 * Keeps a set of pixels in a cairo region and translates between cairo's rectangles, which have a
 * corner and a size, and Rect, which has four edges. Each Region owns its cairo region:
 * constructors make or copy one, the destructor gives it back, and moving or assigning swaps
 * pointers, so that both sides still hold a valid one. The search in FirstBelow relies on the
 * order in which cairo keeps the rectangles.
 */
#include "platform/drawing/Region.h"

#include <cairo.h>

#include <algorithm>
#include <utility>

static cairo_rectangle_int_t ToCairo(Rect rect)
{
    // Empty rectangles become 0 by 0, so that edges in the wrong order do not hand cairo a
    // negative size.
    return rect.IsEmpty() ? cairo_rectangle_int_t {}
                          : cairo_rectangle_int_t { rect.left, rect.top, rect.Width(), rect.Height() };
}

static Rect FromCairo(cairo_rectangle_int_t const& rect)
{
    return { rect.x, rect.y, rect.x + rect.width, rect.y + rect.height };
}

static cairo_region_t* RegionOf(std::span<Rect const> rects)
{
    std::vector<cairo_rectangle_int_t> converted;
    converted.reserve(rects.size());
    for (Rect const rect : rects)
        converted.push_back(ToCairo(rect));
    return cairo_region_create_rectangles(converted.data(), static_cast<int>(converted.size()));
}

Region::Region()
    : region(cairo_region_create())
{
}

Region::Region(Rect rect)
{
    auto const converted = ToCairo(rect);
    region = cairo_region_create_rectangle(&converted);
}

Region::Region(std::span<Rect const> rects)
    : region(RegionOf(rects))
{
}

Region::Region(Region const& other)
    : region(cairo_region_copy(other.region))
{
}

Region::Region(Region&& other) noexcept
    : Region()
{
    std::swap(region, other.region);
}

Region& Region::operator=(Region other) noexcept
{
    // `other` is already a copy or a moved value, so assigning a region to itself does no harm.
    // The old region ends with `other`.
    std::swap(region, other.region);
    return *this;
}

Region::~Region() { cairo_region_destroy(region); }

bool Region::IsEmpty() const { return cairo_region_is_empty(region); }

Rect Region::Bounds() const
{
    cairo_rectangle_int_t bounds;
    cairo_region_get_extents(region, &bounds);
    return FromCairo(bounds);
}

bool Region::Contains(Point point) const { return cairo_region_contains_point(region, point.x, point.y); }

std::vector<Rect> Region::Rects() const
{
    std::vector<Rect> rects(static_cast<std::size_t>(Count()));
    std::generate(rects.begin(), rects.end(), [this, i = 0]() mutable { return At(i++); });
    return rects;
}

void Region::Add(Region const& other) { cairo_region_union(region, other.region); }
void Region::Subtract(Region const& other) { cairo_region_subtract(region, other.region); }
void Region::Subtract(std::span<Rect const> rects) { Subtract(Region(rects)); }
void Region::Intersect(Region const& other) { cairo_region_intersect(region, other.region); }
void Region::Offset(Point by) { cairo_region_translate(region, by.x, by.y); }

bool operator==(Region const& a, Region const& b) { return cairo_region_equal(a.region, b.region); }

int Region::Count() const { return cairo_region_num_rectangles(region); }

Rect Region::At(int index) const
{
    cairo_rectangle_int_t rect;
    cairo_region_get_rectangle(region, index, &rect);
    return FromCairo(rect);
}

int Region::FirstBelow(int y) const
{
    // A binary search: rectangles side by side share top and bottom, so the bottoms never decrease
    // with the index. With bottoms 10, 10, 20 and y = 10 it tries index 1, then 2, and gives 2.
    // When none reaches below y it gives Count().
    int first = 0;
    for (int end = Count(); first < end;) {
        int const middle = first + (end - first) / 2;
        if (At(middle).bottom > y)
            end = middle;
        else
            first = middle + 1;
    }
    return first;
}
