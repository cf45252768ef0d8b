#pragma once

#include "platform/drawing/Region.h"

#include <span>

// The pixels of shapes, as far as they lie between the top and the bottom of `visible`.

// A rectangle whose corners are quarters of an ellipse of the size `corner`
Region RoundRegion(Rect, Size corner, Rect visible);
// Where outlines cross, inside and outside take turns
Region PolygonRegion(std::span<Point const>, Rect visible);
// Thick lines with round ends
Region PolylineRegion(std::span<Point const>, int width, Rect visible);

// Without the pixels on its border: what is taken away is a closed line of one pixel.
Region WithoutBorder(Region const&);
