/*
 * Describes lines, ovals and rectangles as one shared kind, which names no window class and has no
 * function that tells a window. Its rows put looks into the ShapeExtension and ask for a repaint,
 * while the four coordinates go to the block itself and ask for a new place.
 */
#include "platform/runtime/controls/AttributeStores.h"

namespace {

// Thickness and corner height are converted along the vertical axis, corner width along the
// horizontal one. EndX and EndY are kept in the block's width and height.
constexpr AttributeRow shapeRows[] = {
    { Property::LineThickness, StorePixels<&ShapeExtension::thickness, down>, WindowNeed::repaint },
    { Property::LineStyle, Store<&ShapeExtension::lineStyle>, WindowNeed::repaint },
    { Property::LineColor, Store<&ShapeExtension::lineColor>, WindowNeed::repaint },
    { Property::FillColor, Store<&ShapeExtension::fillColor>, WindowNeed::repaint },
    { Property::FillPattern, Store<&ShapeExtension::fillPattern>, WindowNeed::repaint },
    { Property::CornerHeight, StorePixels<&ShapeExtension::cornerHeight, down>, WindowNeed::repaint },
    { Property::CornerWidth, StorePixels<&ShapeExtension::cornerWidth, across>, WindowNeed::repaint },
    { Property::BeginX, StorePixels<&Block::x, across>, WindowNeed::place },
    { Property::BeginY, StorePixels<&Block::y, down>, WindowNeed::place },
    { Property::EndX, StorePixels<&Block::width, across>, WindowNeed::place },
    { Property::EndY, StorePixels<&Block::height, down>, WindowNeed::place },
};

constexpr ControlKind shape { .rows = shapeRows, .makeExtension = Make<ShapeExtension> };

constexpr KindRow rows[] = {
    { SystemType::Line, shape },
    { SystemType::Oval, shape },
    { SystemType::Rectangle, shape },
    { SystemType::RoundRectangle, shape },
};
KindTable const table(rows);

}
