#pragma once

#include "painted/PaintedKind.h"

// Asks about changes that are not saved, and saves them if the developer wants it. True: go on.
bool AskToSave(PainterRecord&, Changes);
