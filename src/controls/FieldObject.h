#pragma once

#include "controls/VisualControl.h"

struct Environment;

// What lies in the bands of a Gridsheet beside shapes: texts, columns, computed fields and pictures.
class FieldObject : public VisualControl {
public:
    using VisualControl::VisualControl;

    void InitDefaults() override;
    void GetProperties(PropertyList&, Shown) override;

protected:
    void OnPropertyChanged(IVariableSymbol const&) override;
};

// Border and colour of new columns and texts, as the developer has set them.
struct FieldLook {
    Border border = Border::none;
    Colour colour = WindowTextColour;

    static FieldLook OfNew(Environment&, TypeCode);
    static void Store(Environment&, TypeCode, std::string_view border, Colour);
    static std::vector<std::string_view> BorderNames(); // as the settings have them
    static std::string_view NameOf(Border);
};
