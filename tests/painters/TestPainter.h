#pragma once

#include "painters/LayoutViewBase.h"

// A painter of windows whose insides a test can see.
struct TestPainter final : LayoutViewBase {
    explicit TestPainter(Environment& shell)
        : LayoutViewBase(shell, KindCode::window)
    {
    }
    PainterWindowRecord GetWindowRecord() const override
    {
        return { .menu = 6198, .accelerators = 6008, .procedure = KV_WndProc };
    }
    void Start() override { }

    using LayoutViewBase::record;
    using PainterFrameBase::hub;
    using PainterFrameBase::undo;
};
