#pragma once

#include "controls/VisualControl.h"

// A field and the list of what can be chosen. Its text can only be given beforehand when it can be typed, and
// a list that always stands open belongs to a field for typing.
class DropDownListObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    void GetProperties(PropertyList&, Shown) override;

private:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void OnPropertyChanged(IVariableSymbol const&) override;

    Ref<PropertyEntry> textEntry; // while the property list shows it
};
