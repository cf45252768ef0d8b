/*
 * Gives the program its access to SQLite databases. A Connection opens a file, runs whole texts of
 * SQL and keeps the last failure as a sentence; a Statement prepares a single one, takes values,
 * steps through the rows and reads them. Both put a Task around the work in SQLite, which limits
 * its memory and lets the progress handler stop it. Text goes to SQLite as UTF-8 and comes back in
 * the code page. A false from Next may mean the end or a failure, so IsDone has to be asked
 * afterwards.
 */
#include "platform/database/Connection.h"

#include "platform/CodePage.h"
#include "platform/database/SqlFunctions.h"
#include "platform/database/SqlWords.h"
#include "platform/libraries/FileStamp.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/libraries/SqliteFile.h"
#include "platform/libraries/WholeFile.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"

#include <sqlite3.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <utility>

namespace {

// In bytes: 256 << 20 is 268,435,456. For anything longer SQLite answers SQLITE_TOOBIG.
constexpr int longestValue = 256 << 20;
constexpr int stepsBetweenKeys = 100; // one may be a function call that takes a tenth of a second
constexpr sqlite3_int64 mostMemory = 1LL << 30; // nothing else ends the preparation of a SELECT

constexpr char replacedFile[]
    = "The database file has been replaced or deleted. Search reads the present one.";

struct Reason {
    int code;
    char const* text;
};
constexpr Reason reasons[] = {
    // exact codes before those of their kind
    { SQLITE_READONLY_DBMOVED, replacedFile },
    { SQLITE_READONLY_DIRECTORY, "The folder of the database is read-only." },
    { SQLITE_CONSTRAINT_FOREIGNKEY, "It refers to a row that does not exist, or others refer to it." },
    { SQLITE_BUSY, "The database is in use by another program." },
    { SQLITE_LOCKED, "The database is in use by another program." },
    { SQLITE_READONLY, "The database is read-only." },
    { SQLITE_PERM, "The database may not be opened." },
    { SQLITE_CANTOPEN, "The database cannot be opened." },
    { SQLITE_FULL, "The disk has no room left for the database." },
    { SQLITE_CORRUPT, "The database is damaged." },
    { SQLITE_NOTADB, "The file is no database." },
    { SQLITE_INTERRUPT, "The statement was stopped." },
    { SQLITE_TOOBIG, "A value is too large." },
    { SQLITE_NOMEM, "It takes too much memory." },
    { SQLITE_MISMATCH, "A value is of another kind than its column." },
};

// "people.name, people.city". There may be a comma in a name, too.
std::vector<std::string> ColumnNames(std::string_view list)
{
    // The table with its dot, "people." here, so that ", people." parts the names and a comma
    // within a name does not. The example gives name and city. Without a dot the table is empty
    // and ", " alone parts them.
    auto const table = list.substr(0, list.find('.') + 1);
    auto const next = ", " + std::string(table);
    std::vector<std::string> names;
    for (std::size_t begin = table.size(); begin <= list.size();) {
        auto const end = std::min(list.find(next, begin), list.size());
        names.emplace_back(list.substr(begin, end - begin));
        begin = end + next.size();
    }
    return names;
}

// "UNIQUE constraint failed: people.name, people.city" as a sentence.
std::string RefusalText(int code, std::string const& message, std::vector<std::string>& refused)
{
    auto const colon = message.find(": ");
    if (colon == std::string::npos)
        return message;
    auto const told = message.substr(colon + 2);
    auto names = ColumnNames(told);
    auto const columns = JoinedSql(
        names, [](auto const& name) { return '"' + name + '"'; }, " and ");
    // The whole condition comes first, then each word of it, since a column may stand anywhere in
    // it.
    if (code == SQLITE_CONSTRAINT_CHECK) {
        names = { told }; // SQLite tells no more than "share" of [share] <= 1
        for (auto& word : WordsOfSql(told))
            names.push_back(std::move(word.text));
    }
    refused = std::move(names);
    switch (code) {
    case SQLITE_CONSTRAINT_NOTNULL:
        return columns + " must not be empty.";
    case SQLITE_CONSTRAINT_UNIQUE:
    case SQLITE_CONSTRAINT_PRIMARYKEY:
        return "Another row has the same " + columns + '.';
    case SQLITE_CONSTRAINT_CHECK:
        // SQLite tells the name of a condition if it has one, otherwise the condition itself. A
        // comparison or bracket speaks for the latter: "share <= 1" becomes "The table demands
        // share <= 1."
        return told.find_first_of("<>=(") == std::string::npos
            ? "It does not meet the condition \"" + told + "\" of the table."
            : "The table demands " + told + '.';
    default:
        return message;
    }
}

}

