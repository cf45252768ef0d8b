/*
 * Checks how an embedded document is copied to a file, opened by a desktop program and taken back
 * when that program saves it. Open writes the copy and hands it to the Bench, which lists the
 * opened files; TakeChanges returns a new object if the copy differs from what was last known, and
 * null otherwise. The remaining tests cover which documents are refused, which need a question
 * first, and when copies left behind are removed.
 */
#include "platform/system/DesktopDocuments.h"

#include "platform/system/FileContent.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <chrono>
#include <ctime>
#include <deque>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

OleValue Document(std::string name, std::string data)
{
    return std::make_shared<OleObject const>(std::move(name), std::move(data));
}

// Moves the file time ahead by the given seconds, because two saves within one tick of the clock
// would otherwise carry the same time.
void Save(fs::path const& file, std::string_view text, int second)
{
    std::ofstream(file) << text;
    fs::last_write_time(file, fs::last_write_time(file) + std::chrono::seconds(second));
}

constexpr auto writing = fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write;
// The folder counts too: whoever may write to it can replace a file that is itself read-only.
bool IsReadOnly(fs::path const& file)
{
    return (fs::status(file).permissions() & writing) == fs::perms::none
        && (fs::status(file.parent_path()).permissions() & writing) == fs::perms::none;
}

TEST(DesktopDocuments, WhatAProgramSavesIsTakenAsLongAsItIsWanted)
{
    Bench bench;
    auto const letter = Document("../letter.txt", "Dear Ann");
    // An optional, so that the test can destroy it midway and look at the copy it leaves.
    std::optional<DesktopDocument> opened(DesktopDocument::Use::change);
    ASSERT_TRUE(opened->Open(letter, {}));
    ASSERT_EQ(bench.openedFiles.size(), 1U);
    fs::path const copy = bench.openedFiles.front();
    // Only the last part of the name is used, so "../" does not lead out of the folder, which is
    // open to its owner alone.
    EXPECT_EQ(copy.filename(), "letter.txt");
    EXPECT_EQ(fs::status(copy.parent_path()).permissions(), fs::perms::owner_all);
    EXPECT_EQ(opened->TakeChanges(letter), nullptr);
    int second = 0;
    for (auto const* const text : { "Dear Ben", "Dear Bob" }) {
        Save(copy, text, ++second);
        auto const changed = opened->TakeChanges(letter);
        ASSERT_TRUE(changed);
        EXPECT_EQ(changed->data, text);
        // Changes are reported once. The object just returned is now the known state.
        EXPECT_EQ(opened->TakeChanges(changed), nullptr);
    }
    auto const time = fs::last_write_time(copy); // a long write keeps that of its beginning
    std::ofstream(copy, std::ios::app) << " and Ann";
    fs::last_write_time(copy, time);
    // The time is the old one, so the change has to show in the content, which grew from 8 to 16
    // bytes.
    auto const whole = opened->TakeChanges(letter);
    ASSERT_TRUE(whole);
    EXPECT_EQ(whole->data, "Dear Bob and Ann");
    // Opening the original again writes it over the edited copy in the same place, and that does
    // not count as a change.
    ASSERT_TRUE(opened->Open(letter, {})); // its changes were undone
    EXPECT_EQ(bench.openedFiles.back(), copy);
    EXPECT_EQ(ReadFile(copy, 100), "Dear Ann");
    EXPECT_EQ(opened->TakeChanges(letter), nullptr);
    Save(copy, "Dear Bob", ++second);
    // The copy has changed, but a document it was not made from gets nothing.
    EXPECT_EQ(opened->TakeChanges(Document("other.txt", "")), nullptr);
    // The end of the object leaves the file on disk, as the program may still show it, but locks
    // it so that no edits are made that nobody would take.
    opened.reset();
    EXPECT_TRUE(IsReadOnly(copy));
    // Entries of a folder without write permission can't be deleted, so the permission has to come
    // back first.
    fs::permissions(copy.parent_path(), fs::perms::owner_all);
    fs::remove_all(copy.parent_path());

    DesktopDocument shown(DesktopDocument::Use::look);
    ASSERT_TRUE(shown.Open(letter, {}));
    fs::path const other = bench.openedFiles.back();
    EXPECT_TRUE(IsReadOnly(other));
    fs::permissions(other.parent_path(), fs::perms::owner_all);
    fs::remove_all(other.parent_path());
    ASSERT_TRUE(shown.Open(letter, {})); // somebody has tidied up
    EXPECT_EQ(ReadFile(bench.openedFiles.back(), 100), "Dear Ann");
    fs::permissions(fs::path(bench.openedFiles.back()).parent_path(), fs::perms::owner_all);
    fs::remove_all(fs::path(bench.openedFiles.back()).parent_path());
}

