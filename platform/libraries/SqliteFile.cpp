#include "platform/libraries/SqliteFile.h"

#include "platform/Log.h"

#include <sqlite3.h>
#include <sys/stat.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <optional>
#include <set>
#include <string_view>

namespace {

constexpr int patience = 1000; // milliseconds that another program may keep us waiting

sqlite3_vfs* UsualFiles() { return sqlite3_vfs_find(nullptr); }

std::set<std::string, std::less<>>& OpenedFiles()
{
    static std::set<std::string, std::less<>> files;
    return files;
}

std::uint32_t NumberAt(sqlite3_file& file, sqlite3_int64 place)
{
    std::array<unsigned char, 4> bytes {};
    if (file.pMethods->xRead(&file, bytes.data(), bytes.size(), place) != SQLITE_OK)
        return 0;
    std::uint32_t number = 0;
    for (auto const byte : bytes)
        number = number << 8 | byte;
    return number;
}

// What a transaction that was cut off has left beside its file: the pages as they were before, each after its
// number. SQLite plays them back into whatever file has the name now.
class Journal {
public:
    explicit Journal(sqlite3_file& opened)
        : file(opened)
    {
    }
    bool BelongsTo(sqlite3_file& database) const;

private:
    static constexpr int transactionsAt = 24, pagesAt = 28; // in the first page of a file

    std::optional<std::uint32_t> FormerTransactions() const;

    sqlite3_file& file;
    std::uint32_t const formerPages = NumberAt(file, 16), sectorSize = NumberAt(file, 20),
                        pageSize = NumberAt(file, 24);
};

// Each transaction adds one to the number of them, and writes that at any time before its end.
bool Journal::BelongsTo(sqlite3_file& database) const
{
    if (sectorSize < 32 || pageSize < 512)
        return true; // nothing of it is played back
    if (auto const former = FormerTransactions())
        return NumberAt(database, transactionsAt) - *former <= 1;
    return NumberAt(database, pagesAt) == formerPages;
}

// None: the first page was not changed yet. The parts of a journal begin with a mark and the number of pages.
std::optional<std::uint32_t> Journal::FormerTransactions() const
{
    constexpr std::uint32_t mark = 0xD9D505F9;
    if (formerPages == 0)
        return 0;
    sqlite3_int64 end = 0;
    file.pMethods->xFileSize(&file, &end);
    for (sqlite3_int64 part = 0; part + sectorSize <= end && NumberAt(file, part) == mark;) {
        auto page = part + sectorSize;
        for (auto count = NumberAt(file, part + 8); count > 0 && page + pageSize + 8 <= end; --count) {
            if (NumberAt(file, page) == 1)
                return NumberAt(file, page + 4 + transactionsAt);
            page += pageSize + 8;
        }
        part = (page + sectorSize - 1) / sectorSize * sectorSize;
    }
    return {};
}

// The file that it belongs to may still lie somewhere, and needs it to be whole again.
bool PutAside(std::string const& journal)
{
    std::string kept = journal + ".old";
    for (std::error_code error; std::filesystem::exists(kept, error);)
        kept += ".old";
    if (std::rename(journal.c_str(), kept.c_str()) != 0)
        return false;
    LogLine("A journal belonged to another file and is now called " + kept);
    return true;
}

// Whoever plays a journal back opens it so, and nobody else can use its file meanwhile.
bool IsToBePlayedBack(int flags)
{
    constexpr int kinds = SQLITE_OPEN_MAIN_JOURNAL | SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
    return (flags & kinds) == (SQLITE_OPEN_MAIN_JOURNAL | SQLITE_OPEN_READWRITE);
}

bool IsJournalOfOpenedFile(std::string_view path)
{
    auto const isOf = [path](std::string_view end) {
        return path.ends_with(end) && OpenedFiles().contains(path.substr(0, path.size() - end.size()));
    };
    return isOf("-journal") || isOf("-wal");
}

int OpenCarefully(sqlite3_vfs*, char const* path, sqlite3_file* file, int flags, int* outFlags)
{
    struct stat status { };
    bool const isPipe = path && stat(path, &status) == 0 && !S_ISREG(status.st_mode); // it would never end
    bool const isFalseList = flags & SQLITE_OPEN_SUPER_JOURNAL && IsJournalOfOpenedFile(path);
    if (isPipe || isFalseList) {
        file->pMethods = nullptr;
        return SQLITE_CANTOPEN;
    }
    if (path && flags & SQLITE_OPEN_MAIN_DB)
        OpenedFiles().insert(path);
    int const code = UsualFiles()->xOpen(UsualFiles(), path, file, flags, outFlags);
    bool const isForeign = code == SQLITE_OK && IsToBePlayedBack(flags)
        && !Journal(*file).BelongsTo(*sqlite3_database_file_object(path));
    if (!isForeign)
        return code;
    file->pMethods->xClose(file);
    return PutAside(path)
        ? UsualFiles()->xOpen(UsualFiles(), path, file, flags | SQLITE_OPEN_CREATE, outFlags)
        : SQLITE_CANTOPEN;
}

// A journal that lies beside a file can name any other as the list of journals that it belongs to, which is
// deleted when it has been played back. No transaction of ours has one.
int DeleteCarefully(sqlite3_vfs*, char const* path, int syncFolder)
{
    return IsJournalOfOpenedFile(path) ? UsualFiles()->xDelete(UsualFiles(), path, syncFolder) : SQLITE_OK;
}

char const* CarefulFiles()
{
    static constexpr char name[] = "korvane";
    static sqlite3_vfs files = [] {
        sqlite3_vfs made = *UsualFiles();
        made.zName = name;
        made.xOpen = OpenCarefully;
        made.xDelete = DeleteCarefully;
        return made;
    }();
    static int const registered = sqlite3_vfs_register(&files, 0);
    return registered == SQLITE_OK ? name : nullptr;
}

}

bool PutWriteAheadLogAside(std::string const& path)
{
    std::error_code error;
    auto const log = std::filesystem::canonical(path, error).string() + "-wal"; // beside no link
    return !std::filesystem::exists(log, error) || PutAside(log);
}

int OpenSqliteFile(std::string const& path, sqlite3*& database)
{
    if (int const code = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READWRITE, CarefulFiles()))
        return code;
    sqlite3_busy_timeout(database, patience);
    sqlite3_db_config(database, SQLITE_DBCONFIG_DEFENSIVE, 1, nullptr);
    // It tells addresses in memory, and calls what stands at one.
    for (int const arguments : { 1, 2 })
        sqlite3_create_function(
            database, "fts3_tokenizer", arguments, SQLITE_UTF8, nullptr, nullptr, nullptr, nullptr);
    return sqlite3_exec(
        database, "PRAGMA trusted_schema = off; PRAGMA cell_size_check = on", nullptr, nullptr, nullptr);
}
