#pragma once

#include "platform/catalogue/Catalogue.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ControlBorders.h"
#include "platform/runtime/controls/ControlPainting.h"

#include <optional>

class Runtime;

// Blocks and windows of controls. One table says for every kind of control where a property goes in the
// block. Filling a block walks over it, and a changed property takes the same row, so both give the same
// block.

// All properties of the last compile, with the extension of the class. A container has its children in order.
AttributeBlock vmFillAttributes(Runtime&, Ref<Instance> const&);

// What a window needs after a change of its block, from the least to the most.
enum class WindowNeed : std::uint8_t {
    nothing,
    repaint, // a shape without a window: of its place on the surface
    place, // it lies elsewhere or has another size
    content, // text, font, state
    styles,
    newWindow, // it cannot take its new styles
};

// Puts a changed property into the block. None: nothing in it depends on this property.
std::optional<WindowNeed> ApplyProperty(AttributeBlock&, PropertyWord, Value const&);

bool HasControlWindow(TypeCode); // else it is drawn on its container

// Makes the window of the block, hidden unless the control is visible. False: there is none, and the block is
// as before. Shapes never have one, and the window that is painted uses that of the surface.
[[nodiscard]] bool vmCreateControlWindow(AttributeBlock&, Window parent);
// Brings the window in line with the block, as far as the change needs. It stays as visible as it is.
void vmUpdateControlWindow(AttributeBlock const&, WindowNeed = WindowNeed::styles);
