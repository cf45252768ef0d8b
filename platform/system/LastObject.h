#pragma once

#include "platform/development/PainterOpenRequest.h"

#include <optional>

struct Environment;

// The settings keep what was in front when the program ended, so that the developer goes on there. No name:
// nothing was open, or it is gone. None: the program has never ended yet.
void RememberObject(Environment&, PainterOpenRequest const&);
std::optional<PainterOpenRequest> LastObject(Environment&);
