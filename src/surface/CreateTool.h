#pragma once

#include "platform/development/CommandIds.h"

#include <string>

// The armed create command: the next press on the surface places its control.
struct CreateTool {
    static constexpr int none = CommandId::ToolSelect;

    int command = none; // its text says what the pointer does
    std::string userObjectClass; // what the user object command places

    bool IsArmed() const { return command != none; }
};
