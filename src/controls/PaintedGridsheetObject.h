#pragma once

#include "controls/VisualControl.h"

// The Gridsheet that a painter draws. Its SELECT and update table have dialogs of their own, which keep the
// fields in line with them.
class PaintedGridsheetObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    void GetProperties(PropertyList&, Shown) override;
};
