#pragma once

#include <string>
#include <string_view>
#include <vector>

struct Environment;

std::vector<std::string>& vmLibraryList(Environment&); // paths; new objects go to the first one

// The settings keep the developer's libraries from start to start, also those that cannot be reached now.
void OpenLibraryList(Environment&);
void AddLibrary(Environment&, std::string_view path); // unless it is among them
void RemoveLibrary(Environment&, std::string_view path); // its file stays as it is

std::string devStyleLibrary(Environment const&); // holds the standard styles of forms; empty: there is none
