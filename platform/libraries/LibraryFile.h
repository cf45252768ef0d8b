#pragma once

#include "platform/Ref.h"
#include "platform/libraries/FileStamp.h"

#include <functional>
#include <initializer_list>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

// One library file. All openings in this program share one of these, and with it one transaction. One program
// at a time can write. Others read meanwhile, and only wait while the result goes to the disk.
class LibraryFile {
public:
    static Ref<LibraryFile> Open(std::string const& path); // null: see LibraryFailure
    static bool Create(std::string const& path);
    // By what `write` puts into the file of which it gets the name.
    static bool CreateWhole(std::string const& path, std::function<bool(std::string const&)> const& write);

    ~LibraryFile();
    LibraryFile(LibraryFile const&) = delete;
    LibraryFile& operator=(LibraryFile const&) = delete;

    // Also looks for damage when others have changed the file: a write could make it worse.
    bool CanWrite();

    // Steps can lie within each other; the outermost one reaches the disk.
    void Begin();
    bool End(bool keep);
    void WhenStored(std::function<void()>); // never, when the step that is open is given up

    using Identity = std::pair<std::uint64_t, std::uint64_t>; // device and number of the file

private:
    friend class LibraryQuery;
    static std::optional<Identity> IdentityOf(std::string const& path);

    int Noted(int code) const; // gives the code back, and remembers that others have locked the file
    bool IsKnownToBeLocked() const;
    void RememberAsSound() const;
    bool IsKnownToBeSound() const;

    LibraryFile(std::string const& path, Identity);
    bool Connect();
    bool HasEntries();
    bool IsStepAlive() const; // a full disk makes SQLite give up the whole transaction
    bool Run(char const* sql);
    bool Fail(int code) const;

    std::string path;
    Identity identity;
    sqlite3* database = nullptr;
    std::map<std::string, sqlite3_stmt*> idle; // statements, until they are needed again
    int depth = 0;

    struct Waiting {
        int depth;
        std::function<void()> action;
    };
    std::vector<Waiting> whenStored;
};

// One statement with its values. A failure is in LibraryFailure.
class LibraryQuery {
public:
    using Values = std::initializer_list<std::optional<std::string_view>>;

    LibraryQuery(LibraryFile&, char const* sql, Values = {});
    ~LibraryQuery();
    LibraryQuery(LibraryQuery const&) = delete;
    LibraryQuery& operator=(LibraryQuery const&) = delete;

    bool Next(); // to the next row
    bool Run(); // to the end
    std::string Text(int column) const;
    void FailDamaged(); // SQLite has not noticed

private:
    LibraryFile& file;
    sqlite3_stmt* statement = nullptr;
    int state = 0;
};

bool FailLibrary(std::string reason); // false
bool IsLibraryLocked(); // why the last call failed: another program has locked it, for a moment or longer
