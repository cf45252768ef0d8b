#pragma once

#include <string>
#include <string_view>
#include <vector>

struct Environment;

std::vector<std::string>& vmLibraryList(Environment&); // paths; new objects go to the first one

// The settings keep the developer's libraries from start to start. Those that are gone are left out.
void OpenLibraryList(Environment&);
void AddLibrary(Environment&, std::string_view path); // unless it is among them

std::string devStyleLibrary(Environment const&); // holds the standard styles of forms; empty: there is none
