#pragma once

#include "platform/compiler/Compiler.h"
#include "platform/development/PainterOpenRequest.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/drawing/Handles.h"

#include <set>
#include <string>
#include <utility>

// The shell's object, one for all painters.
struct Environment {
    Runtime& runtime;
    ServiceRegistry services; // what a painter did not register itself
    ClassRef applicationObject = {}; // global variables are its variables
    Ref<Connection> connection = {}; // to the developer's database; none until somebody needs it
    Compiler compiler { runtime, &applicationObject, &connection };
    Window mainWindow = {}, mdiClient = {}; // of the shell; none until its main window is there
    PainterOpenRequest lastObject = {}; // what PainterMessage::ObjectSaved tells of
    // Whose previews may store rows, and in which database.
    std::set<std::pair<std::string, std::string>> storingLibraries = {};
    unsigned flags = 1; // 0x20: preview, no procedures in SQL

    bool IsRestricted() const { return flags & 0x0E; } // a mode that shows neither grid nor scripts
};
