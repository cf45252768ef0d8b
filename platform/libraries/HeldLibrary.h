#pragma once

#include "platform/libraries/Libraries.h"

// Opened for many readings in a row: they need one lock, which takes as long as a reading where the disk is
// another machine's. Nobody else can write meanwhile.
struct HeldLibrary {
    Ref<Library> library; // null: see LibraryFailure
    Ref<void> lock; // goes first
};

HeldLibrary HoldLibrary(std::string_view path);
