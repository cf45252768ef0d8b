#pragma once

#include "platform/Ref.h"

#include <string>

class OleObject;

// The armed create command: the next press on the surface places its control.
struct CreateTool {
    static int const none; // the pointer selects

    int command = none; // its text says what the pointer does
    std::string userObjectClass; // what the user object command places
    Ref<OleObject const> document; // what the OLE command puts into its control

    bool IsArmed() const { return command != none; }
};
