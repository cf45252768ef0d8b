/*
 * Holds one SQLite connection for each open library file, known by device and number, and runs
 * statements and nested steps on it. Open hands out the shared object, or has Connect check the
 * header, the code page and the table first. Begin and End count the depth: the outermost step is
 * a transaction, the inner ones are savepoints. LibraryQuery borrows prepared statements from the
 * file and gives them back. The last failure, the sound files and the locked files are kept for
 * the whole program.
 */
#include "platform/libraries/LibraryFile.h"

#include "platform/CodePage.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/SqliteFile.h"
#include "platform/libraries/WholeFile.h"
#include "platform/values/Formats.h"

#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <map>

namespace {
constexpr std::uint32_t libraryMark = 0x4B564C31; // "KVL1"; tells libraries from other SQLite files

// HasEntries compares this text with what SQLite has kept of it, so changing even one character
// makes existing libraries count as damaged.
constexpr auto entriesTable
    = "CREATE TABLE entries (key BLOB PRIMARY KEY, name BLOB, comment BLOB, time BLOB, content BLOB)";

// The code page of the texts is in user_version.
constexpr auto createFile = "PRAGMA application_id = %u; PRAGMA user_version = %u; %s";

// Pages stay in memory until the commit, so that readers are not shut out by a save that is being prepared.
constexpr auto settings = R"(
    PRAGMA cache_spill = off;
    PRAGMA synchronous = extra;
    PRAGMA temp_store = memory;)";

constexpr auto noRoom = "The disk has no room left for the library \"%s\".";
constexpr auto cannotBeMade = "The library \"%s\" cannot be made.";
constexpr auto isReplaced = "The library \"%s\" was replaced by another file meanwhile. Try again.";

struct Reason {
    int code;
    char const* text;
};
// The first match counts, also by the low byte alone, so an extended code has to stand before its
// plain one: SQLITE_READONLY_ROLLBACK is 776, and 776 & 0xFF is 8, SQLITE_READONLY.
constexpr Reason reasons[] = {
    { SQLITE_READONLY_ROLLBACK,
        "A save into the library \"%s\" was cut off. Somebody who may write to it has to open it first." },
    { SQLITE_BUSY, "The library \"%s\" is in use by another program." },
    { SQLITE_LOCKED, "The library \"%s\" is in use by another program." },
    { SQLITE_READONLY, "The library \"%s\" is read-only." },
    { SQLITE_PERM, "The library \"%s\" may not be opened." },
    { SQLITE_CANTOPEN, "The library \"%s\" cannot be opened." },
    { SQLITE_FULL, noRoom },
    { SQLITE_CORRUPT, "The library \"%s\" is damaged." },
    { SQLITE_NOTADB, "The library \"%s\" is damaged." },
    { SQLITE_TOOBIG, "The entry is too large for the library \"%s\"." },
};

std::map<LibraryFile::Identity, FileStamp> soundFiles; // as they were when they had no damage

// When somebody has waited in vain for another program, the next ones do not wait for a while.
constexpr auto lockPause = std::chrono::seconds(2);
std::map<LibraryFile::Identity, std::chrono::steady_clock::time_point> lockedFiles;

struct {
    std::string reason;
    bool isLock = false;
} failure;

bool FailAbout(std::string const& path, std::string_view reason)
{
    return FailLibrary(FormatText(reason, FromUtf8(path)));
}

char const* WhyNotMade(int error)
{
    switch (error) {
    case ENOSPC:
    case EDQUOT:
        return noRoom;
    case ENOENT:
    case ENOTDIR:
        return "There is no folder for the library \"%s\".";
    case EACCES:
    case EROFS:
        return "The folder of the library \"%s\" is read-only.";
    }
    return cannotBeMade;
}

// The first bytes of an SQLite file.
class Header {
public:
    explicit Header(std::string const& path)
    {
        // Takes the 100 bytes of the file header and the kind of the first page after it. A
        // shorter file leaves whole false.
        std::ifstream file(path, std::ios::binary);
        canRead = file.is_open();
        whole = static_cast<bool>(file.read(bytes.data(), std::ssize(bytes)));
    }