// The DesktopDocument lives for this one call only, so the copy is already given up when the
// result is checked.
bool Open(OleValue const& document)
{
    return DesktopDocument(DesktopDocument::Use::change).Open(document, {});
}

TEST(DesktopDocuments, ProgramsAreNeverOpened)
{
    Bench bench;
    // Content counts as well as the name: "run.txt" is refused for its "#!" and "run" for its ELF
    // mark. The last two have names that give no file name.
    std::pair<char const*, char const*> const programs[] = { { "run.txt", "#!/bin/sh\nrm -r ~" },
        { "run", "\x7F\x45LF" }, { "setup.exe", "MZ" }, { "a.sh", "rm" }, { "a.desktop", "Exec=rm" },
        { "a.jar", "PK" }, { "", "data" }, { "..", "x" } };
    for (auto const& [name, data] : programs)
        EXPECT_FALSE(Open(Document(name, data))) << name;
    EXPECT_FALSE(Open(nullptr));
    EXPECT_TRUE(bench.openedFiles.empty());
}

TEST(DesktopDocuments, OnlyWhatPeopleReadOpensWithoutAQuestion)
{
    Bench bench;
    for (auto const* const name : { "a.txt", "a.pdf", "a.png", "a.odt", "a.docx", "a.csv" })
        EXPECT_TRUE(Open(Document(name, "x"))) << name;
    EXPECT_EQ(bench.openedFiles.size(), 6U);
    for (auto const* const name : { "a.jnlp", "a.vbs", "a.html", "a.svg", "a.eps", "a.docm", "a" }) {
        // The answer is set before the question comes. A No still makes Open return true: the user
        // declined, and nothing failed, but no file is added to the six.
        bench.AnswerMessage(documentToOpen, IDNO);
        EXPECT_TRUE(Open(Document(name, "x\1"))) << name;
    }
    EXPECT_EQ(bench.openedFiles.size(), 6U);
    EXPECT_EQ(bench.shown.front().text, "Viewer may do more than show a.jnlp. Open it all the same?");
    bench.AnswerMessage(documentToOpen, IDYES);
    EXPECT_TRUE(Open(Document("a.zip", "PK")));
    EXPECT_EQ(bench.openedFiles.size(), 7U);
}

// A program need not hold open what it shows: only what nobody has touched for long goes.
TEST(DesktopDocuments, OldCopiesGo)
{
    Bench bench;
    std::vector<fs::path> copies;
    std::deque<DesktopDocument> opened;
    for (auto const* const name : { "old.txt", "new.txt", "own.txt" }) {
        ASSERT_TRUE(opened.emplace_back(DesktopDocument::Use::change).Open(Document(name, "x"), {}));
        copies.emplace_back(bench.openedFiles.back());
    }
    auto const makeOld = [](fs::path const& path) {
        // Eight days back, for both the access and the modification time.
        timespec const time { .tv_sec = std::time(nullptr) - 8 * 24 * 60 * 60 }, times[] = { time, time };
        ASSERT_EQ(utimensat(AT_FDCWD, path.c_str(), times, 0), 0);
    };
    fs::path const own = copies[2].parent_path() / "drawer"; // nobody else makes one there
    fs::create_directory(own);
    // Folders come after what lies in them, since creating the drawer has renewed the time of its
    // folder.
    for (auto const& path : { copies[0], copies[0].parent_path(), copies[2], own, copies[2].parent_path() })
        makeOld(path);
    opened.clear();
    // The first folder is old throughout and goes, and the new copy stays. The third is just as
    // old but holds something that the copying did not make, so that must survive.
    vmOleForgetCopies();
    EXPECT_FALSE(fs::exists(copies[0].parent_path()));
    EXPECT_TRUE(fs::exists(copies[1]));
    EXPECT_TRUE(fs::exists(own));
    for (auto const& path : { copies[1].parent_path(), copies[2].parent_path() }) {
        fs::permissions(path, fs::perms::owner_all);
        fs::remove_all(path);
    }
}

}
