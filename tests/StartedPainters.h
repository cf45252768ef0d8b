#pragma once

#include "KVUDO90.h"

// The painters library, started as long as this lives. Needs a screen, and whatever uses the library goes
// first.
struct StartedPainters {
    StartedPainters() { PaintersMain(PROCESS_ATTACH); }
    ~StartedPainters() { PaintersMain(PROCESS_DETACH); }
    StartedPainters(StartedPainters const&) = delete;
    StartedPainters& operator=(StartedPainters const&) = delete;
};
