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

    explicit operator bool() const { return entry && create; }
    std::string const& GetError() const { return error; } // why it could not be loaded

    void OpenPainter(PainterOpenRequest const&, Environment&) const;

private:
    template<class Function>
    void Find(Function*& function, char const* name);

    void* module;
    decltype(&PaintersMain) entry = nullptr;
    decltype(&KVWS_Create) create = nullptr;
    std::string error;
};
