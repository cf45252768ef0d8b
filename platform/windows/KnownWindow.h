#pragma once

#include "platform/windows/Windows.h"

// A window whose class is known: what derives from it has functions in place of the messages of that class.
class KnownWindow : public Window {
public:
    KnownWindow() = default;
    explicit KnownWindow(Window window)
        : Window(window)
    {
    }
};
