#pragma once

#include <filesystem>
#include <string_view>

// What was installed with the program lies beside it, wherever that is.
std::filesystem::path BesideProgram(std::string_view name);
