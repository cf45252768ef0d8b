#pragma once

#include "controls/VisualControl.h"

// Its property list offers masks that fit the kind of data, and shows the range as two entries.
class EditMaskObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

private:
    void OnPropertyChanged(IVariableSymbol const&) override;
    void OfferMasks();
    void ShowRange();

    Ref<PropertyEntry> maskEntry, minEntry, maxEntry; // while the property list shows them
};
