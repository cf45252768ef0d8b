#pragma once

#include "controls/VisualControl.h"

// What lies in the bands of a Gridsheet beside shapes: texts, columns, computed fields and pictures.
class FieldObject : public VisualControl {
public:
    using VisualControl::VisualControl;

    void InitDefaults() override;
    void GetProperties(PropertyList&, Shown) override;

protected:
    void OnPropertyChanged(IVariableSymbol const&) override;
};
