#pragma once

#include "platform/runtime/Runtime.h"

#include <span>

// A stored object that has another one by its name, and what becomes of it without that one.
struct Dependent {
    // The worst first.
    enum class Loss : std::uint8_t { opensNoMore, lacksObject, showsNothing, namesNothing };

    std::string name;
    Loss loss;
    std::string otherLibrary; // has an object of that name, too, and gives it that one; empty: none has
};

struct Dependents {
    std::vector<Dependent> objects;
    std::vector<std::string> unread; // libraries that may have more of them
};

// Who on the list would miss the object. Its own name comes first, then those of its Gridsheets.
Dependents vmFindLosses(Runtime&, std::string const& library, std::span<std::string const> names);

std::vector<EntryId> vmGetParts(Runtime&, EntryId); // its ancestor, and what it holds
// What it is built from, at any depth, and another program has changed since: loaded classes stay as they are
// while a painter needs them.
std::vector<EntryId> vmFindOutdatedParts(Runtime&, EntryId);

// Names of the open objects that are built from the entry, or from anything in the library.
std::vector<std::string> vmListOpenWith(Runtime&, EntryId part);
std::vector<std::string> vmListOpenWith(Runtime&, std::string_view library);