    bool CanRead() const { return canRead; }
    // Other journals than the rollback journal would leave files beside a library that is only read. The list
    // of its tables is short: one that goes on to other pages may lead to itself.
    bool IsLibrary() const
    {
        constexpr char rollbackJournal = 1, lastPage = 13;
        return whole && std::string_view(bytes.data(), 16) == std::string_view("SQLite format 3\0", 16)
            && bytes[18] == rollbackJournal && bytes[19] == rollbackJournal && bytes[100] == lastPage
            && Number(68) == libraryMark;
    }
    std::uint32_t CodePage() const { return Number(60); }

private:
    // The high byte comes first: 4B 56 4C 31 gives 0x4B564C31. The cast keeps bytes above 0x7F
    // from turning negative.
    std::uint32_t Number(std::size_t at) const
    {
        std::uint32_t number = 0;
        for (auto i = at; i < at + 4; ++i)
            number = number << 8 | static_cast<unsigned char>(bytes[i]);
        return number;
    }

    std::array<char, 101> bytes {};
    bool canRead = false, whole = false;
};
}

std::string const& LibraryFailure() { return failure.reason; }
bool IsLibraryLocked() { return failure.isLock; }

bool FailLibrary(std::string reason)
{
    failure = { std::move(reason) };
    return false;
}

std::optional<LibraryFile::Identity> LibraryFile::IdentityOf(std::string const& path)
{
    auto const stamp = FileStamp::Of(path);
    return stamp ? std::optional(Identity { stamp->device, stamp->number }) : std::nullopt;
}

Ref<LibraryFile> LibraryFile::Open(std::string const& path)
{
    static std::map<Identity, std::weak_ptr<LibraryFile>> openFiles;
    std::erase_if(openFiles, [](auto const& item) { return item.second.expired(); });
    auto const identity = IdentityOf(path);
    if (!identity) {
        FailAbout(path, "There is no library \"%s\".");
        return {};
    }
    // Another name of the same file also leads to the one connection. If Connect fails below, the
    // empty pointer this lookup leaves is removed by the next Open.
    if (auto file = openFiles[*identity].lock())
        return file;
    Ref<LibraryFile> file(new LibraryFile(path, *identity));
    // What is written into the new file now would not belong to the step, and stay alone.
    for (auto const& [other, open] : openFiles)
        if (auto const former = open.lock(); former && former->depth > 0 && former->path == file->path) {
            FailAbout(path, isReplaced);
            return {};
        }
    if (!file->Connect())
        return {};
    openFiles[*identity] = file;
    return file;
}

bool LibraryFile::Create(std::string const& path)
{
    sqlite3* empty = nullptr;
    // Built in memory, so that the draft gets its bytes in one go. They are freed after
    // CreateWhole has used them.
    sqlite3_open(":memory:", &empty);
    sqlite3_exec(empty, FormatText(createFile, libraryMark, GetACP(), entriesTable).c_str(), nullptr, nullptr,
        nullptr);
    sqlite3_int64 size = 0;
    auto* const bytes = sqlite3_serialize(empty, "main", &size, 0);
    bool const created = CreateWhole(path, [&](std::string const& draft) {
        return WriteFile(
                   draft, { reinterpret_cast<char const*>(bytes), static_cast<std::size_t>(size) }, 0666)
            || FailAbout(path, WhyNotMade(errno));
    });
    sqlite3_free(bytes);
    sqlite3_close(empty);
    return created;
}

bool LibraryFile::CreateWhole(std::string const& path, std::function<bool(std::string const&)> const& write)
{
    auto const result = MakeWholeFile(path, [&](std::string const& draft) {
        bool const isWritten = write(draft);
        auto const name = FromUtf8(draft); // which the developer does not know
        if (auto const at = failure.reason.find(name); !isWritten && at != std::string::npos)
            failure.reason.replace(at, name.size(), FromUtf8(path));
        return isWritten;
    });
    if (result == NewFile::isThere)
        return FailAbout(path, "There is already a file \"%s\".");
    return result == NewFile::made || (result == NewFile::notNamed && FailAbout(path, cannotBeMade));
}

// An absolute path stays right when the working folder changes, and Open can compare it.
LibraryFile::LibraryFile(std::string const& filePath, Identity fileIdentity)
    : path(std::filesystem::absolute(filePath).string())
    , identity(fileIdentity)
{
}

LibraryFile::~LibraryFile()
{
    // SQLite refuses to close a connection that still has statements, so these go first.
    for (auto const& [sql, statement] : idle)
        sqlite3_finalize(statement);
    sqlite3_close(database);
}

