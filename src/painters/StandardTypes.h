#pragma once

#include "platform/values/ClassIds.h"

#include <optional>

class PainterRecord;

// Asks from which system class a new user object is to descend. None: the developer has left the dialog.
std::optional<TypeCode> AskForStandardType(PainterRecord&, bool isVisual);

namespace StandardTypesDialog {
constexpr int dialog = 6154, help = 7403, types = 7408;
}
