#pragma once

#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/Libraries.h"

#include <map>

// Other programs write to the same libraries. So whoever replaces or deletes something notes what lies in its
// place, nothing included, before the developer is asked about it. Within the transaction the place is looked
// at again, and when something else lies there by then, the developer is asked anew.

// Tells texts apart. An empty text is as good as none.
std::size_t MarkOf(std::string_view text);

// The entries of an object with the marks of their texts. Empty: nothing lies in its place.
using ObjectContent = std::map<std::string, std::size_t>;
ObjectContent ContentOfObject(Library const&, EntryKindRow const&, std::string const& name);

using Question = std::function<bool()>; // false: what lies there stays

// `look` notes what lies in the place and gives the question about it, or null when the developer knows of it
// all. Then `write` does its work in that same transaction and commits it.
[[nodiscard]] bool ReplaceKnown(
    Library&, std::function<Question()> const& look, std::function<bool(LibraryTransaction&)> const& write);
