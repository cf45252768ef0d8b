#pragma once

#include "platform/runtime/TypeCodes.h"

#include <span>

// A command that arms the create tool, and what the tool places.
struct CreateCommand {
    int id;
    TypeCode type; // of the control; 0: something that only forms have
    bool onlyInForms = false;
};
extern std::span<CreateCommand const> const createCommands;

CreateCommand const* FindCreateCommand(int id);