// While it is there, a statement is prepared or runs. SQLite's memory is that of all files: a limit that
// stayed would be one for saves into libraries, too.
class Connection::Task {
public:
    explicit Task(Connection& owner)
        : work(owner.work)
    {
        // There is one work for each connection, so Tasks must not be nested: the end of the inner
        // one would end the work of the outer one, too.
        work.emplace();
    }
    ~Task()
    {
        work.reset();
        sqlite3_hard_heap_limit64(formerLimit);
    }
    Task(Task const&) = delete;
    Task& operator=(Task const&) = delete;

private:
    std::optional<LongWork>& work;
    // The call sets the new limit and returns the one before, which the destructor puts back.
    sqlite3_int64 const formerLimit = sqlite3_hard_heap_limit64(mostMemory);
};

// Gives null and the reason if the file cannot be used; reason stays untouched otherwise.
Ref<Connection> Connection::Open(std::string const& file, std::string& reason)
{
    Ref<Connection> connection(new Connection(file));
    int const code = OpenSqliteFile(FindFile(file), connection->database);
    if (code == SQLITE_OK) {
        // Kept for IsReplaced, which compares it with the device the path leads to later.
        connection->device = connection->PresentDevice();
        auto* const database = connection->database;
        sqlite3_limit(database, SQLITE_LIMIT_LENGTH, longestValue);
        // Takes the square of its length, and hears no key.
        sqlite3_create_function(database, "json_patch", 2, SQLITE_UTF8, nullptr, nullptr, nullptr, nullptr);
        // Called after every 100 steps of SQLite's machine. An answer other than 0 ends the
        // statement with SQLITE_INTERRUPT. Outside a Task there is no work, and nothing is
        // stopped.
        sqlite3_progress_handler(
            database, stepsBetweenKeys,
            [](void* owner) -> int {
                auto& work = static_cast<Connection*>(owner)->work;
                return work && work->IsStopped();
            },
            connection.get());
        // An unknown name in double quotes is a fault, and no text.
        sqlite3_db_config(database, SQLITE_DBCONFIG_DQS_DML, 0, nullptr);
        sqlite3_db_config(database, SQLITE_DBCONFIG_DQS_DDL, 0, nullptr);
        AddSqlFunctions(database, connection->work);
        // SQLite checks foreign keys only where a connection asks for it. It also opens files
        // lazily: reading the schema version makes a file that is no database fail here and not at
        // the first query.
        if (connection->Run("PRAGMA foreign_keys = on; PRAGMA schema_version"))
            return connection;
    } else {
        connection->Fail(code);
    }
    reason = connection->failure;
    return {};
}

bool Connection::Create(std::string const& file, std::string_view sql, std::string& reason)
{
    auto const result = MakeWholeFile(FindFile(file), [&](std::string const& draft) {
        // SQLite takes an empty file for a database without tables.
        std::ofstream(draft, std::ios::trunc).close();
        auto const connection = Open(FromUtf8(draft), reason);
        // The line end keeps a comment at the end of the SQL from swallowing the COMMIT. If a
        // statement fails, COMMIT is not reached, and closing the connection rolls everything
        // back.
        bool const isMade = connection && connection->Run("BEGIN;" + std::string(sql) + "\n;COMMIT");
        if (connection && !isMade)
            reason = connection->Failure();
        return isMade;
    });
    if (result == NewFile::notNamed)
        reason = "The file cannot be made.";
    // A file that is there already counts as success.
    return result == NewFile::made || result == NewFile::isThere;
}

// The v2 form waits with the closing until statements still open are finalized, and does nothing
// for null.
Connection::~Connection() { sqlite3_close_v2(database); }

bool Connection::Run(std::string_view sql)
{
    // sqlite3_exec stops at the first statement that fails and leaves an open transaction open.
    // The Task ends with the inner function, before Fail puts the reason together.
    int const code = [&] {
        Task const task(*this);
        return sqlite3_exec(database, ToUtf8(sql).c_str(), nullptr, nullptr, nullptr);
    }();
    return code == SQLITE_OK || Fail(code);
}

// Like Run but without a Task, so that no key stops it and mostMemory does not hold for it.
bool Connection::Finish(std::string_view sql)
{
    int const code = sqlite3_exec(database, ToUtf8(sql).c_str(), nullptr, nullptr, nullptr);
    return code == SQLITE_OK || Fail(code);
}

