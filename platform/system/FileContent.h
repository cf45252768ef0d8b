#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

// None: it is no file, is larger, or cannot be read.
std::optional<std::string> ReadFile(std::filesystem::path const&, std::uintmax_t largest);
