#pragma once

#include "platform/windows/HeldWindow.h"
#include "platform/windows/PressWatcher.h"

#include <string>

// Names what the mouse rests on, in a small window beside it. It goes with the next press of a key or button.
class ToolTip final
    : public HeldWindow
    , PressWatcher {
public:
    explicit ToolTip(Window owner);

    void Name(std::string_view pointed); // appears soon, and at once in place of another; empty: goes

private:
    void OnPress() override { Hide(); }
    void Hide(); // until the mouse rests on something else
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Appear();
    void Paint();

    std::string text;
};
