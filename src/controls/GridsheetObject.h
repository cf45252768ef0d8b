#pragma once

#include "controls/VisualControl.h"

// The control that shows a Gridsheet. Its property list offers those of the libraries.
class GridsheetObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    void GetProperties(PropertyList&, Shown) override;
    void ShowAnew(); // its Gridsheet was saved
};
