#pragma once

#include "platform/windows/Windows.h"

WindowClass MdiClientClass();
void LeaveMdiClient(Window child); // it is hidden or destroyed: another child becomes the active one