bool Connection::Fail(int code)
{
    // The lowest byte is the kind of a code: 787, a broken foreign key, is 19, a constraint. The
    // more exact code of the database is used only if it is of the same kind, since a caller may
    // pass a code that SQLite did not just report.
    int const kind = code & 0xFF;
    if (kind == (sqlite3_extended_errcode(database) & 0xFF))
        code = sqlite3_extended_errcode(database);
    // An entry fits by its exact code or its kind, and the first one wins. SQLITE_CONSTRAINT
    // itself is not in the table, so its other cases go on to RefusalText.
    auto const found = std::ranges::find_if(
        reasons, [&](Reason const& reason) { return reason.code == code || reason.code == kind; });
    std::vector<std::string> columns;
    Fail(found != std::end(reasons) ? found->text
                                    : RefusalText(code, FromUtf8(sqlite3_errmsg(database)), columns));
    // Only now, because the other Fail clears both the columns and isOfRow.
    refusedColumns = std::move(columns);
    isOfRow = kind == SQLITE_CONSTRAINT || kind == SQLITE_MISMATCH
        || kind == SQLITE_ERROR; // a trigger or reference that does not fit the tables
    return false;
}

// Returns false so that a caller can fail and return in one step.
bool Connection::Fail(std::string reason)
{
    failure = std::move(reason);
    isOfRow = false;
    refusedColumns.clear();
    return false;
}

// What is written to a file without a name is lost, and not always does the database notice.
bool Connection::Begin() { return IsReplaced() ? Fail(replacedFile) : Run("BEGIN IMMEDIATE"); }

// What a stopped statement did not tell may have been taken for nothing: a changed row for an unchanged one.
bool Connection::Commit() { return IsWorkStopped() ? Fail(SQLITE_INTERRUPT) : Run("COMMIT"); }

Ref<Connection> Connection::Renewed(std::string& reason)
{
    if (IsReplaced())
        return Open(file, reason);
    // A read-only connection is exchanged only for one that can write; otherwise the present one
    // stays. The failed attempt may have filled reason even so, and only a null result means
    // failure.
    auto present = IsReadOnly() ? Open(file, reason) : nullptr;
    return present && !present->IsReadOnly() ? present : shared_from_this();
}

bool Connection::IsReadOnly() const { return sqlite3_db_readonly(database, "main") != 0; }

bool Connection::IsReplaced() const
{
    // Stays 0 if the file system layer of SQLite does not answer the question.
    int isReplaced = 0;
    sqlite3_file_control(database, "main", SQLITE_FCNTL_HAS_MOVED, &isReplaced);
    // A disk or share that was away has the same files as before, and what was open there is dead.
    return isReplaced != 0 || PresentDevice() != device;
}

std::uint64_t Connection::PresentDevice() const
{
    auto const present = FileStamp::Of(sqlite3_db_filename(database, "main"));
    // A file that is not found gives 0, which IsReplaced takes for another device than the one
    // noted at the opening.
    return present ? present->device : 0;
}

std::optional<unsigned> Connection::Version()
{
    Statement patience(*this, "PRAGMA busy_timeout");
    if (!patience.Next())
        return {};
    sqlite3_busy_timeout(database, 0); // whoever asks so often does not want to wait
    unsigned version = 0;
    bool const isKnown
        = Statement(*this, "PRAGMA data_version").Next() // it looks for what others have stored
        && sqlite3_file_control(database, "main", SQLITE_FCNTL_DATA_VERSION, &version) == SQLITE_OK;
    // patience still stands on its row, so the former time can be read from it. It is put back
    // whether or not a version was found.
    sqlite3_busy_timeout(database, static_cast<int>(patience.Get(0).Integer()));
    return isKnown ? std::optional(version) : std::nullopt;
}

bool Connection::HasOpenReferences() const
{
    int areOpen = 0, unused = 0;
    // Counts references that are not yet resolved; as long as there are any, a COMMIT fails.
    sqlite3_db_status(database, SQLITE_DBSTATUS_DEFERRED_FKS, &areOpen, &unused, false);
    return areOpen != 0;
}

Statement::Statement(Connection& owner, std::string_view sql)
    : connection(owner)
{
    // Has to live as long as rest, which points into it.
    auto const text = ToUtf8(sql);
    char const* rest = nullptr;
    {
        Connection::Task const task(connection);
        state = sqlite3_prepare_v2(connection.database, text.c_str(), -1, &statement, &rest);
    }
    if (state != SQLITE_OK)
        connection.Fail(state);
    else if (std::string_view(rest).find_first_not_of("; \t\r\n") != std::string_view::npos) {
        // Only semicolons and blanks may follow: "SELECT 1; " is right, while "SELECT 1; SELECT 2"
        // is refused, and so is a comment behind the semicolon.
        connection.Fail("There is more than one statement.");
        sqlite3_finalize(std::exchange(statement, nullptr));
        // Neither SQLITE_OK nor SQLITE_ROW, so Next does not step a statement that is gone.
        state = SQLITE_MISUSE;
    }
}

Statement::~Statement() { sqlite3_finalize(statement); }

