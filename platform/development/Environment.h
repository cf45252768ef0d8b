#pragma once

#include "platform/development/PainterOpenRequest.h"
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
    PainterOpenRequest lastObject = {}; // what PainterMessage::ObjectSaved tells of
    unsigned flags = 1; // any of 0x0E: restricted modes; 0x20: preview, no procedures in SQL
};
