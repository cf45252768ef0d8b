#pragma once

#include "controls/VisualControl.h"

// Has the thickness of all scroll bars until the developer gives it another.
class ScrollBarObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

private:
    void OnPropertyChanged(IVariableSymbol const&) override;
};
