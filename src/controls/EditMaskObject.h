#pragma once

#include "controls/MaskEntries.h"
#include "controls/VisualControl.h"
#include "resources/TextIds.h"

// Its property list offers masks that fit the kind of data, and shows the range as two entries.
class EditMaskObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

private:
    void OnPropertyChanged(IVariableSymbol const&) override;

    MaskEntries mask { *this, host, TextId::MinEntry, TextId::MaxEntry };
};
