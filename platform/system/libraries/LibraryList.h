#pragma once

#include <string>
#include <string_view>
#include <vector>

struct Environment;

std::vector<std::string>& vmLibraryList(Environment&); // paths

// The settings keep the developer's libraries from start to start, also those that cannot be reached now.
void OpenLibraryList(Environment&);
bool HasLibraryList(Environment&); // false: at the first start
void AddLibrary(Environment&, std::string_view path); // unless it is among them
void RemoveLibrary(Environment&, std::string_view path); // its file stays as it is

// Where a new object is to be saved, unless the developer chooses another: with what was saved last. Empty:
// there is no library.
std::string LibraryForNew(Environment&);
void RememberSaving(Environment&, std::string_view library);

std::string devStyleLibrary(Environment const&); // holds the standard styles of forms; empty: there is none