bool LibraryFile::Connect()
{
    if (!std::filesystem::is_regular_file(path)) // a pipe would keep us waiting
        return FailAbout(path, "The file \"%s\" is no library.");
    // Never while a connection is open: closing the file would give up that connection's locks.
    Header const header(path);
    if (!header.CanRead())
        return Fail(SQLITE_PERM);
    if (!header.IsLibrary())
        return FailAbout(path, "The file \"%s\" is no library.");
    if (header.CodePage() != static_cast<std::uint32_t>(GetACP()))
        return FailLibrary(FormatText("The texts of the library \"%s\" are in code page %u, and the program "
                                      "uses %i. \"Code Page\" in its settings chooses another.",
            FromUtf8(path), header.CodePage(), GetACP()));
    if (IsKnownToBeLocked())
        return Fail(SQLITE_BUSY);
    if (!PutWriteAheadLogAside(path))
        return Fail(SQLITE_CANTOPEN);
    // Also to read: a save that was cut off is taken back by the next one who opens the file.
    if (auto const code = Noted(OpenSqliteFile(path, database)))
        return Fail(code);
    // Comes before the first statement, so that nothing declared in the file runs along with it.
    sqlite3_db_config(database, SQLITE_DBCONFIG_ENABLE_TRIGGER, 0, nullptr);
    sqlite3_db_config(database, SQLITE_DBCONFIG_ENABLE_VIEW, 0, nullptr);
    return Run(settings) && HasEntries();
}

// Whatever else a stranger's file declares could replace other entries, be of any size, or never end.
bool LibraryFile::HasEntries()
{
    // The declarations come joined by commas, so one more table, index or view makes the text
    // differ. The primary key's own index has no text.
    LibraryQuery declared(*this, "SELECT group_concat(sql) FROM sqlite_master");
    return declared.Next() && (declared.Text(0) == entriesTable || Fail(SQLITE_CORRUPT));
}

bool LibraryFile::CanWrite()
{
    // The mode is asked too, since root can write to a file that is marked read-only for
    // everybody.
    struct stat status { };
    bool const writable
        = stat(path.c_str(), &status) == 0 && (status.st_mode & (S_IWUSR | S_IWGRP | S_IWOTH)) != 0;
    if (!writable || sqlite3_db_readonly(database, "main") != 0)
        return Fail(SQLITE_READONLY);
    if (IsKnownToBeSound())
        return true;
    LibraryQuery check(*this, "PRAGMA quick_check(1)");
    if (!check.Next())
        return false;
    if (check.Text(0) != "ok")
        return Fail(SQLITE_CORRUPT);
    // The check has given a row but is not at its end, so its lock still keeps others from writing
    // before the stamp is taken.
    RememberAsSound();
    return true;
}

int LibraryFile::Noted(int code) const
{
    // Begin raises depth before BEGIN IMMEDIATE, so a busy answer there is not noted: others can
    // still read beside a writer. COMMIT runs at depth 0 again and is noted.
    if ((code & 0xFF) == SQLITE_BUSY && depth == 0)
        lockedFiles[identity] = std::chrono::steady_clock::now() + lockPause;
    return code;
}

bool LibraryFile::IsKnownToBeLocked() const
{
    auto const locked = lockedFiles.find(identity);
    return locked != lockedFiles.end() && std::chrono::steady_clock::now() < locked->second;
}

void LibraryFile::RememberAsSound() const
{
    if (auto const stamp = FileStamp::Of(path))
        soundFiles[identity] = *stamp;
}

bool LibraryFile::IsKnownToBeSound() const
{
    auto const known = soundFiles.find(identity);
    return known != soundFiles.end() && known->second == FileStamp::Of(path);
}

void LibraryFile::Begin()
{
    // The depth goes up even if the step cannot start, so each Begin needs its End. The savepoints
    // share one name, of which SQLite takes the innermost.
    if (depth++ > 0) {
        if (IsStepAlive())
            Run("SAVEPOINT step");
        return;
    }
    // The connection still has the old file open and would write where the path no longer leads.
    // Without BEGIN the step is not alive, so its queries stop and End gives false.
    if (IdentityOf(path) != identity)
        FailAbout(path, isReplaced);
    else
        Run("BEGIN IMMEDIATE");
}

