#pragma once

#include "platform/drawing/DeviceContext.h"

#include <span>

// Shapes are outlined with the pen and filled with the brush, and mix with what is there by the raster
// operation. Drawn twice with R2_XORPEN they leave nothing. Rectangles may be given by any two
// opposite corners.
void Rectangle(DeviceContext&, Rect);
void Ellipse(DeviceContext&, Rect);
void RoundRect(DeviceContext&, Rect, Size corner);
void Polygon(DeviceContext&, std::span<Point const>);

// Lines leave out their last point, so that the next one can go on from there.
void Polyline(DeviceContext&, std::span<Point const>);
void MoveTo(DeviceContext&, Point);
void LineTo(DeviceContext&, Point);
