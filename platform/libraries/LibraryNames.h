#pragma once

#include "platform/libraries/FileStamp.h"
#include "platform/values/Names.h"

#include <chrono>
#include <unordered_set>

// The names of a library's entries, kept in memory until its file changes.
class LibraryNames {
public:
    void Refresh(std::string const& library);

    bool Contains(std::string_view file) const { return names.contains(file); } // "w_main.srw"
    std::uint32_t Revision() const { return revision; } // changes with the file
    std::string const& Failure() const { return failure; } // why they could not be read
    // By another program, or its folder does not answer: they are those from before.
    bool IsLocked() const { return isLocked; }
    bool AreUnknown() const { return isLocked && !wereRead; }

private:
    std::unordered_set<std::string, NameHash, NameEqual> names;
    std::optional<FileStamp> stamp; // of the file that they come from, if it tells of each change
    std::uint32_t revision = 0;
    std::string failure;
    bool isLocked = false, wereRead = false;
    std::chrono::steady_clock::time_point nextSearch; // for a file that is missing
};
