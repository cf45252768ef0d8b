#pragma once

#include "platform/drawing/Handles.h"

void ForgetContexts(Window); // the window has gone: its contexts draw nothing any more
