/*
 * Turns calls on a library into SQL statements on the LibraryFile that all openings of one file
 * share. An entry is found by one key, its name in source form and lower case, so both forms of a
 * name reach the same row. Reads run a LibraryQuery directly; writes go through Write, which wraps
 * one statement in a LibraryTransaction and so joins a step that is already open. A failure leaves
 * its reason with FailLibrary.
 */
#include "platform/libraries/Libraries.h"

#include "platform/CodePage.h"
#include "platform/PlannedFailure.h"
#include "platform/libraries/AnsweringFiles.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/HeldLibrary.h"
#include "platform/libraries/LibraryFile.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"

#include <algorithm>

class Library {
public:
    Library(Ref<LibraryFile> libraryFile, LibraryAccess libraryAccess)
        : file(std::move(libraryFile))
        , access(libraryAccess)
    {
    }

    Ref<LibraryFile> const file;
    LibraryAccess const access;
};

namespace {
constexpr auto timeFormat = "yyyy-mm-dd hh:mm:ss";

std::string_view SourceOf(std::string_view extension)
{
    // Kinds without a stored form are passed over, or an entry without an extension could match
    // one of them.
    auto const kind = std::ranges::find_if(entryKinds,
        [&](auto const& each) { return !each.stored.empty() && SameName(each.stored, extension); });
    return kind == entryKinds.end() ? extension : kind->extension;
}

std::string SourceName(std::string_view entry)
{
    return std::string(WithoutExtension(entry)).append(SourceOf(ExtensionOf(entry)));
}

// "W_A.win" and "w_a.srw" both give "w_a.srw". The name column keeps the spelling of the last
// write.
std::string KeyOf(std::string_view entry) { return LowerName(SourceName(entry)); }

bool IsRefusedByPlan() { return FailsByPlan() && !FailLibrary(plannedReason); }

bool IsUsablePath(std::string_view path)
{
    // Library lists are joined with it.
    return path.find(';') == std::string_view::npos
        || FailLibrary("The path of a library cannot hold a \";\".");
}

bool Write(Library& library, char const* sql, LibraryQuery::Values values)
{
    if (IsRefusedByPlan())
        return false;
    if (library.access == LibraryAccess::Read)
        return FailLibrary("The library was opened for reading only.");
    // When the statement fails, Commit is skipped and the destructor takes the step back.
    LibraryTransaction transaction(library);
    return LibraryQuery(*library.file, sql, values).Run() && transaction.Commit();
}
}

Ref<Library> vmOpenLibrary(std::string_view path, LibraryAccess access)
{
    if (IsRefusedByPlan() || !IsUsablePath(path))
        return {};
    if (!DoesAnswer(path, longPatience)) {
        FailLibrary(FormatText(noAnswer, path));
        return {};
    }
    auto file = LibraryFile::Open(FindFile(path));
    if (!file && FitsSeveralFiles(path))
        FailLibrary(FormatText(
            "The library \"%s\" can be one of several files. Give the others, or their folders, other names.",
            path));
    if (!file || (access == LibraryAccess::Write && !file->CanWrite()))
        return {};
    return std::make_shared<Library>(std::move(file), access);
}

bool vmCreateLibrary(std::string_view path)
{
    return !IsRefusedByPlan() && IsUsablePath(path) && LibraryFile::Create(FindFile(path));
}

// "w_a.srw" splits at its last dot into "w_a" and ".srw". Without a dot rfind gives npos, so the
// name stays whole and its extension is empty.
std::string_view WithoutExtension(std::string_view entry) { return entry.substr(0, entry.rfind('.')); }
std::string_view ExtensionOf(std::string_view entry) { return entry.substr(WithoutExtension(entry).size()); }

bool vmFindLibraryEntry(Library const& library, std::string_view entry)
{
    return LibraryQuery(*library.file, "SELECT 1 FROM entries WHERE key = ?", { KeyOf(entry) }).Next();
}

