/*
 * Tests library files on a real file system: names and paths, damaged files, transactions, and
 * processes killed in the middle of a save. The fixture gives each test a fresh folder with one
 * library whose entry w_a.srw holds "old text". Save and Read open the library anew each time, so
 * they show what another opening sees while a test keeps a library or a transaction of its own.
 * Tests that count the files of a cut save do so before they read, because opening the library can
 * take that save back.
 */
#include "platform/libraries/Libraries.h"

#include "platform/CodePage.h"
#include "platform/libraries/FileStamp.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/values/Formats.h"
#include "tests/OtherProgram.h"

#include <pthread.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace fs = std::filesystem;

namespace {
std::string ReadFile(fs::path const& path)
{
    std::ifstream file(path, std::ios::binary);
    return { std::istreambuf_iterator<char>(file), {} };
}

void WriteFile(fs::path const& path, std::string_view content)
{
    std::ofstream(path, std::ios::binary) << content;
}

DateTime TeaTime() { return { CalendarDate { 2024, 5, 6 }, TimeOfDay { 17, 0, 1, 250 } }; }

// A folder with one library, "app.kvl", that holds the window w_a.
class Libraries : public testing::Test {
protected:
    Libraries()
    {
        fs::create_directories(folder);
        EXPECT_TRUE(vmCreateLibrary(path)) << LibraryFailure();
        EXPECT_TRUE(Save("old text")) << LibraryFailure();
    }
    // The clock and the code page outlive the test object, so what one test sets would otherwise
    // reach the next one.
    ~Libraries() override
    {
        SetClock(nullptr);
        SetCodePage(1252);
        fs::remove_all(folder);
    }

    bool Save(std::string_view text) const
    {
        auto const library = vmOpenLibrary(path, LibraryAccess::Write);
        return library && vmLibWriteEntry(*library, "w_a.srw", text);
    }
    std::string Read(std::string_view entry = "w_a.srw") const
    {
        auto const library = vmOpenLibrary(path, LibraryAccess::Read);
        return library ? vmLibReadEntry(*library, entry).value_or("(missing)") : LibraryFailure();
    }
    std::ptrdiff_t CountFiles() const
    {
        return std::distance(fs::directory_iterator(folder), fs::directory_iterator());
    }

    // The process id keeps test programs that run at the same time apart. It is taken once, so a
    // forked child works in its parent's folder. The path is built from this member, which
    // therefore must be declared first.
    fs::path const folder = fs::temp_directory_path() / ("korvane-libraries-" + std::to_string(getpid()));
    std::string const path = (folder / "app.kvl").string();
};

}

// The second bytes of some letters look like "@" and "\\".
TEST_F(Libraries, NamesAndPathsAreReadByCharacters)
{
    // In code page 932 "А" is 84 40 and "Ы" is 84 5C, and the bytes 40 and 5C alone are "@" and
    // "\". A search by bytes would find a form in "w_Архив.srw" and split "Ы.bmp" inside its first
    // letter.
    SetCodePage(932);
    EXPECT_FALSE(IsGridsheetOfForm(FromUtf8("w_Архив.srw")));
    EXPECT_EQ(FormOf(FromUtf8("f_Архив@1")), FromUtf8("f_Архив"));
    EXPECT_EQ(FolderOf(FromUtf8("/home/Ы дом/Ы.kvl")), FromUtf8("/home/Ы дом/"));
    EXPECT_EQ(FolderOf(FromUtf8("C:\\表\\表.bmp")), FromUtf8("C:\\表\\"));
    EXPECT_EQ(FolderOf(FromUtf8("Ы.bmp")), "");
}

