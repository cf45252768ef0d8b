/*
 * Checks that the settings file keeps what is stored through restarts, odd characters, other
 * programs, edits by hand, links and missing rights. Several Settings objects on one file play
 * several programs; where writes have to overlap, forked processes do it. Some tests go through an
 * Environment instead, in which the Settings object has to be registered as a service before the
 * sys functions are called.
 */
#include "platform/system/Settings.h"

#include "platform/Log.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/libraries/KeptWork.h"
#include "platform/system/libraries/LibraryList.h"
#include "tests/runtime/TestLibrary.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace {

// Each in a process of its own, all at the same time.
void RunPrograms(int count, auto const& run)
{
    std::vector<pid_t> running;
    for (int program = 0; program < count; ++program) {
        running.push_back(fork());
        // fork gives 0 in the child, which does its part and leaves by _exit. If it went on, it
        // would fork children of its own, and the fixture's destructor would remove the folder
        // that the others are using.
        if (running.back() != 0)
            continue;
        run(program);
        _exit(0);
    }
    // Only after the last one has ended may the caller judge what is in the file.
    for (pid_t const program : running)
        waitpid(program, nullptr, 0);
}

class SettingsTest : public testing::Test {
protected:
    // Removes what an earlier process with the same number may have left. The folder is not
    // created here, so storing has to make it, and "new" within it.
    SettingsTest() { std::filesystem::remove_all(folder); }
    ~SettingsTest() override { std::filesystem::remove_all(folder); }

    // Has to be declared before file, which is built from it. The number is asked for before any
    // fork, so children share the path of their parent.
    std::filesystem::path const folder
        = std::filesystem::temp_directory_path() / ("settings-" + std::to_string(getpid()));
    std::string const file = folder / "new" / "settings";
};

TEST_F(SettingsTest, SurviveARestart)
{
    // The last case has in its three parts what could be mistaken for the syntax of the file:
    // brackets, equals signs, backslashes, line ends, and blanks around the value. Its byte \xE4
    // is not valid UTF-8 where it stands.
    struct {
        std::string_view section, key, value;
    } const cases[] = {
        { "Window", "GridX", "8" },
        { "Layout\\Default", "Window", "KVTV{0 KVTR{0 WSL{0 }100 }70 }" },
        { "kv", "empty", "" },
        { "a=b]\n", "[c=\\d", " \xE4\r\n=\\n " },
    };
    // A new object for each value, so every write has to keep what the earlier ones stored.
    for (auto const& c : cases)
        Settings(file).Set(c.section, c.key, c.value);
    Settings again(file);
    for (auto const& c : cases)
        EXPECT_EQ(again.Get(c.section, c.key), c.value) << c.key;
    // Sections and keys are found in any case. A stored empty value is not the same as a missing
    // one, which gives nullopt.
    EXPECT_EQ(again.Get("KV", "Empty"), "");
    EXPECT_EQ(again.Get("KV", "other"), std::nullopt);
    // The settings are alone in their folder: writing leaves no temporary file beside them.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder / "new"), {}), 1);
}

TEST_F(SettingsTest, KeepWhatAnotherProgramStored)
{
    // Both exist before anything is stored, so each has to notice what the other writes later. The
    // small "window" must also end up in the section that "Window" finds.
    Settings first(file), second(file);
    first.Set("Window", "GridX", "4");
    second.Set("window", "GridY", "5");
    EXPECT_EQ(first.Get("Window", "GridY"), "5");
    EXPECT_EQ(Settings(file).Get("Window", "GridX"), "4");
    EXPECT_EQ(Settings(file).Get("Window", "GridY"), "5");
}

// Each of them reads the file, changes one line and writes all.
TEST_F(SettingsTest, KeepWhatSeveralProgramsStoreAtOnce)
{
    constexpr int programs = 4, settings = 30;
    RunPrograms(programs, [&](int program) {
        Settings own(file);
        for (int i = 0; i < settings; ++i)
            own.Set("Program " + std::to_string(program), std::to_string(i), "stored");
    });
    Settings stored(file);
    // The negation gives 1 for each setting that is missing. With 4 programs and 30 settings the
    // worst is 120, reported as one number instead of 120 failures.
    int lost = 0;
    for (int program = 0; program < programs; ++program)
        for (int i = 0; i < settings; ++i)
            lost += !stored.Get("Program " + std::to_string(program), std::to_string(i));
    EXPECT_EQ(lost, 0);
}

