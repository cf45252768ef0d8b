#include "platform/system/DesktopDocuments.h"

#include <chrono>
#include <ctime>
#include <filesystem>
#include <fstream>

#include <fcntl.h>
#include <sys/stat.h>

#include <gtest/gtest.h>

#include "platform/windows/desktop/Bench.h"
#include "platform/windows/dialogs/Dialogs.h"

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
    ASSERT_TRUE(vmOleOpen(letter, {}));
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
        EXPECT_FALSE(vmOleOpen(Document(name, data), {})) << name;
    EXPECT_FALSE(vmOleOpen(nullptr, {}));
    EXPECT_TRUE(bench.openedFiles.empty());
}

TEST(DesktopDocuments, OnlyWhatPeopleReadOpensWithoutAQuestion)
{
    Bench bench;
    for (auto const* const name : { "a.txt", "a.pdf", "a.png", "a.odt", "a.docx", "a.csv" })
        EXPECT_TRUE(vmOleOpen(Document(name, "x"), {})) << name;
    EXPECT_EQ(bench.openedFiles.size(), 6U);
    for (auto const* const name : { "a.jnlp", "a.vbs", "a.html", "a.svg", "a.docm", "a" }) {
        bench.AnswerMessage(documentToOpen, IDNO);
        EXPECT_TRUE(vmOleOpen(Document(name, "x\1"), {})) << name;
    }
    EXPECT_EQ(bench.openedFiles.size(), 6U);
    EXPECT_EQ(bench.shown.front().text, "Viewer may do more than show a.jnlp. Open it all the same?");
    bench.AnswerMessage(documentToOpen, IDYES);
    EXPECT_TRUE(vmOleOpen(Document("a.zip", "PK"), {}));
    EXPECT_EQ(bench.openedFiles.size(), 7U);
}

// A program need not hold open what it shows: only what nobody has touched for long goes.
TEST(DesktopDocuments, OldCopiesGo)
{
    Bench bench;
    std::vector<fs::path> copies;
    for (auto const* const name : { "old.txt", "new.txt", "own.txt" }) {
        ASSERT_TRUE(vmOleOpen(Document(name, "x"), {}));
        copies.emplace_back(bench.openedFiles.back());
    }
    auto const makeOld = [](fs::path const& path) {
        timespec const time { .tv_sec = std::time(nullptr) - 8 * 24 * 60 * 60 }, times[] = { time, time };
        ASSERT_EQ(utimensat(AT_FDCWD, path.c_str(), times, 0), 0);
    };
    fs::path const own = copies[2].parent_path() / "drawer"; // nobody else makes one there
    fs::create_directory(own);
    for (auto const& path : { copies[0], copies[0].parent_path(), copies[2], own, copies[2].parent_path() })
        makeOld(path);
    vmOleForgetCopies();
    EXPECT_FALSE(fs::exists(copies[0].parent_path()));
    EXPECT_TRUE(fs::exists(copies[1]));
    EXPECT_TRUE(fs::exists(own));
    fs::remove_all(copies[1].parent_path());
    fs::remove_all(copies[2].parent_path());
}

}