TEST_F(Libraries, SourceAndStoredNameAreOneEntry)
{
    SetClock(TeaTime);
    auto const library = vmOpenLibrary(path, LibraryAccess::Write);
    ASSERT_TRUE(library) << LibraryFailure();
    // The length is given because the text holds a zero byte, where a plain literal would end: 11
    // characters, 2 for the line end, the zero and E4 make 15.
    std::string const text = std::string("global type\r\n\0\xE4", 15);
    ASSERT_TRUE(vmLibWriteEntry(*library, "W_Orders.win", text, "Orders of today"));
    // Writes the same entry under its other ending. No comment is passed, and the earlier one must
    // survive.
    ASSERT_TRUE(vmLibWriteEntry(*library, "w_orders.srw", text));
    ASSERT_TRUE(vmLibWriteEntry(*library, "w_orders.bin", std::as_bytes(std::span(text))));
    EXPECT_EQ(vmLibReadEntry(*library, "w_orders.WIN"), text);

    auto const info = vmLibGetEntryInfo(*library, "w_orders.win");
    ASSERT_TRUE(info);
    EXPECT_EQ(info->comment, "Orders of today");
    EXPECT_EQ(info->time.date, TeaTime().date);
    EXPECT_EQ(info->size, text.size());

    using Names = std::vector<std::string>;
    EXPECT_EQ(vmLibEnumEntries(*library, ".*"), (Names { "w_a.srw", "w_orders.bin", "w_orders.srw" }));
    EXPECT_EQ(vmLibEnumEntries(*library, ".srw$"), (Names { "w_a.srw", "w_orders.srw" }));
    EXPECT_EQ(vmLibEnumEntries(*library, ".win$"), (Names { "w_a.win", "w_orders.win" }));

    ASSERT_TRUE(vmLibDeleteEntry(*library, "w_orders.win"));
    // Deleting what is already gone counts as success, and the binary part is an entry of its own
    // that stays.
    EXPECT_TRUE(vmLibDeleteEntry(*library, "w_orders.win"));
    EXPECT_FALSE(vmFindLibraryEntry(*library, "w_orders.srw"));
    EXPECT_TRUE(vmFindLibraryEntry(*library, "w_orders.bin"));
}

// Developers have such files, whatever becomes of the program.
TEST_F(Libraries, StoredOnesStayReadable)
{
    auto const stored = (folder / "stored.kvl").string();
    sqlite3* database = nullptr;
    sqlite3_open(stored.c_str(), &database);
    // The key is the name in lower case, while the name column keeps its capital. A name written
    // in other case, such as "W_B.srw", must still find the entry.
    EXPECT_EQ(sqlite3_exec(database, R"(PRAGMA application_id = 1263946801; PRAGMA user_version = 1252;
        CREATE TABLE entries (key BLOB PRIMARY KEY, name BLOB, comment BLOB, time BLOB, content BLOB);
        INSERT INTO entries VALUES (CAST('w_b.srw' AS BLOB), CAST('W_b.srw' AS BLOB), CAST('mine' AS BLOB),
            CAST('2024-05-06 17:00:01' AS BLOB), CAST('text' AS BLOB)))",
                  nullptr, nullptr, nullptr),
        SQLITE_OK);
    sqlite3_close(database);
    auto const library = vmOpenLibrary(stored, LibraryAccess::Write);
    ASSERT_TRUE(library) << LibraryFailure();
    EXPECT_EQ(vmLibReadEntry(*library, "W_B.srw"), "text");
    EXPECT_EQ(vmLibGetEntryInfo(*library, "w_b.srw")->comment, "mine");
}

// No library was looked at under this name: that takes a thread.
TEST_F(Libraries, AreReadWhenThereAreTooManyThreads)
{
    pthread_attr_t usual, tooLarge;
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&tooLarge);
    // A stack of 2^46 bytes, 64 TiB, is more than can be had, so that starting a thread with
    // default attributes fails. The setting belongs to the whole process and has to be put back at
    // the end.
    pthread_attr_setstacksize(&tooLarge, std::size_t(1) << 46);
    pthread_setattr_default_np(&tooLarge);
    fs::rename(path, path + "2");
    EXPECT_TRUE(vmOpenLibrary(path + "2", LibraryAccess::Read)) << LibraryFailure();
    pthread_setattr_default_np(&usual);
}

