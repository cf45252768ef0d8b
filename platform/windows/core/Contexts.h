#pragma once

#include "platform/drawing/Types.h"

void ForgetContexts(Window); // the window has gone: its contexts draw nothing any more
