/*
 * Reads a regular file whole into a string, and refuses one above the caller's limit before
 * reading.
 */
#include "platform/system/FileContent.h"

#include <fstream>

std::optional<std::string> ReadFile(std::filesystem::path const& path, std::uintmax_t largest)
{
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error) || std::filesystem::file_size(path, error) > largest)
        return {};
    std::ifstream file(path, std::ios::binary);
    if (!file)
        return {};
    std::string bytes(std::filesystem::file_size(path, error), '\0');
    file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Cuts off the zeros that remain if the file shrank after its size was taken.
    bytes.resize(static_cast<std::size_t>(file.gcount()));
    return bytes;
}
