#pragma once

#include "platform/libraries/HeldLibrary.h"
#include "platform/libraries/LibraryNames.h"
#include "platform/values/ClassIds.h"

#include <vector>

// Which number stands for which entry of which library. A number stays with its entry for good.
class EntryPlaces {
public:
    struct EntryFile {
        std::string library, file; // "w_main.srw"
        bool isStored = false;
        bool isLoaded = false; // its classes are in memory, and stay there when the library loses it
        bool hasLostPlace = false; // to another object, which was stored
        EntryId replaced; // had the place before
        std::size_t text = 0; // the mark of what this program has read or written there; 0: nothing yet
        std::uint32_t asOf = 0; // the library's revision that had it
    };

    explicit EntryPlaces(std::vector<std::string> const& libraryList);

    // Entries in memory or stored. Without a library the list is searched. When there is none, Failure tells
    // which library could not be read; else it is empty. One that is locked, and was not read before, may
    // have the entry: the search ends there.
    EntryId Find(std::string_view library, std::string_view file);
    // Of any kind but `except`, an extension: the library first, then the list.
    EntryId FindClass(std::string_view library, std::string_view name, std::string_view except = {});
    std::string const& Failure() const { return failure; }
    bool HasEndedAtLock() const { return hasEndedAtLock; }
    bool IsLocked(EntryId); // another program keeps its library for itself now
    std::vector<std::string> FilesInMemory(std::string_view library);

    // What this program has read or written, and the mark of what other programs have put there since.
    void NoteText(EntryId, std::size_t mark);
    std::optional<std::size_t> FindNewerText(EntryId);
    void AcceptText(EntryId, std::size_t mark); // a newer one; by now there may be yet another
    std::vector<EntryId> FindOutdated(); // loaded, and no longer what the library has

    EntryId Add(
        std::string_view library, std::string_view file); // takes the place; none when there are too many
    void NoteStored(EntryId);
    void Remove(EntryId); // the entry that had the place before has it again

    EntryFile* At(EntryId);
    EntryId Current(EntryId); // the one that has its place now
    std::size_t Size() const { return places.size(); }

private:
    struct LibraryEntries {
        std::string path;
        NameMap<EntryId> entries; // that have a number
        LibraryNames stored;
    };

    void BeginSearch();
    LibraryEntries& Search(std::string_view path);
    std::optional<std::size_t> FindNewerText(LibraryEntries&, EntryFile&, HeldLibrary&);
    EntryId FindIn(LibraryEntries&, std::string_view file);
    LibraryEntries& Open(std::string_view path);
    void Take(EntryId);

    std::vector<std::string> const& libraryList;
    std::vector<EntryFile> places; // by entry number; the first one is the system's
    std::vector<LibraryEntries> libraries;
    std::unordered_map<std::string, std::size_t> paths; // every spelling that was asked for
    std::string failure;
    bool hasEndedAtLock = false;
};
