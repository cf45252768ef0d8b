#pragma once

#include "platform/windows/Messages.h"

constexpr unsigned orderWindows = WM_USER + 1; // to the surface: windows have another order
constexpr unsigned fitSurface = WM_USER + 2; // to the surface: what lies in the bands has changed
constexpr unsigned surfaceFocused = WM_USER + 100; // sent to the container when the surface gets the keyboard
