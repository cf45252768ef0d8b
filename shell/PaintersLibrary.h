#pragma once

#include <string>

#include "src/KVUDO90.h"

// The library with the painters, loaded and started as long as this lives.
class PaintersLibrary {
public:
    PaintersLibrary();
    ~PaintersLibrary();
    PaintersLibrary(PaintersLibrary const&) = delete;
    PaintersLibrary& operator=(PaintersLibrary const&) = delete;

    explicit operator bool() const { return entry; }
    std::string const& GetError() const { return error; } // why it could not be loaded

private:
    void* module;
    decltype(&LibraryEntry) entry = nullptr;
    std::string error;
};
