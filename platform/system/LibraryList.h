#pragma once

#include <string_view>

struct Environment;

// The settings keep the developer's libraries from start to start. Those that are gone are left out.
void OpenLibraryList(Environment&);
void AddLibrary(Environment&, std::string_view path); // unless it is among them
