#pragma once

#include "controls/VisualControl.h"

// The window that a painter draws. It has no window of its own: the surface stands for its client area, and
// so does its size, until saving adds the frame.
class WindowObject final : public VisualControl {
public:
    using VisualControl::VisualControl;
    ~WindowObject() override { WindowObject::DestroyControlWindow(); }

    void InitDefaults() override;

    [[nodiscard]] bool CreateControlWindow(Window surface) override;
    void DestroyControlWindow() override { attributes.window = {}; }

protected:
    void UpdateWindow(WindowNeed) override;

private:
    void TakeFrameOff();
};
