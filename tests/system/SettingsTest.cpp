#include "platform/system/Settings.h"

#include <filesystem>
#include <fstream>
#include <unistd.h>

#include <gtest/gtest.h>

#include "platform/Log.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Runtime.h"

namespace {

class SettingsTest : public testing::Test {
protected:
    SettingsTest() { std::filesystem::remove_all(folder); }
    ~SettingsTest() override { std::filesystem::remove_all(folder); }

    std::filesystem::path const folder
        = std::filesystem::temp_directory_path() / ("settings-" + std::to_string(getpid()));
    std::string const file = folder / "new" / "settings";
};

TEST_F(SettingsTest, SurviveARestart)
{
    struct {
        std::string_view section, key, value;
    } const cases[] = {
        { "Window", "GridX", "8" },
        { "Layout\\Default", "Window", "KVTV{0 KVTR{0 WSL{0 }100 }70 }" },
        { "kv", "empty", "" },
        { "a=b]\n", "[c=\\d", " \xE4\r\n=\\n " },
    };
    for (auto const& c : cases)
        Settings(file).Set(c.section, c.key, c.value);
    Settings again(file);
    for (auto const& c : cases)
        EXPECT_EQ(again.Get(c.section, c.key), c.value) << c.key;
    EXPECT_EQ(again.Get("KV", "Empty"), "");
    EXPECT_EQ(again.Get("KV", "other"), std::nullopt);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder / "new"), {}), 1);
}

TEST_F(SettingsTest, KeepWhatAnotherProgramStored)
{
    Settings first(file), second(file);
    first.Set("Window", "GridX", "4");
    second.Set("window", "GridY", "5");
    EXPECT_EQ(first.Get("Window", "GridY"), "5");
    EXPECT_EQ(Settings(file).Get("Window", "GridX"), "4");
    EXPECT_EQ(Settings(file).Get("Window", "GridY"), "5");
}

TEST_F(SettingsTest, LastForTheRunWhenTheyCannotBeStored)
{
    static std::string log;
    SetLog([](std::string_view line) { log += line; });
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "new") << "a file where the folder should be";
    Settings settings(file);
    settings.Set("Window", "GridX", "4");
    EXPECT_EQ(settings.Get("Window", "GridX"), "4");
    EXPECT_NE(log.find(file), std::string::npos);
    SetLog(nullptr);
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

    EXPECT_EQ(sysGetSettingInt(environment, "window", "gridx", 8), -12);
    EXPECT_EQ(sysGetSettingInt(environment, "Window", "Font", 8), 8);
    EXPECT_EQ(sysGetSettingInt(environment, "Window", "None", 8), 8);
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
    struct {
        char const *key, *theirs, *shown, *expected;
    } const cases[]
        = { { "GridX", "4", "8", "4" }, { "GridY", "4", "16", "16" }, { "GridOn", "0", "1", "0" } };
    settings.Set("Window", "GridY", "8");
    {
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
    sysSetSetting(environment, "Window", "GridX", "8");
    EXPECT_EQ(other.Get("Window", "GridX"), "8");
}

}
