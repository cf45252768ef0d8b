#pragma once

#include "platform/windows/Types.h"

void ForgetContexts(Window); // the window has gone: its contexts draw nothing any more
