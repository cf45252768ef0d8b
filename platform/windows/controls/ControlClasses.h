#pragma once

#include <vector>

#include "platform/windows/Windows.h"

// The window classes that exist from the start; the window system registers them before the first look-up.
// A new control is one file and one line in ControlClasses.cpp.
std::vector<WindowClass> ControlClasses();
