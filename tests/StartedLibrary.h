#pragma once

#include "tests/StartedPainters.h"

using StartedLibrary = StartedPainters; // its former name, until all tests have the new one