// The desktop ends, and with it all programs. The next start tells what each of them has kept.
TEST_F(SettingsTest, NameAllWorkThatWasKept)
{
    constexpr int programs = 4, objects = 5;
    TestLibrary const library;
    RunPrograms(programs, [&](int program) {
        Settings own(file);
        Runtime runtime;
        runtime.libraryList = { library.path };
        Environment environment { runtime, {} };
        environment.services.RegisterService<Settings>(own);
        KeptWork::Object const object { "w_" + std::to_string(program), library.path, true };
        // The same object each time, and still each call has to add a line of its own: 4 programs
        // with 5 calls make 20.
        for (int i = 0; i < objects; ++i)
            KeptWork(environment).Keep(object, [](SaveChoice const&) { return true; });
        // Each program adds a path that ends in its own number, so a list written over by another
        // program shows which entry was lost.
        AddLibrary(environment, library.path + std::to_string(program));
    });
    Settings stored(file);
    auto const told = stored.Get("Shell", "Kept Work").value_or("");
    EXPECT_EQ(std::ranges::count(told, '\n'), programs * objects) << told;
    auto const libraries = stored.Get("Shell", "Library").value_or("");
    for (int program = 0; program < programs; ++program)
        EXPECT_NE(libraries.find(library.path + std::to_string(program)), std::string::npos) << libraries;
}

// Else a library would be gone after the program has used another code page once.
TEST_F(SettingsTest, KeepLettersThatTheCodePageLacks)
{
    {
        // In code page 1252 the byte \xFC is the letter ü, which 932 does not have.
        Settings settings(file);
        settings.Set("Shell", "Library", "/B\xFCro/a.kvl;/b.kvl");
        settings.Set("Shell", "Saved Library", "/B\xFCro/a.kvl");
    }
    SetCodePage(932);
    Settings settings(file);
    Runtime runtime;
    Environment environment { runtime, {} };
    environment.services.RegisterService<Settings>(settings);
    AddLibrary(environment, "/c.kvl");
    RemoveLibrary(environment, "/b.kvl");
    // The letter can only be shown as a question mark here, although adding and removing have just
    // rewritten the list. That mark must not reach the file: back in 1252 the first entry has its
    // ü again, and only /b.kvl has made way for /c.kvl.
    EXPECT_EQ(settings.Get("Shell", "Library"), "/B?ro/a.kvl;/c.kvl");
    SetCodePage(1252);
    EXPECT_EQ(Settings(file).Get("Shell", "Library"), "/B\xFCro/a.kvl;/c.kvl");
    // Nobody has set this one under the other code page, but it must also survive the changes to
    // the file.
    EXPECT_EQ(Settings(file).Get("Shell", "Saved Library"), "/B\xFCro/a.kvl");
}

TEST_F(SettingsTest, ReadWhatAnEditorOfAnotherSystemHasWritten)
{
    std::filesystem::create_directories(folder / "new");
    // Begins with the UTF-8 byte order mark and ends its lines with CR LF. If the mark were taken
    // as text, the first line would not start with a bracket and GridX would belong to no section.
    std::ofstream(file) << "\xEF\xBB\xBF[Window]\r\nGridX=4\r\n\r\n[Shell]\r\nWindow=1 2\r\n";
    Settings settings(file);
    EXPECT_EQ(settings.Get("Window", "GridX"), "4");
    EXPECT_EQ(settings.Get("Shell", "Window"), "1 2");
    settings.Set("Window", "GridY", "5");
    // Read as binary to see the line ends as they are. One Set has dropped the mark, the carriage
    // returns and the empty line, and Window now stands after Shell.
    std::ifstream written(file, std::ios::binary);
    EXPECT_EQ(std::string(std::istreambuf_iterator<char>(written), {}),
        "[Shell]\nWindow=1 2\n[Window]\nGridX=4\nGridY=5\n");
}

// Whoever takes a line out wants to have what is usual.
TEST_F(SettingsTest, DoNotBringBackWhatSomebodyHasTakenOut)
{
    Settings settings(file);
    settings.Set("Shell", "Code Page", "932");
    // Replaces the whole file behind the object's back. The object has had the code page in hand,
    // so the next Set must start from the file and not from what it remembers.
    std::ofstream(file) << "[Window]\nGridX=4\n";
    settings.Set("Window", "GridY", "5");
    EXPECT_EQ(Settings(file).Get("Shell", "Code Page"), std::nullopt);
    // Opening the file this way cuts it to nothing. An empty file does not count as all settings
    // taken out, so the values known before still hold.
    std::ofstream { file }; // an editor begins to write
    EXPECT_EQ(settings.Get("Window", "GridX"), "4");
}

TEST_F(SettingsTest, MayLieElsewhereBehindALink)
{
    Settings(file).Set("Window", "GridX", "4");
    // The link's target is relative to the folder of the link, so "../kept" leads from "new" to
    // the file just moved.
    std::filesystem::rename(file, folder / "kept");
    std::filesystem::create_symlink("../kept", file);
    Settings(file).Set("Window", "GridX", "5");
    // Putting a fresh file in place of the link would fail here, and the target would still say 4.
    EXPECT_TRUE(std::filesystem::is_symlink(file));
    EXPECT_EQ(Settings(folder / "kept").Get("Window", "GridX"), "5");
}

