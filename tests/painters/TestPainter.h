/*
 * Makes members of both painter bases public for tests, and paints windows unless another kind is
 * given.
 */
#pragma once

#include "painters/LayoutPainterBase.h"
#include "painters/PaintedKinds.h"

// A painter whose insides a test can see.
struct TestPainter final : LayoutPainterBase {
    explicit TestPainter(Environment& shell, PaintedKind const& kind = windowKind)
        : LayoutPainterBase(shell, kind)
    {
    }
    // Reports success without any work of its own.
    bool Start() override { return true; }

    using LayoutPainterBase::record;
    using PainterFrameBase::hub;
    using PainterFrameBase::services;
    using PainterFrameBase::undo;
};
