#include "platform/libraries/EntryPlaces.h"

#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/Replacing.h"

#include <algorithm>
#include <utility>

EntryPlaces::EntryPlaces(std::vector<std::string> const& list)
    : libraryList(list)
    , places(1)
{
}

EntryId EntryPlaces::Find(std::string_view library, std::string_view file)
{
    BeginSearch();
    if (!library.empty())
        return FindIn(Search(library), file);
    for (auto const& each : libraryList) {
        auto& entries = Search(each);
        if (auto const entry = FindIn(entries, file); entry || hasEndedAtLock)
            return entry;
    }
    return {};
}

EntryId EntryPlaces::FindClass(std::string_view library, std::string_view name, std::string_view except)
{
    BeginSearch();
    auto searched = libraryList;
    if (!library.empty())
        searched.emplace(searched.begin(), library);
    for (auto const& each : searched) {
        auto& entries = Search(each);
        for (auto const& kind : entryKinds) {
            if (kind.type == 0 || kind.holds || kind.extension == except)
                continue;
            if (auto const entry = FindIn(entries, std::string(name).append(kind.extension)))
                return entry;
        }
        if (hasEndedAtLock)
            break;
    }
    return {};
}

bool EntryPlaces::IsLocked(EntryId entry)
{
    auto& library = Open(places[entry.number].library);
    library.stored.Refresh(library.path);
    return library.stored.IsLocked();
}

std::vector<std::string> EntryPlaces::FilesInMemory(std::string_view library)
{
    std::vector<std::string> files;
    for (auto const& [file, entry] : Open(library).entries)
        if (!places[entry.number].isStored)
            files.push_back(file);
    return files;
}

void EntryPlaces::NoteText(EntryId entry, std::size_t mark)
{
    auto& place = places[entry.number];
    place.text = mark;
    place.asOf = Open(place.library).stored.Revision();
}

void EntryPlaces::AcceptText(EntryId entry, std::size_t mark)
{
    places[entry.number].text = mark;
    places[entry.number].asOf = 0;
}

std::optional<std::size_t> EntryPlaces::FindNewerText(EntryId entry)
{
    auto& place = places[entry.number];
    auto& library = Open(place.library);
    library.stored.Refresh(library.path);
    HeldLibrary held;
    return FindNewerText(library, place, held);
}

std::optional<std::size_t> EntryPlaces::FindNewerText(
    LibraryEntries& entries, EntryFile& place, HeldLibrary& held)
{
    if (!place.text || place.asOf == entries.stored.Revision() || !entries.stored.Failure().empty())
        return {};
    if (!held.library)
        held = HoldLibrary(entries.path);
    auto const text = held.library ? vmLibReadEntry(*held.library, place.file) : std::nullopt;
    if (!text && !LibraryFailure().empty())
        return {};
    if (auto const mark = MarkOf(text.value_or("")); mark != place.text)
        return mark;
    place.asOf = entries.stored.Revision();
    return {};
}

std::vector<EntryId> EntryPlaces::FindOutdated()
{
    std::vector<EntryId> outdated;
    for (auto& library : libraries) {
        library.stored.Refresh(library.path);
        HeldLibrary held; // once for all that are read again
        for (auto const& [file, entry] : library.entries)
            if (auto& place = places[entry.number]; place.isLoaded && FindNewerText(library, place, held))
                outdated.push_back(entry);
    }
    for (std::size_t number = 1; number < places.size(); ++number)
        if (places[number].isLoaded && places[number].hasLostPlace)
            outdated.push_back({ static_cast<std::uint16_t>(number) });
    return outdated;
}

EntryId EntryPlaces::Add(std::string_view library, std::string_view file)
{
    if (places.size() >= EntryId().number)
        return {};
    EntryId const entry { static_cast<std::uint16_t>(places.size()) };
    places.push_back({ Open(library).path, std::string(file) });
    Take(entry);
    return entry;
}

void EntryPlaces::NoteStored(EntryId entry)
{
    auto& place = places[entry.number];
    place.isStored = true;
    if (auto const former = std::exchange(place.replaced, {}))
        places[former.number].hasLostPlace = true;
}

void EntryPlaces::Remove(EntryId entry)
{
    auto const& place = places[entry.number];
    auto& entries = Open(place.library).entries;
    auto const found = entries.find(place.file);
    if (found == entries.end() || found->second != entry)
        return;
    if (place.replaced)
        found->second = place.replaced;
    else
        entries.erase(found);
}

EntryPlaces::EntryFile* EntryPlaces::At(EntryId entry)
{
    return entry.number > 0 && entry.number < places.size() ? &places[entry.number] : nullptr;
}

EntryId EntryPlaces::Current(EntryId entry)
{
    auto const* place = At(entry);
    if (!place)
        return entry;
    auto const& entries = Open(place->library).entries;
    auto const found = entries.find(place->file);
    return found == entries.end() ? entry : found->second;
}

void EntryPlaces::BeginSearch()
{
    failure.clear();
    hasEndedAtLock = false;
}

EntryPlaces::LibraryEntries& EntryPlaces::Search(std::string_view path)
{
    auto& library = Open(path);
    library.stored.Refresh(library.path);
    if (failure.empty())
        failure = library.stored.Failure();
    hasEndedAtLock = library.stored.AreUnknown();
    return library;
}

EntryId EntryPlaces::FindIn(LibraryEntries& library, std::string_view file)
{
    auto const found = library.entries.find(file);
    bool const isKnown = found != library.entries.end();
    if (isKnown && (places[found->second.number].isLoaded || !places[found->second.number].isStored))
        return found->second;
    if (!library.stored.Contains(file))
        return {};
    if (isKnown)
        return found->second;
    auto const entry = Add(library.path, file);
    if (entry)
        places[entry.number].isStored = true;
    return entry;
}

EntryPlaces::LibraryEntries& EntryPlaces::Open(std::string_view path)
{
    auto const [found, isNew] = paths.emplace(path, libraries.size());
    if (isNew) {
        auto const same = std::ranges::find_if(
            libraries, [&](auto const& library) { return IsSameLibrary(library.path, path); });
        found->second = static_cast<std::size_t>(same - libraries.begin());
        if (same == libraries.end())
            libraries.push_back({ std::string(path), {} });
    }
    return libraries[found->second];
}

void EntryPlaces::Take(EntryId entry)
{
    auto& place = places[entry.number];
    auto const [found, isFree] = Open(place.library).entries.emplace(place.file, entry);
    if (!isFree)
        place.replaced = std::exchange(found->second, entry);
}
