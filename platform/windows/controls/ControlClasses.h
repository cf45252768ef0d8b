#pragma once

#include "platform/windows/Windows.h"

#include <string_view>
#include <vector>

// The window classes that exist from the start; the window system registers them before the first look-up.
std::vector<WindowClass> ControlClasses();

// A control's file names its class with one of these, and needs no other entry anywhere.
struct ControlClass {
    ControlClass(std::string_view className, WNDPROC, unsigned classStyle, int cursorId);

    std::string_view name;
    WNDPROC procedure;
    unsigned style;
    int cursor;
};
