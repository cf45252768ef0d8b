#include "platform/libraries/SqliteFile.h"

#include "platform/Log.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdio>
#include <set>
#include <sqlite3.h>
#include <string_view>
#include <sys/stat.h>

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

// A journal holds the pages of a file as they were before a transaction, each after its number. The first one
// counts the transactions; as long as it is not among them, the file still has the number of pages it had.
bool Fits(sqlite3_file& journal, sqlite3_file& file)
{
    constexpr std::uint32_t mark = 0xD9D505F9;
    constexpr int transactionsAt = 24, pagesAt = 28;
    sqlite3_int64 end = 0;
    journal.pMethods->xFileSize(&journal, &end);
    auto const formerPages = NumberAt(journal, 16), sector = NumberAt(journal, 20),
               page = NumberAt(journal, 24);
    if (sector < 32 || page < 512)
        return true; // SQLite does not play it back
    for (sqlite3_int64 part = 0; part + sector <= end && NumberAt(journal, part) == mark;) {
        auto place = part + sector;
        for (auto count = NumberAt(journal, part + 8); count > 0 && place + page + 8 <= end; --count) {
            if (NumberAt(journal, place) == 1)
                return NumberAt(file, transactionsAt) - NumberAt(journal, place + 4 + transactionsAt) <= 1;
            place += page + 8;
        }
        part = (place + sector - 1) / sector * sector;
    }
    return NumberAt(file, pagesAt) == formerPages;
}

// Another file has been put in the place of the one that it belongs to, which needs it to be whole again.
int MoveAside(char const* path, sqlite3_file* journal, int flags, int* outFlags)
{
    journal->pMethods->xClose(journal);
    std::string const other = std::string(path) + ".old";
    if (std::rename(path, other.c_str()) != 0)
        return SQLITE_CANTOPEN;
    LogLine("The journal of another file is now called " + other);
    return UsualFiles()->xOpen(UsualFiles(), path, journal, flags | SQLITE_OPEN_CREATE, outFlags);
}

int OpenRegularFile(sqlite3_vfs*, char const* path, sqlite3_file* file, int flags, int* outFlags)
{
    struct stat status { };
    if (path && stat(path, &status) == 0 && !S_ISREG(status.st_mode)) { // a pipe would keep us waiting
        file->pMethods = nullptr;
        return SQLITE_CANTOPEN;
    }
    if (path && flags & SQLITE_OPEN_MAIN_DB)
        OpenedFiles().insert(path);
    int const code = UsualFiles()->xOpen(UsualFiles(), path, file, flags, outFlags);
    // So one is opened that is about to be played back, while nobody else can use its file.
    constexpr int kinds = SQLITE_OPEN_MAIN_JOURNAL | SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
    bool const isLeftOver = (flags & kinds) == (SQLITE_OPEN_MAIN_JOURNAL | SQLITE_OPEN_READWRITE);
    return code != SQLITE_OK || !isLeftOver || Fits(*file, *sqlite3_database_file_object(path))
        ? code
        : MoveAside(path, file, flags, outFlags);
}

// A journal that lies beside a file can name any other as the list of journals it belongs to, which is
// deleted when it has been played back. No transaction of ours has one.
int DeleteOwnFile(sqlite3_vfs*, char const* path, int syncFolder)
{
    std::string_view const name(path);
    auto const isOwn = [name](std::string_view end) {
        return name.ends_with(end) && OpenedFiles().contains(name.substr(0, name.size() - end.size()));
    };
    return isOwn("-journal") || isOwn("-wal") ? UsualFiles()->xDelete(UsualFiles(), path, syncFolder)
                                              : SQLITE_OK;
}

char const* CarefulFiles()
{
    static constexpr char name[] = "korvane";
    static sqlite3_vfs files = [] {
        sqlite3_vfs made = *UsualFiles();
        made.zName = name;
        made.xOpen = OpenRegularFile;
        made.xDelete = DeleteOwnFile;
        return made;
    }();
    static int const registered = sqlite3_vfs_register(&files, 0);
    return registered == SQLITE_OK ? name : nullptr;
}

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
