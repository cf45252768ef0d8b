#pragma once

#include "platform/values/ClassIds.h"

#include <string_view>

// The event that a developer most likely wants of a control without scripts; empty when no one stands out.
std::string_view DefaultEventOf(TypeCode);
