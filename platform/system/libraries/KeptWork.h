#pragma once

#include "platform/system/Application.h"
#include "platform/system/libraries/LibraryDialogs.h"

#include <chrono>
#include <vector>

// Where unsaved objects go when the desktop has ended and nobody can be asked any more. Each stays in its
// place unless something is in the way there. Else it gets a free name beside it; and when its library takes
// nothing, it goes into one beside the settings, or into any other. The next start tells of each.
class KeptWork {
public:
    explicit KeptWork(Environment&);
    ~KeptWork();
    KeptWork(KeptWork const&) = delete;
    KeptWork& operator=(KeptWork const&) = delete;

    struct Object {
        std::string name, library; // no library: it was never saved
        bool mayReplace = false; // the stored one
    };
    void Keep(Object const&, SaveAs const&);

private:
    bool TryPlace(std::string const& name, std::string const& library, SaveAs const&);
    bool TryLibrary(Object const&, std::string const& library, SaveAs const&);
    bool CanWrite(std::string const& library);
    std::string LibraryBesideSettings(); // empty: there can be none

    Environment& environment;
    std::string const libraryForNew; // and stays so
    LastApplication const application; // for the next start, also when a copy of it was saved
    std::vector<std::string> refusing; // libraries that take nothing
    std::optional<std::chrono::steady_clock::time_point> patienceEnd; // one wait for all that are locked
};

// In the preview of this window: nobody can say any more whether to store them.
void RememberLostRows(Environment&, std::string const& name);

// What was kept and what was lost since the last start, once.
void TellOfKeptWork(Environment&);