TEST_F(SettingsTest, LastForTheRunWhenTheyCannotBeStored)
{
    // Static, so that the lambda can reach it without a capture.
    static std::string log;
    SetLog([](std::string_view line) { log += line; });
    std::filesystem::create_directories(folder);
    // With a plain file in the place of the folder, no user can create the settings, not even the
    // administrator.
    std::ofstream(folder / "new") << "a file where the folder should be";
    Settings settings(file);
    settings.Set("Window", "GridX", "4");
    EXPECT_EQ(settings.Get("Window", "GridX"), "4");
    EXPECT_NE(log.find(file), std::string::npos);
    // Otherwise the log lines of later tests would still be added here.
    SetLog(nullptr);
}

// Somebody has started the program as the administrator, and the settings are that one's since.
TEST_F(SettingsTest, OfAnotherUserStay)
{
    Settings(file).Set("Shell", "Library", "app.kvl");
    // The file may not be read, but anybody may put files into its folder. Replacing the file
    // would therefore succeed and lose what it holds, which must not happen.
    std::filesystem::permissions(file, std::filesystem::perms::none);
    std::filesystem::permissions(folder / "new", std::filesystem::perms::all);
    constexpr uid_t nobody = 65534;
    // Kept for the way back. Only the effective user is changed, so the process may return to it;
    // for anybody but the administrator the call changes nothing.
    auto const user = geteuid();
    ASSERT_EQ(seteuid(user == 0 ? nobody : user), 0); // the administrator may read everything
    Settings settings(file);
    EXPECT_FALSE(settings.CanWrite());
    settings.Set("Window", "GridX", "4");
    EXPECT_EQ(settings.Get("Window", "GridX"), "4");
    // The rights of the file can be changed only by its owner or the administrator, so this comes
    // first.
    ASSERT_EQ(seteuid(user), 0);
    std::filesystem::permissions(file, std::filesystem::perms::owner_read);
    EXPECT_EQ(Settings(file).Get("Shell", "Library"), "app.kvl");
}

TEST_F(SettingsTest, GiveNumbersAndWhatIsSaidOtherwise)
{
    Settings settings(file);
    Runtime runtime;
    Environment environment { runtime, {} };
    environment.services.RegisterService<Settings>(settings);
    sysSetSetting(environment, "Window", "GridX", "-12");
    sysSetSetting(environment, "Window", "Font", "12 pt");
    sysSetSetting(environment, "Window", "Empty", "");

    // The default serves for a missing key and also for a text that is not a number as a whole:
    // "12 pt" gives 8 and not 12.
    EXPECT_EQ(sysGetSettingInt(environment, "window", "gridx", 8), -12);
    EXPECT_EQ(sysGetSettingInt(environment, "Window", "Font", 8), 8);
    EXPECT_EQ(sysGetSettingInt(environment, "Window", "None", 8), 8);
    // An empty text counts as stored, so the default is used only for the missing key.
    EXPECT_EQ(sysGetSettingString(environment, "Window", "Empty", "x"), "");
    EXPECT_EQ(sysGetSettingString(environment, "Window", "None", "x"), "x");
}

// Two programs run, and both have their options open.
TEST_F(SettingsTest, ADialogStoresWhatWasChangedThere)
{
    Settings settings(file), other(file);
    Runtime runtime;
    Environment environment { runtime, {} };
    environment.services.RegisterService<Settings>(settings);
    // For each key: what the other program stores while the dialog is open, what the dialog then
    // stores, and what must remain.
    struct {
        char const *key, *theirs, *shown, *expected;
    } const cases[]
        = { { "GridX", "4", "8", "4" }, { "GridY", "4", "16", "16" }, { "GridOn", "0", "1", "0" } };
    settings.Set("Window", "GridY", "8");
    {
        // The values read here are what the dialog's later ones are compared with. GridX was read
        // as 8 and comes back as 8, so the other program's 4 stays; GridY goes from 8 to 16 and
        // wins over 4; GridOn was 1 only by default and comes back as 1, so 0 stays.
        SettingsInDialog const dialog(environment);
        EXPECT_EQ(sysGetSettingInt(environment, "Window", "GridX", 8), 8);
        EXPECT_EQ(sysGetSettingInt(environment, "Window", "GridY", 8), 8);
        EXPECT_EQ(sysGetSettingInt(environment, "Window", "GridOn", 1), 1);
        for (auto const& c : cases)
            other.Set("Window", c.key, c.theirs);
        for (auto const& c : cases)
            sysSetSetting(environment, "Window", c.key, c.shown);
    }
    for (auto const& c : cases)
        EXPECT_EQ(settings.Get("Window", c.key), c.expected) << c.key;
    // Without a dialog the same 8 is stored, although it was held back before.
    sysSetSetting(environment, "Window", "GridX", "8");
    EXPECT_EQ(other.Get("Window", "GridX"), "8");
}

}
