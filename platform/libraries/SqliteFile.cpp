#include "platform/libraries/SqliteFile.h"

#include <algorithm>
#include <cctype>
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

int OpenRegularFile(sqlite3_vfs*, char const* path, sqlite3_file* file, int flags, int* outFlags)
{
    struct stat status { };
    if (path && stat(path, &status) == 0 && !S_ISREG(status.st_mode)) { // a pipe would keep us waiting
        file->pMethods = nullptr;
        return SQLITE_CANTOPEN;
    }
    if (path && flags & SQLITE_OPEN_MAIN_DB)
        OpenedFiles().insert(path);
    return UsualFiles()->xOpen(UsualFiles(), path, file, flags, outFlags);
}

// A transaction over several files is listed in one whose name ends with "-mj" and nine hexadecimal digits.
bool IsListOfJournals(std::string_view path)
{
    constexpr std::size_t digits = 9;
    return path.size() > digits + 3 && path.substr(path.size() - digits - 3, 3) == "-mj"
        && std::ranges::all_of(
            path.substr(path.size() - digits), [](unsigned char each) { return std::isxdigit(each); });
}

// A journal that lies beside a file can name any other as the list it belongs to, which is deleted when the
// journal has been played back.
int DeleteOwnFile(sqlite3_vfs*, char const* path, int syncFolder)
{
    std::string_view const name(path);
    bool const isOfOpenFile = OpenedFiles().contains(name.substr(0, name.rfind('-')));
    return isOfOpenFile || IsListOfJournals(name) ? UsualFiles()->xDelete(UsualFiles(), path, syncFolder)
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
