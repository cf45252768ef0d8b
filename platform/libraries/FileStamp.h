#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Tells whether a file has been changed or replaced since.
struct FileStamp {
    std::uint64_t device = 0, number = 0;
    std::int64_t written = 0, changed = 0, size = 0; // times in nanoseconds

    static std::optional<FileStamp> Of(std::string const& path); // none: there is no such file
    // A change soon after another one can leave the stamp as it is.
    bool IsReliable() const;

    friend bool operator==(FileStamp const&, FileStamp const&) = default;
};
