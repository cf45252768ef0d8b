/*
 * Leads paths from texts to the names that the file system has, one part at a time from the first
 * folder on. On each level an exact name wins, and only without one are the folder's entries
 * compared. Comparisons of libraries ask first whether the paths answer, because the search itself
 * has to look into folders.
 */
#include "platform/libraries/LibraryPaths.h"

#include "platform/CodePage.h"
#include "platform/libraries/AnsweringFiles.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <span>

namespace fs = std::filesystem;

namespace {
// Where the names lead to below the folder. Folders can look the same without letters that the code page
// lacks, and mostly only one of them has the file.
std::vector<fs::path> FindBelow(fs::path const& folder, std::span<fs::path const> names)
{
    if (names.empty())
        return { folder };
    std::error_code error;
    if (fs::exists(folder / names.front(), error))
        return FindBelow(folder / names.front(), names.subspan(1));
    auto const wanted = FromUtf8(names.front().string());
    std::vector<fs::path> found;
    // An empty folder is the start of a relative path. What cannot be listed gives no rounds, and
    // so no results.
    for (auto const& entry : fs::directory_iterator(folder.empty() ? "." : folder, error))
        if (auto const name = entry.path().filename(); SameName(FromUtf8(name.string()), wanted))
            std::ranges::move(FindBelow(folder / name, names.subspan(1)), std::back_inserter(found));
    return found;
}

std::vector<fs::path> FindAll(fs::path const& written)
{
    // The first part of an absolute path is "/", which replaces the empty folder.
    return FindBelow({}, std::vector<fs::path>(written.begin(), written.end()));
}

// Of what is missing, the folder is found.
fs::path Find(fs::path const& written)
{
    std::error_code error;
    if (fs::exists(written, error))
        return written;
    if (auto const found = FindAll(written); found.size() == 1) // of several, nobody knows which one is meant
        return found.front();
    // If only "/data/libs" exists, "/data/LIBS/new.txt" becomes "/data/libs/new.txt". A lone name
    // or the root ends the recursion.
    return written.has_parent_path() && written.has_relative_path()
        ? Find(written.parent_path()) / written.filename()
        : written;
}
}

std::string WrittenPath(std::string_view path)
{
    auto written = ToUtf8(path);
    std::ranges::replace(written, '\\', '/');
    return written;
}

std::string TypedPath(std::string_view path)
{
    auto const written = WrittenPath(path);
    char const* const home = std::getenv("HOME");
    return home && (written == "~" || written.starts_with("~/")) ? home + written.substr(1) : written;
}

std::string FileNameOf(std::string_view path)
{
    return FromUtf8(fs::path(WrittenPath(path)).filename().string());
}

std::string FindFile(std::string_view path) { return Find(WrittenPath(path)).string(); }

bool FitsSeveralFiles(std::string_view path) { return FindAll(WrittenPath(path)).size() > 1; }

bool vmFileExists(std::string_view path)
{
    std::error_code error;
    return fs::exists(FindFile(path), error);
}

std::string_view FolderOf(std::string_view path)
{
    // Goes back by whole characters, since in some code pages the second byte of a character
    // equals a backslash. "a\b.txt" gives "a\", and a path without separator gives an empty one.
    while (!path.empty() && !path.ends_with('/')) {
        auto const last = path.substr(CharacterBefore(path, path.size()));
        if (last == "\\")
            break;
        path.remove_suffix(last.size());
    }
    return path;
}

bool IsSameLibrary(std::string_view path, std::string_view other)
{
    if (path == other)
        return true;
    if (!DoesAnswer(path) || !DoesAnswer(other))
        return false;
    std::error_code error;
    auto const file = FindFile(path);
    auto const otherFile = FindFile(other);
    // Two links to one file are equivalent though their names differ. The names decide where the
    // file is missing, for then equivalent gives false.
    return fs::equivalent(file, otherFile, error) || file == otherFile;
}

std::vector<std::string>::const_iterator FindLibrary(
    std::vector<std::string> const& libraries, std::string_view path)
{
    auto const alike = std::ranges::find(libraries, path);
    return alike != libraries.end()
        ? alike
        : std::ranges::find_if(libraries, [&](auto const& each) { return IsSameLibrary(each, path); });
}