TEST_F(Libraries, AStepIsWrittenWholeOrNotAtAll)
{
    auto const library = vmOpenLibrary(path, LibraryAccess::Write);
    {
        // Save joins this transaction although it opens the library itself. Without a Commit, the
        // end of the scope takes its text back.
        LibraryTransaction abandoned(*library);
        ASSERT_TRUE(Save("never meant")); // through an opening of its own
        EXPECT_EQ(Read(), "never meant");
    }
    EXPECT_EQ(Read(), "old text");

    LibraryTransaction save(*library);
    ASSERT_TRUE(Save("new text"));
    {
        // The inner part ends without a Commit, so its "half" goes, while the outer one still
        // keeps what was saved before it.
        LibraryTransaction abandonedPart(*library);
        ASSERT_TRUE(vmLibWriteEntry(*library, "w_a.bin", "half"));
    }
    ASSERT_TRUE(save.Commit());
    EXPECT_EQ(Read(), "new text");
    EXPECT_EQ(Read("w_a.bin"), "(missing)");
}

TEST_F(Libraries, AnUnusableFileIsRefusedWithItsReasonAndStaysAsItIs)
{
    auto const good = ReadFile(path);
    auto damaged = good;
    // The pages are 4096 bytes long, so this hits the start of the second page and leaves SQLite's
    // header whole.
    std::fill(damaged.begin() + 4096, damaged.begin() + 4200, 'x');
    auto other = good;
    // Byte 68 starts the application id in SQLite's header.
    other[68] = 'X';
    auto endless = good; // the list of its tables may lead to itself
    // Byte 100, right behind the header, is the type of the first page's tree node. 5 says that
    // the list of tables goes on in child pages, so other bytes are now taken for page numbers.
    endless[100] = 5;
    struct {
        char const* what;
        std::string content;
        char const* reason;
    } const cases[] = {
        { "empty", "", "is no library" },
        { "text", std::string(5000, 'a'), "is no library" },
        { "another program's data", other, "is no library" },
        { "a list of tables on other pages", endless, "is no library" },
        { "cut off", good.substr(0, good.size() - 4096), "is damaged" },
        { "overwritten", damaged, "is damaged" },
    };
    for (auto const& c : cases) {
        WriteFile(path, c.content);
        EXPECT_FALSE(Save("text")) << c.what;
        EXPECT_NE(LibraryFailure().find(c.reason), std::string::npos) << c.what << ": " << LibraryFailure();
        EXPECT_EQ(ReadFile(path), c.content) << c.what;
        EXPECT_EQ(CountFiles(), 1) << c.what;
    }

    constexpr auto entries = "DROP TABLE entries; CREATE TABLE entries (key BLOB PRIMARY KEY, name BLOB%s, "
                             "comment BLOB, time BLOB, content BLOB%s)";
    // SQLite accepts each of these statements, so it takes a look at the structure to refuse the
    // result. The first has a computed column of a billion bytes, the second would drop a row when
    // another gets the same name, the third builds a huge text at each insert, and the last takes
    // the name under which SQLite lists its tables.
    for (auto const& strange : { FormatText(entries, "", " AS (zeroblob(1000000000))"),
             FormatText(entries, " UNIQUE ON CONFLICT REPLACE", ""),
             FormatText(entries, "", " CHECK (length(hex(zeroblob(500000000))))"),
             std::string("CREATE TABLE pragma_table_list (schema)") }) {
        WriteFile(path, good);
        sqlite3* database = nullptr;
        sqlite3_open(path.c_str(), &database);
        EXPECT_EQ(sqlite3_exec(database, strange.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << strange;
        sqlite3_close(database);
        EXPECT_FALSE(vmOpenLibrary(path, LibraryAccess::Read)) << strange;
        EXPECT_NE(LibraryFailure().find("is damaged"), std::string::npos) << LibraryFailure();
    }

    WriteFile(path, good);
    SetCodePage(932);
    EXPECT_FALSE(vmOpenLibrary(path, LibraryAccess::Read));
    EXPECT_NE(LibraryFailure().find("code page 1252"), std::string::npos) << LibraryFailure();
    SetCodePage(1252);

    fs::permissions(path, fs::perms::owner_read);
    EXPECT_EQ(Read(), "old text");
    EXPECT_FALSE(Save("text"));
    EXPECT_NE(LibraryFailure().find("read-only"), std::string::npos) << LibraryFailure();

    EXPECT_FALSE(vmCreateLibrary(path));
    EXPECT_FALSE(vmCreateLibrary((folder / "missing" / "b.kvl").string()));
    EXPECT_TRUE(LibraryFailure().starts_with("There is no folder")) << LibraryFailure();
    EXPECT_FALSE(vmCreateLibrary((folder / "a;b.kvl").string()));
    EXPECT_FALSE(vmOpenLibrary((folder / "b.kvl").string(), LibraryAccess::Read));
    EXPECT_EQ(ReadFile(path), good);
    EXPECT_EQ(CountFiles(), 1);
}

TEST_F(Libraries, AListThatLeadsToItselfEnds)
{
    // Places in a page of SQLite's trees: byte 0 is the type, 2 for an inner page of an index; the
    // number of the last child is at 8, and the places of the cells start at 12.
    constexpr std::size_t pageSize = 4096, indexOfPages = 2, lastPageAt = 8, firstCellAt = 12;
    {
        auto const library = vmOpenLibrary(path, LibraryAccess::Write);
        LibraryTransaction step(*library);
        for (int number = 0; number < 900; ++number)
            ASSERT_TRUE(vmLibWriteEntry(*library, FormatText("w_%i.srw", number), ""));
        ASSERT_TRUE(step.Commit());
    }
    auto content = ReadFile(path);
    std::size_t page = pageSize;
    while (page < content.size() && content[page] != indexOfPages)
        page += pageSize;
    ASSERT_LT(page, content.size());
    auto const byte = [&](std::size_t at) { return static_cast<unsigned char>(content[page + at]); };
    // The first cell's place is two bytes, the high one first: 0F A0 is 15 * 256 + 160 = 4000. A
    // cell starts with the four bytes of its child's page number. Written over the last child,
    // they lead the walk back to the first names.
    content.replace(
        page + lastPageAt, 4, content, page + byte(firstCellAt) * 256u + byte(firstCellAt + 1), 4);
    WriteFile(path, content);

    auto const library = vmOpenLibrary(path, LibraryAccess::Read);
    ASSERT_TRUE(library) << LibraryFailure();
    // The library holds 901 entries, these 900 and w_a.srw. The opening succeeds, and the damage
    // is reported by the listing, which has to stop early.
    EXPECT_LT(vmLibEnumEntries(*library, ".*").size(), 901);
    EXPECT_NE(LibraryFailure().find("is damaged"), std::string::npos) << LibraryFailure();
}

// Such a journal is SQLite's for files that have another header, and it would look at nothing but its name.
TEST_F(Libraries, AWriteAheadLogOfAnotherFileIsPutAside)
{
    auto const copy = (folder / "copy.kvl").string(), log = path + "-wal";
    fs::copy_file(path, copy);
    sqlite3* other = nullptr;
    sqlite3_open(copy.c_str(), &other);
    EXPECT_EQ(
        sqlite3_exec(other, "PRAGMA journal_mode = wal; DELETE FROM entries", nullptr, nullptr, nullptr),
        SQLITE_OK);
    // Copied while the other connection is open: closing the last one moves the log into its
    // database and removes it. If SQLite took this log for ours, the entries would be gone.
    fs::copy_file(copy + "-wal", log);
    sqlite3_close(other);
    EXPECT_EQ(Read(), "old text");
    EXPECT_FALSE(fs::exists(log));
    EXPECT_TRUE(fs::exists(log + ".old"));
}

TEST_F(Libraries, AWriteThatCannotBeMadeNowLosesNothing)
{
    {
        OtherProgram const busy([&](int ready) {
            auto const library = vmOpenLibrary(path, LibraryAccess::Write);
            LibraryTransaction const save(*library);
            Tell(ready);
            pause();
        });
        EXPECT_EQ(Read(), "old text");
        EXPECT_FALSE(Save("new text"));
        EXPECT_NE(LibraryFailure().find("in use"), std::string::npos) << LibraryFailure();
    }
    EXPECT_EQ(Read(), "old text");

    // A disk that fills up in the middle, and a caller that goes on writing.
    auto const library = vmOpenLibrary(path, LibraryAccess::Write);
    // A write beyond the limit then fails with an error; by default the signal would kill the test
    // program.
    auto const oldSignal = std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit {};
    getrlimit(RLIMIT_FSIZE, &limit);
    rlimit const small { 100'000, limit.rlim_max };
    {
        LibraryTransaction save(*library);
        EXPECT_TRUE(vmLibWriteEntry(*library, "w_a.srw", std::string(1'000'000, 'n')));
        // The limit comes after the write, which is accepted, so that it is the Commit that fails.
        // Just the soft limit is lowered, so that it can be raised again.
        setrlimit(RLIMIT_FSIZE, &small);
        EXPECT_FALSE(save.Commit());
        EXPECT_FALSE(LibraryFailure().empty());
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    // Forked children inherit an ignored signal, and the tests of killed saves count on dying by
    // it.
    std::signal(SIGXFSZ, oldSignal);
    EXPECT_EQ(Read(), "old text");
    EXPECT_TRUE(Save("new text")) << LibraryFailure();
    EXPECT_EQ(Read(), "new text");
    EXPECT_EQ(CountFiles(), 1);
}

// The object and its binary part are saved in one step, so they always are of the same age. The system kills
// a program at the byte where one of its files would grow beyond the limit.
TEST_F(Libraries, AKilledSaveLeavesTheOldObjectOrTheNewOne)
{
    // Each text is stored twice, so the old file is above 400,000 bytes and the new one above
    // 2,000,000. The limits cut the save at different depths, and only the last case lets it
    // finish.
    std::string const oldText(200'000, 'o'), newText(1'000'000, 'n');
    auto const save = [&](std::string_view text) {
        auto const library = vmOpenLibrary(path, LibraryAccess::Write);
        LibraryTransaction step(*library);
        return vmLibWriteEntry(*library, "w_a.srw", text) && vmLibWriteEntry(*library, "w_a.bin", text)
            && step.Commit();
    };
    ASSERT_TRUE(save(oldText));
    struct {
        rlim_t limit;
        std::string const& left;
    } const cases[] = { { 5'000, oldText }, { 300'000, oldText }, { 500'000, oldText },
        { 1'200'000, oldText }, { 2'000'000, oldText }, { RLIM_INFINITY, newText } };
    for (auto const& [limit, left] : cases) {
        pid_t const process = fork();
        if (process == 0) {
            rlimit reach {};
            getrlimit(RLIMIT_FSIZE, &reach);
            reach.rlim_cur = std::min(limit, reach.rlim_max);
            setrlimit(RLIMIT_FSIZE, &reach);
            // The child must leave here: going on would run the rest of the test, and the
            // fixture's clean-up, a second time.
            _exit(save(newText) ? 0 : 1);
        }
        int end = 0;
        waitpid(process, &end, 0);
        EXPECT_EQ(WIFSIGNALED(end), limit != RLIM_INFINITY) << limit;
        // The journal of a killed save lies here until the next opening uses it, so this count has
        // to come before the Read.
        EXPECT_EQ(CountFiles(), limit == RLIM_INFINITY ? 1 : 2) << "what takes the save back, at " << limit;
        EXPECT_EQ(Read(), left) << limit;
        EXPECT_EQ(Read("w_a.bin"), left) << limit;
    }
    EXPECT_EQ(CountFiles(), 1);
}

TEST_F(Libraries, PathsLeadToOneFileHoweverTheyAreWritten)
{
    auto const written = folder.string() + "\\APP.kvl";
    EXPECT_TRUE(vmFileExists(written));
    EXPECT_TRUE(IsSameLibrary(written, path));
    fs::create_symlink("app.kvl", folder / "link.kvl");
    EXPECT_TRUE(IsSameLibrary((folder / "link.kvl").string(), path));
    EXPECT_FALSE(vmCreateLibrary((folder / "link.kvl").string()));

    EXPECT_FALSE(IsSameLibrary((folder / "b.kvl").string(), (folder / "c.kvl").string()));
    EXPECT_FALSE(vmCreateLibrary((folder / "APP.kvl").string()));
    fs::copy_file(path, folder / "APP.kvl"); // an exact name is a file of its own
    EXPECT_FALSE(IsSameLibrary((folder / "APP.kvl").string(), path));

    // The code page lacks the letters of both folders, so that they look the same.
    for (auto const& [name, file] :
        { std::pair("\xCE\x91\xCE\xB2", "in_a.kvl"), { "\xCE\x93\xCE\xB4", "in_b.kvl" } }) {
        fs::create_directories(folder / name);
        fs::copy_file(path, folder / name / file);
        EXPECT_TRUE(vmFileExists(FromUtf8((folder / name / file).string()))) << file;
    }
    EXPECT_FALSE(vmFileExists((folder / "??" / "in_c.kvl").string()));
    fs::copy_file(path, folder / "\xCE\x91\xCE\xB2" / "in_b.kvl");
    EXPECT_FALSE(vmOpenLibrary((folder / "??" / "in_b.kvl").string(), LibraryAccess::Read));
    EXPECT_NE(LibraryFailure().find("one of several files"), std::string::npos) << LibraryFailure();

    // Replaced behind our back: what is written now would be lost with the old file.
    auto const library = vmOpenLibrary(path, LibraryAccess::Write);
    // The open library still belongs to the old file, which has lost its name. The write must
    // fail, and the last check shows that the new file did not get it either.
    fs::rename(folder / "APP.kvl", path);
    EXPECT_FALSE(vmLibWriteEntry(*library, "w_b.srw", "text"));
    EXPECT_NE(LibraryFailure().find("replaced"), std::string::npos) << LibraryFailure();
    EXPECT_EQ(Read("w_b.srw"), "(missing)");
}

// Else a part of what belongs together would be in the new file, and the rest nowhere.
TEST_F(Libraries, AStepGoesIntoNoOtherFile)
{
    auto const library = vmOpenLibrary(path, LibraryAccess::Write);
    fs::copy_file(path, folder / "restored.kvl");
    // The transaction is on the old file, while Save opens the new one by the same path. Once the
    // step has ended, Save may write there.
    fs::rename(folder / "restored.kvl", path);
    {
        LibraryTransaction step(*library);
        EXPECT_FALSE(Save("new text"));
        EXPECT_NE(LibraryFailure().find("replaced"), std::string::npos) << LibraryFailure();
    }
    EXPECT_TRUE(Save("new text")) << LibraryFailure();
}

// Else its names are read anew for each object that somebody looks for.
TEST_F(Libraries, AreRememberedAlsoWhenTheClockWasSetBack)
{
    auto stamp = FileStamp::Of(path);
    stamp->changed += 3'600'000'000'000;
    EXPECT_TRUE(stamp->IsReliable());
}

TEST_F(Libraries, TextFilesBecomeEntries)
{
    auto const texts = folder / "texts";
    fs::create_directories(texts);
    // The header line names the entry and is not kept; the name of the text file does not count. A
    // lone line feed becomes CR LF, and the CR LF of the second text stays single.
    WriteFile(texts / "one", "$KVExportHeader$w_one.srw\nglobal type w_one from window\nend type\n");
    WriteFile(texts / "two", "$KVExportHeader$m_two.srm\r\nforward\r\n");
    ASSERT_TRUE(ImportLibrary(texts.string(), path)) << LibraryFailure();
    EXPECT_EQ(Read("w_one.win"), "global type w_one from window\r\nend type\r\n");
    EXPECT_EQ(Read("m_two.srm"), "forward\r\n");

    WriteFile(texts / "three", "no header\r\n");
    // A good change beside a bad file: if texts were written as they are read, this one could get
    // in before "three" fails.
    WriteFile(texts / "one", "$KVExportHeader$w_one.srw\nchanged\n");
    EXPECT_FALSE(ImportLibrary(texts.string(), path));
    EXPECT_NE(LibraryFailure().find("three"), std::string::npos) << LibraryFailure();
    EXPECT_EQ(Read("w_one.win"), "global type w_one from window\r\nend type\r\n");
    EXPECT_FALSE(ImportLibrary(texts.string(), (folder / "new.kvl").string()));
    EXPECT_FALSE(fs::exists(folder / "new.kvl"));
}

TEST_F(Libraries, ANewLibraryIsThereWholeOrNotAtAll)
{
    auto const texts = folder / "texts", made = folder / "new.kvl";
    fs::create_directories(texts);
    for (auto const* const name : { "w_a", "w_b", "w_c" })
        WriteFile(texts / name,
            std::string("$KVExportHeader$") + name + ".srw\n" + std::string(100'000, 'x') + "\n");
    for (rlim_t const limit : { 20'000, 150'000 }) {
        pid_t const process = fork();
        if (process == 0) {
            rlimit reach {};
            getrlimit(RLIMIT_FSIZE, &reach);
            reach.rlim_cur = limit;
            setrlimit(RLIMIT_FSIZE, &reach);
            _exit(ImportLibrary(texts.string(), made.string()));
        }
        int end = 0;
        waitpid(process, &end, 0);
        EXPECT_TRUE(WIFSIGNALED(end)) << limit;
        // Nothing may stand under the final name, not even a part that would pass for a library.
        // What the killed runs left must not hinder the import that follows either.
        EXPECT_FALSE(fs::exists(made)) << limit;
    }
    ASSERT_TRUE(ImportLibrary(texts.string(), made.string())) << LibraryFailure();
    EXPECT_EQ(vmLibEnumEntries(*vmOpenLibrary(made.string(), LibraryAccess::Read), ".*").size(), 3u);
}

// Taking the save back needs the right to write. A program of another user has it no more than this one.
TEST_F(Libraries, ASaveThatWasCutOffIsToldToThoseWhoMayOnlyRead)
{
    std::string const text(1'000'000, 'n');
    pid_t const process = fork();
    if (process == 0) {
        rlimit const reach { 300'000, 300'000 };
        setrlimit(RLIMIT_FSIZE, &reach);
        _exit(Save(text) ? 0 : 1);
    }
    waitpid(process, nullptr, 0);
    ASSERT_EQ(CountFiles(), 2);
    fs::permissions(folder, fs::perms { 0755 });
    for (auto const& file : fs::directory_iterator(folder))
        fs::permissions(file, fs::perms { 0444 });
    OtherProgram const reader([&](int told) {
        constexpr uid_t nobody = 65534;
        // File permissions do not bind root, so a test run by root becomes another user first;
        // anybody else is bound already.
        bool const isOther = getuid() != 0 || setuid(nobody) == 0;
        bool const isTold = !vmOpenLibrary(path, LibraryAccess::Read)
            && LibraryFailure().find("was cut off") != std::string::npos;
        EXPECT_TRUE(isOther && isTold) << LibraryFailure();
        if (isOther && isTold)
            Tell(told);
    });
    // With the right to write restored, the next opening can undo the cut save.
    fs::permissions(path, fs::perms::owner_all);
    EXPECT_EQ(Read(), "old text");
}