std::optional<EntryInfo> vmLibGetEntryInfo(Library const& library, std::string_view entry)
{
    if (IsRefusedByPlan())
        return {};
    // Needs a variable: the query binds the key without a copy and reads it in Next, when a
    // temporary would be gone.
    auto const key = KeyOf(entry);
    LibraryQuery query(
        *library.file, "SELECT comment, time, length(content) FROM entries WHERE key = ?", { key });
    if (!query.Next())
        return {};
    return EntryInfo { query.Text(0),
        vmParseDateTime(query.Text(1), DateTimeKind::DateAndTime).value_or(DateTime {}),
        static_cast<std::size_t>(ParseInteger(query.Text(2)).value) };
}

HeldLibrary HoldLibrary(std::string_view path)
{
    auto const library = vmOpenLibrary(path, LibraryAccess::Read);
    if (!library)
        return {};
    // The query refers to the LibraryFile without owning it, so the library has to outlive it.
    auto const first = std::make_shared<LibraryQuery>(*library->file, "SELECT key FROM entries");
    first->Next(); // what is not read to its end keeps the lock
    return { library, first };
}

std::optional<std::string> vmLibReadEntry(Library const& library, std::string_view entry)
{
    if (IsRefusedByPlan())
        return {};
    auto const key = KeyOf(entry);
    LibraryQuery query(*library.file, "SELECT content FROM entries WHERE key = ?", { key });
    return query.Next() ? std::optional(query.Text(0)) : std::nullopt;
}

bool vmLibWriteEntry(
    Library& library, std::string_view entry, std::string_view text, std::optional<std::string_view> comment)
{
    // Without a comment ?3 is NULL: a new row gets an empty one and an existing row keeps its own.
    // An empty comment is not NULL and clears the old one.
    return Write(library,
        "INSERT INTO entries (key, name, comment, time, content) VALUES (?1, ?2, coalesce(?3, x''), ?4, ?5)"
        " ON CONFLICT (key) DO UPDATE SET name = ?2, comment = coalesce(?3, comment), time = ?4, content = "
        "?5",
        { KeyOf(entry), SourceName(entry), comment, vmFormatDateTime(vmGetDateTimeText(), timeFormat),
            text });
}

bool vmLibWriteEntry(Library& library, std::string_view entry, std::span<std::byte const> bytes,
    std::optional<std::string_view> comment)
{
    return vmLibWriteEntry(
        library, entry, std::string_view(reinterpret_cast<char const*>(bytes.data()), bytes.size()), comment);
}

bool vmLibDeleteEntry(Library& library, std::string_view entry)
{
    // Also true when there was no such entry, since a DELETE of no rows succeeds.
    return Write(library, "DELETE FROM entries WHERE key = ?", { KeyOf(entry) });
}

std::vector<std::string> vmLibEnumEntries(Library const& library, std::string_view pattern)
{
    // ".win$" becomes ".win". The entry "w_a.srw" then matches through SourceOf and is listed as
    // "w_a.win", the form that was asked for.
    auto const wanted = pattern.substr(0, pattern.find('$'));
    std::vector<std::string> names;
    LibraryQuery query(*library.file, "SELECT name, key FROM entries ORDER BY key");
    for (std::optional<std::string> former; query.Next();) {
        auto key = query.Text(1);
        // Keys are unique and sorted, so each has to be greater than the one before. The names
        // found until then are still returned.
        if (former && key <= *former) { // the same pages can come again and again
            query.FailDamaged();
            break;
        }
        former = std::move(key);
        auto const name = query.Text(0);
        if (wanted == ".*")
            names.push_back(name);
        else if (SameName(ExtensionOf(name), SourceOf(wanted)))
            names.push_back(std::string(WithoutExtension(name)).append(wanted));
    }
    return names;
}

void WhenStored(Library& library, std::function<void()> action)
{
    library.file->WhenStored(std::move(action));
}

LibraryTransaction::LibraryTransaction(Library& library)
    : file(library.file)
{
    // A failed Begin is not reported here: queries in the step then stop at once, and Commit gives
    // false.
    file->Begin();
}

LibraryTransaction::~LibraryTransaction()
{
    if (file)
        file->End(false);
}

bool LibraryTransaction::Commit()
{
    // Taken out first, so that the destructor does not end the step again and a second Commit
    // gives false.
    auto const finished = std::exchange(file, nullptr);
    bool const keep = !IsRefusedByPlan();
    // End can give true for an inner step that was given up, so keep has to be asked too.
    return finished && finished->End(keep) && keep;
}
