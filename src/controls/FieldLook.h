#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/ControlBorders.h"
#include "platform/values/Colours.h"

#include <string_view>
#include <vector>

struct Environment;

// Border and colour of new columns and texts, as the developer has set them.
struct FieldLook {
    Border border = Border::none;
    Colour colour = WindowTextColour;

    static FieldLook OfNew(Environment&, TypeCode);
    static void Store(Environment&, TypeCode, std::string_view border, Colour);
    static std::vector<std::string_view> BorderNames(); // as the settings have them
    static std::string_view NameOf(Border);
};
