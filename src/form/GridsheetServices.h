#pragma once

#include "platform/runtime/Units.h"
#include "platform/windows/Types.h"

#include <string_view>

// What forms and hosts do with the texts of a running Gridsheet.

void FormModify(Window gridsheet, std::string_view text); // a refusal is shown, and nothing has changed
int AttributeToPixels(std::string_view described, UnitCode); // of a length; 0 when it is none
