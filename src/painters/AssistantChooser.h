#pragma once

#include "platform/development/CodeAssistants.h"
#include "platform/drawing/Handles.h"

#include <span>

// Shows the assistants as pictures with their names. Null: the developer has left the dialog.
AssistantEntry const* ChooseAssistant(Window owner, int dialog, std::span<AssistantEntry const>);

namespace AssistantDialog {
constexpr int add = 7532, remove = 7534;
constexpr int ListOf(int dialog) { return dialog + 1; }
}
