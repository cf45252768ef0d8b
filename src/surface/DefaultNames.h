#pragma once

#include "platform/runtime/Types.h"

#include <string>

class PainterRecord;

// A free name for a new control: the developer's prefix for the kind, and a number.
std::string MakeDefaultControlName(PainterRecord const&, TypeCode);
std::string MakeTabPageName(PainterRecord const&);
