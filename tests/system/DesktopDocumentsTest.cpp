#include "platform/system/DesktopDocuments.h"

#include <chrono>
#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

#include "platform/windows/desktop/Bench.h"

namespace fs = std::filesystem;

namespace {

OleValue Document(std::string name, std::string data)
{
    return std::make_shared<OleObject const>(std::move(name), std::move(data));
}

TEST(DesktopDocuments, AProgramChangesACopyWhichIsTakenOver)
{
    Bench bench;
    auto const letter = Document("../letter.txt", "Dear Ann");
    ASSERT_TRUE(vmOleOpen(letter));
    ASSERT_EQ(bench.openedFiles.size(), 1U);
    fs::path const copy = bench.openedFiles.front();
    EXPECT_EQ(copy.filename(), "letter.txt");
    EXPECT_EQ(fs::status(copy.parent_path()).permissions(), fs::perms::owner_all);
    EXPECT_EQ(vmOleChanged(letter), nullptr);
    for (auto const* const text : { "Dear Ben", "Dear Bob" }) {
        std::ofstream(copy) << text;
        fs::last_write_time(copy, fs::last_write_time(copy) + std::chrono::seconds(text[7]));
        auto const changed = vmOleChanged(letter);
        ASSERT_TRUE(changed);
        EXPECT_EQ(changed->data, text);
        EXPECT_EQ(vmOleChanged(changed), nullptr);
    }
    fs::remove_all(copy.parent_path());
    EXPECT_EQ(vmOleChanged(letter), nullptr);
}

TEST(DesktopDocuments, ProgramsAreNeverOpened)
{
    Bench bench;
    std::pair<char const*, char const*> const programs[] = { { "run.txt", "#!/bin/sh\nrm -r ~" },
        { "run", "\x7F\x45LF" }, { "setup.exe", "MZ" }, { "a.sh", "rm" }, { "a.desktop", "Exec=rm" },
        { "a.jar", "PK" }, { "", "data" }, { "..", "x" } };
    for (auto const& [name, data] : programs)
        EXPECT_FALSE(vmOleOpen(Document(name, data))) << name;
    EXPECT_FALSE(vmOleOpen(nullptr));
    EXPECT_TRUE(bench.openedFiles.empty());
}

}
