#pragma once

#include <string>

#include "platform/windows/HeldWindow.h"

// Names what the mouse rests on, in a small window beside it.
class ToolTip final : public HeldWindow {
public:
    explicit ToolTip(Window owner);

    void Name(std::string_view pointed); // appears soon, and at once in place of another; empty: goes
    void Hide(); // until the mouse rests on something else

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Appear();
    void Paint();

    std::string text;
};
