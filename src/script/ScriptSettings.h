#pragma once

#include "platform/compiler/Compiler.h"

struct Environment;

// What the developer has chosen for all script views.
struct ScriptSettings {
    bool showsWarnings = true, showsDatabase = true, showsInformation = true, showsObsolete = true;

    void Read(Environment&); // tells the compiler, too
    bool Shows(MessageKind) const;
};
