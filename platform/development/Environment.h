#pragma once

#include "platform/development/ServiceRegistry.h"
#include "platform/runtime/Types.h"
#include "platform/windows/Types.h"

class Runtime;

// The shell's object, one for all painters.
struct Environment {
    Runtime& runtime;
    ServiceRegistry services; // what a painter did not register itself
    ClassRef applicationObject = {}; // global variables are its variables
    Window mainWindow = {}, mdiClient = {}; // of the shell; none until its main window is there
};
