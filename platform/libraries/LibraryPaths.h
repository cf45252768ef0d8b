#pragma once

#include <string>
#include <string_view>

// Paths in texts are written in the code page, with either separator and in any case. This is what the file
// system calls the file: the exact name if there is one, else a name that differs in case only, else the path
// as written.
std::string FindFile(std::string_view path);
bool vmFileExists(std::string_view path);
bool IsSameLibrary(std::string_view path, std::string_view other); // both lead to one file
