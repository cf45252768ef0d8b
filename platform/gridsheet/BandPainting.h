#pragma once

#include "platform/runtime/AttributeBlock.h"

#include <functional>

class DeviceContext;

using FieldText = std::function<std::string(AttributeBlock const& field)>;

// Draws a band and what lies in it, for one row. A selected one has the colours of a selection.
void DrawBand(DeviceContext&, AttributeBlock const& band, Rect place, FieldText const&, bool isSelected);
