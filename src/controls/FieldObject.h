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

private:
    std::string WhyNoRule(std::string_view rule) const; // a sentence, or nothing
    void CheckRules() const;
};
