#pragma once

#include "controls/VisualControl.h"

struct Environment;

// What lies in the bands of a Gridsheet beside shapes: texts, columns, computed fields and pictures.
class FieldObject : public VisualControl {
public:
    using VisualControl::VisualControl;

    void InitDefaults() override;

protected:
    void OnPropertyChanged(IVariableSymbol const&) override;
};

// Border and colour of new columns and texts, as the developer has set them.
struct FieldLook {
    Border border = Border::none;
    Colour colour = WindowTextColour;

    static FieldLook OfNew(Environment&, TypeCode);
};