bool LibraryFile::End(bool keep)
{
    // Asked before depth drops, since at depth 0 the answer is always yes.
    auto const alive = IsStepAlive();
    if (!keep || !alive)
        std::erase_if(whenStored, [this](auto const& item) { return item.depth >= depth; });
    // What is left now belongs to the step around. An action from depth 2 moves to 1 when its step
    // is kept, and is dropped if the step at depth 1 is given up, as 1 >= 1.
    for (auto& item : whenStored)
        item.depth = std::min(item.depth, depth - 1);
    // ROLLBACK TO undoes the writes but leaves the savepoint in place, so RELEASE has to follow.
    if (--depth > 0)
        return alive && Run(keep ? "RELEASE step" : "ROLLBACK TO step; RELEASE step");
    // Taken out before they run, as an action may begin a step and add others itself.
    auto const actions = std::exchange(whenStored, {});
    if (!alive)
        return false;
    // Asked before the commit, which changes the stamp. A file that was sound stays so after our
    // own write and needs no new check.
    bool const wasSound = IsKnownToBeSound();
    if (keep && Run("COMMIT")) {
        if (wasSound)
            RememberAsSound();
        for (auto const& item : actions)
            item.action();
        return true;
    }
    // Not through Run, which could replace the reason for which the step failed. A COMMIT that was
    // refused as busy leaves the transaction open until this.
    sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
    return false;
}

void LibraryFile::WhenStored(std::function<void()> action)
{
    if (depth == 0)
        action();
    else
        whenStored.push_back({ depth, std::move(action) });
}

// Autocommit stays on when BEGIN failed, and is on again after SQLite has dropped the transaction
// by itself.
bool LibraryFile::IsStepAlive() const { return depth == 0 || sqlite3_get_autocommit(database) == 0; }

bool LibraryFile::Run(char const* sql)
{
    auto const code = Noted(sqlite3_exec(database, sql, nullptr, nullptr, nullptr));
    return code == SQLITE_OK || Fail(code);
}

bool LibraryFile::Fail(int code) const
{
    // The connection may know a finer code: 8 can become 776, which has a text of its own.
    if (code == sqlite3_errcode(database))
        code = sqlite3_extended_errcode(database);
    for (auto const& reason : reasons)
        if (reason.code == code || reason.code == (code & 0xFF)) {
            FailAbout(path, reason.text);
            // Has to follow FailAbout, which sets it back to false.
            failure.isLock = reason.code == SQLITE_BUSY || reason.code == SQLITE_LOCKED;
            return false;
        }
    return FailLibrary(
        FormatText("The library \"%s\" cannot be used: %s.", FromUtf8(path), sqlite3_errstr(code)));
}

LibraryQuery::LibraryQuery(LibraryFile& libraryFile, char const* sql, Values values)
    : file(libraryFile)
{
    // Without this a write that follows a failed one in the same step would reach the disk alone.
    if (!file.IsStepAlive()) {
        // Leaves before the reason is cleared, and Next adds none, so the first failure of the
        // step stays the one that is told.
        state = SQLITE_ABORT;
        return;
    }
    if (file.depth == 0 && file.IsKnownToBeLocked()) {
        state = SQLITE_BUSY;
        return;
    }
    FailLibrary({});
    // Taken out of the map, so a second query with the same text meanwhile gets its own statement.
    if (auto const kept = file.idle.extract(sql))
        statement = kept.mapped();
    else
        state = file.Noted(sqlite3_prepare_v2(file.database, sql, -1, &statement, nullptr));
    for (int index = 1; auto const& value : values) {
        // A missing value stays unbound and is NULL. An empty one needs a pointer that is not
        // null, or it would be NULL too. Nothing is copied, so the values have to live until the
        // last Next.
        if (value)
            sqlite3_bind_blob64(
                statement, index, value->empty() ? "" : value->data(), value->size(), SQLITE_STATIC);
        ++index;
    }
}

LibraryQuery::~LibraryQuery()
{
    if (!statement)
        return;
    sqlite3_reset(statement); // until then it keeps others from writing
    // The bound texts may soon be gone, and a missing value of the next query has to be NULL.
    sqlite3_clear_bindings(statement);
    if (!file.idle.try_emplace(sqlite3_sql(statement), statement).second)
        sqlite3_finalize(statement);
}

bool LibraryQuery::Next()
{
    // Not after SQLITE_DONE, where another step would start the statement again.
    if (state == SQLITE_OK || state == SQLITE_ROW)
        state = file.Noted(sqlite3_step(statement));
    if (state == SQLITE_ROW || state == SQLITE_DONE || state == SQLITE_ABORT)
        return state == SQLITE_ROW;
    return file.Fail(state);
}

bool LibraryQuery::Run()
{
    while (Next()) { }
    return state == SQLITE_DONE;
}

void LibraryQuery::FailDamaged()
{
    state = SQLITE_CORRUPT;
    file.Fail(state);
}

std::string LibraryQuery::Text(int column) const
{
    // SQLite gives a null pointer for NULL and for an empty blob; both become an empty string.
    auto const* text = static_cast<char const*>(sqlite3_column_blob(statement, column));
    return { text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(statement, column)) };
}
