#pragma once

#include "platform/catalogue/TypeCodes.h"

#include <span>

// A command that arms the create tool, and what the tool places.
struct CreateCommand {
    int id;
    TypeCode type; // of the control on a window; 0: it only lies in Gridsheets
    TypeCode inGridsheet = 0; // what lies there instead; 0: there is no such thing
    bool onlyInForms = false;
};
extern std::span<CreateCommand const> const createCommands;

CreateCommand const* FindCreateCommand(int id);
