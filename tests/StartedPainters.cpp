/*
 * Calls PaintersMain to attach on construction and to detach on destruction.
 */
#include "tests/StartedPainters.h"

#include "KVUDO90.h"

StartedPainters::StartedPainters() { PaintersMain(PROCESS_ATTACH); }
StartedPainters::~StartedPainters() { PaintersMain(PROCESS_DETACH); }
