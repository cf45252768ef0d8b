#pragma once

#include "KVUDO90.h"

// The painters library, started as long as this lives. Needs a screen, and whatever uses the library goes
// first.
struct StartedLibrary {
    StartedLibrary() { LibraryEntry(PROCESS_ATTACH); }
    ~StartedLibrary() { LibraryEntry(PROCESS_DETACH); }
    StartedLibrary(StartedLibrary const&) = delete;
    StartedLibrary& operator=(StartedLibrary const&) = delete;
};
