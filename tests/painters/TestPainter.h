#pragma once

#include "painters/LayoutViewBase.h"

// A painter whose insides a test can see.
struct TestPainter final : LayoutViewBase {
    explicit TestPainter(Environment& shell, KindCode kind = KindCode::window)
        : LayoutViewBase(shell, kind)
    {
    }
    PainterWindowRecord GetWindowRecord() const override
    {
        return { .menu = 6198, .accelerators = 6008, .procedure = KV_WndProc };
    }
    void Start() override { }

    using LayoutViewBase::record;
    using PainterFrameBase::hub;
    using PainterFrameBase::services;
    using PainterFrameBase::undo;
};
