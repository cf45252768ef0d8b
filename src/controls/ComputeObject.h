#pragma once

#include "controls/FieldObject.h"
#include "controls/FormatEntries.h"

// A field of a Gridsheet that shows the value of an expression. Formats follow what kind of value that is.
class ComputeObject final : public FieldObject {
public:
    using FieldObject::FieldObject;

    void GetProperties(PropertyList&, Shown) override;
    void OnCommand(PropertyEntry&) override;

private:
    void OnPropertyChanged(IVariableSymbol const&) override;
    void OfferFormats();

    FormatEntries format { *this };
};
