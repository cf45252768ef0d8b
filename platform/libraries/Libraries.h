#pragma once

#include "platform/Ref.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/values/DateTime.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// An open library file (".kvl"). All openings of one file share its transaction.
class Library;
enum class LibraryAccess { Read, Write };

struct EntryInfo {
    std::string comment;
    DateTime time;
    std::size_t size = 0;
};

[[nodiscard]] Ref<Library> vmOpenLibrary(std::string_view path, LibraryAccess);
[[nodiscard]] bool vmCreateLibrary(std::string_view path);
// Why the last call of this header failed, as a sentence for the user. Empty after a look at a library in
// which there simply was no such entry.
std::string const& LibraryFailure();

// Entries are named with their extension. Source and stored form, "w_a.srw" and "w_a.win", are one entry.
std::string_view WithoutExtension(std::string_view entry);
std::string_view ExtensionOf(std::string_view entry);
bool vmFindLibraryEntry(Library const&, std::string_view entry);
[[nodiscard]] std::optional<EntryInfo> vmLibGetEntryInfo(Library const&, std::string_view entry);
[[nodiscard]] std::optional<std::string> vmLibReadEntry(Library const&, std::string_view entry);
// Replaces the whole entry. Without a comment it keeps the one it had.
[[nodiscard]] bool vmLibWriteEntry(Library&, std::string_view entry, std::span<std::byte const>,
    std::optional<std::string_view> comment = {});
[[nodiscard]] bool vmLibWriteEntry(
    Library&, std::string_view entry, std::string_view text, std::optional<std::string_view> comment = {});
[[nodiscard]] bool vmLibDeleteEntry(Library&, std::string_view entry);
// Names in order: ".*" all, ".srw$" those of one kind.
std::vector<std::string> vmLibEnumEntries(Library const&, std::string_view pattern);

// All writes to the library, through whichever opening, up to Commit are one step; without Commit none
// happened.
class LibraryTransaction {
public:
    explicit LibraryTransaction(Library&);
    ~LibraryTransaction();
    LibraryTransaction(LibraryTransaction const&) = delete;
    LibraryTransaction& operator=(LibraryTransaction const&) = delete;

    [[nodiscard]] bool Commit();

private:
    Ref<class LibraryFile> file; // none after Commit
};

// Runs `action` when all that was written so far has reached the disk; never, when it is given up.
void WhenStored(Library&, std::function<void()> action);

// Puts the text files of a folder into a library, which is made if there is none. Each is one entry, headed
// "$KVExportHeader$" and the entry's name with its extension.
[[nodiscard]] bool ImportLibrary(std::string_view folder, std::string_view path);