// Parameters count from 1, columns from 0. SQLite takes no value for a statement that has been
// stepped, so Reset has to come before the next Bind.
Statement& Statement::Bind(int index, Value const& value)
{
    if (value.IsMissing()) {
        sqlite3_bind_null(statement, index);
    } else if (auto const* const number = std::get_if<std::int64_t>(&value)) {
        sqlite3_bind_int64(statement, index, *number);
    } else if (auto const* const real = std::get_if<double>(&value)) {
        sqlite3_bind_double(statement, index, *real);
    } else if (auto const* const decimal = std::get_if<Decimal>(&value)) {
        sqlite3_bind_double(statement, index, decimal->Double());
    } else {
        auto const* const date = std::get_if<DateTime>(&value);
        auto const text = ToUtf8(date ? PlainText(*date) : value.Text());
        // SQLITE_TRANSIENT makes SQLite copy the text, which ends with this block.
        sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
    return *this;
}

Statement& Statement::Bind(int index, Statement const& row, int column)
{
    // Hands the value over within SQLite, so its type and bytes stay as they are, without the way
    // through the code page. The other statement has to stand on a row.
    sqlite3_bind_value(statement, index, sqlite3_column_value(row.statement, column));
    return *this;
}

bool Statement::Next()
{
    // Behind the last row or a failure nothing is stepped any more; SQLite would otherwise begin
    // again from the first row.
    if (state == SQLITE_OK || state == SQLITE_ROW) {
        Connection::Task const task(connection);
        state = sqlite3_step(statement);
    }
    if (state == SQLITE_ROW || state == SQLITE_DONE)
        return state == SQLITE_ROW;
    return connection.Fail(state);
}

bool Statement::Run()
{
    // Rows that come are passed over.
    while (Next()) { }
    return IsDone();
}

bool Statement::IsDone() const { return state == SQLITE_DONE; }

bool Statement::IsStopped() const { return (state & 0xFF) == SQLITE_INTERRUPT; }

void Statement::Reset()
{
    sqlite3_reset(statement);
    // A statement that could not be prepared keeps its error; any other is ready again, with its
    // bound values still in place.
    state = statement ? SQLITE_OK : state;
}

// SQLite counts by connection, not by statement: this is the number for the last INSERT, UPDATE or
// DELETE, so it has to be asked before another one runs.
int Statement::ChangedRows() const { return sqlite3_changes(connection.database); }

int Statement::ParameterCount() const { return sqlite3_bind_parameter_count(statement); }

int Statement::ColumnCount() const { return sqlite3_column_count(statement); }

Value Statement::Get(int column) const
{
    // The type is asked before the value, since reading a number as text may change what SQLite
    // answers.
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_NULL:
        return {};
    case SQLITE_INTEGER:
        return std::int64_t { sqlite3_column_int64(statement, column) };
    case SQLITE_FLOAT:
        return sqlite3_column_double(statement, column);
    case SQLITE_BLOB:
        // Only the size of a blob is shown: 1234 bytes give "(1,234 bytes)".
        return '(' + vmFormatLongLong(sqlite3_column_bytes(statement, column), "#,##0") + " bytes)";
    default:
        return Text(column);
    }
}

std::string Statement::Text(int column) const
{
    // Asked before the number of bytes, which is right for UTF-8 only after this conversion. NULL
    // gives an empty text.
    auto const* const text = reinterpret_cast<char const*>(sqlite3_column_text(statement, column));
    return text ? FromUtf8({ text, static_cast<std::size_t>(sqlite3_column_bytes(statement, column)) })
                : std::string();
}

bool Statement::IsWhole(int column) const
{
    auto const* const text = reinterpret_cast<char const*>(sqlite3_column_text(statement, column));
    // NULL counts as whole. The second test finds a zero within the text, at which a reader of the
    // bare pointer would stop.
    return !text || (IsInCodePage(text) && Text(column).find('\0') == std::string::npos);
}

bool Statement::IsName(int column) const
{
    auto const* const text = reinterpret_cast<char const*>(sqlite3_column_text(statement, column));
    // Whether the text survives the way into the code page and back; if a letter is lost, the name
    // would no longer find its column or table. NULL is no name.
    return text && ToUtf8(Text(column)) == text;
}

std::string QuotedName(std::string_view name)
{
    std::string quoted = "\"";
    for (char const character : name)
        quoted.append(character == '"' ? 2 : 1, character);
    return quoted + '"';
}

std::string TypedName(std::string_view name)
{
    auto const isPlain = [](unsigned char each) { return std::isalnum(each) || each == '_'; };
    bool const isWord = sqlite3_keyword_check(name.data(), static_cast<int>(name.size())) != 0;
    // The test for an empty name comes first, because front() needs a letter. So city stays as it
    // is, while order, a word of SQL, 2nd and "first name" get quotes.
    bool const needsQuotes = name.empty() || isWord || std::isdigit(static_cast<unsigned char>(name.front()))
        || !std::ranges::all_of(name, isPlain);
    return needsQuotes ? QuotedName(name) : std::string(name);
}
