/*
 * Owns the loaded library of painters and the functions taken from it. The constructor loads and
 * starts it, the destructor ends and unloads it, and in between the object must outlive every
 * window and call that runs its code.
 */
#pragma once

#include "src/KVUDO90.h"

#include <string>
#include <vector>

// The library with the painters, loaded and started as long as this lives.
class PaintersLibrary {
public:
    PaintersLibrary();
    ~PaintersLibrary();
    // A copy would end and unload the same library a second time.
    PaintersLibrary(PaintersLibrary const&) = delete;
    PaintersLibrary& operator=(PaintersLibrary const&) = delete;

    // All four are needed, since the methods call them without a test.
    explicit operator bool() const { return entry && create && print && printLibrary; }
    std::string const& GetError() const { return error; } // why it could not be loaded

    void OpenPainter(PainterOpenRequest const&, Environment&) const;
    void Print(std::string const& library, std::vector<std::string> const& entries, Environment&) const;
    void PrintDirectory(std::string const& library, Environment&) const;

private:
    template<class Function>
    void Find(Function*& function, char const* name);

    // Null when loading failed.
    void* module;
    decltype(&PaintersMain) entry = nullptr;
    decltype(&KVWS_Create) create = nullptr;
    decltype(&PW_Print) print = nullptr;
    decltype(&PW_PrintLibrary) printLibrary = nullptr;
    std::string error;
};
