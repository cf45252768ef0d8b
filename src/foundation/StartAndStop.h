#pragma once

// Whoever works with the library keeps one of these: until it goes, the library cannot be stopped.
class LibraryUse {
public:
    LibraryUse();
    ~LibraryUse();
    LibraryUse(LibraryUse const&) = delete;
    LibraryUse& operator=(LibraryUse const&) = delete;
};

bool IsLibraryStarted();

constexpr char surfaceClass[] = "kvwssurface90"; // of the windows on which objects are painted
