#include "platform/libraries/LibraryPaths.h"

#include "platform/CodePage.h"

#include <algorithm>
#include <filesystem>

namespace {
std::filesystem::path FindIn(std::filesystem::path const& folder, std::filesystem::path const& name)
{
    std::error_code error;
    if (std::filesystem::exists(folder / name, error))
        return folder / name;
    auto const wanted = FromUtf8(name.string());
    for (auto const& entry : std::filesystem::directory_iterator(folder.empty() ? "." : folder, error))
        if (sameName(FromUtf8(entry.path().filename().string()), wanted))
            return folder / entry.path().filename();
    return folder / name;
}
}

std::string FindFile(std::string_view path)
{
    auto written = ToUtf8(path);
    std::ranges::replace(written, '\\', '/');
    std::error_code error;
    if (std::filesystem::exists(written, error))
        return written;
    std::filesystem::path found;
    for (auto const& name : std::filesystem::path(written))
        found = FindIn(found, name);
    return found.string();
}

bool vmFileExists(std::string_view path)
{
    std::error_code error;
    return std::filesystem::exists(FindFile(path), error);
}

bool IsSameLibrary(std::string_view path, std::string_view other)
{
    std::error_code error;
    auto const file = FindFile(path);
    auto const otherFile = FindFile(other);
    return std::filesystem::equivalent(file, otherFile, error) || file == otherFile;
}
