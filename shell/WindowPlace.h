#pragma once

#include "platform/windows/desktop/DesktopFront.h"

struct Environment;

// The settings keep from start to start where the developer has the window.
DesktopPlace LastWindowPlace(Environment&);
void RememberWindowPlace(Environment&, DesktopPlace const&);
