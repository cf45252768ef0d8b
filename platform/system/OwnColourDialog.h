#pragma once

#include "platform/drawing/Handles.h"

struct Environment;

namespace OwnColours {
constexpr int dialog = 236, firstField = 1000; // their numbers for tests

void Read(Environment&); // from the settings
bool Ask(Environment&, Window owner); // false: they stay as they are
}
