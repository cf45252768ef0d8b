/*
 * Works the file dialog by keys in a temporary folder and compares the answer, as a path below
 * that folder, with what is expected. Ask registers the work for the next dialog and then opens
 * it, so the keys are typed while vmGetOpenFileName is still waiting. A refused or cancelled
 * dialog comes back as an empty string, which the tests use as their sign for no answer.
 */
#include "platform/dialogs/FileDialog.h"

#include "platform/drawing/PixelBuffer.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

// A folder with pictures and another folder, and a dialog that is worked by keys.
class FileDialogTest : public testing::Test {
protected:
    // HOME points to the folder so that "~/notes.txt" leads there.
    FileDialogTest()
    {
        fs::create_directories(folder / "More Pictures");
        setenv("HOME", folder.c_str(), true);
        EXPECT_TRUE(PixelBuffer({ 300, 100 }, RGB(255, 0, 0)).SavePng(folder / "Logo.png"));
        EXPECT_TRUE(PixelBuffer({ 30, 30 }).SavePng(folder / "More Pictures/small.png"));
        // The name is "Ähre.png" in UTF-8; the dialog answers in the code page, where Ä is the
        // single byte C4.
        std::ofstream(folder / "\xC3\x84hre.png") << "no picture";
        std::ofstream(folder / "notes.txt") << "text";
        std::ofstream(folder / "\xE4\xB8\xAD.png") << "the code page lacks its name";
    }
    ~FileDialogTest() override { fs::remove_all(folder); }

    // The name below the folder; empty when there was no answer.
    std::string Ask(std::function<void()> const& work, std::string const& file = {})
    {
        // This has to come before the call below, which returns only once the dialog has ended.
        bench.AnswerDialog(openFileDialog, [&](Window) {
            bench.Run();
            work();
        });
        // Joining an empty name leaves a separator at the end, so the dialog gets a folder and no
        // file name.
        auto const answer = vmGetOpenFileName({ .title = "Choose",
            .filter = "Pictures (*.png),*.bmp;*.png,All Files (*.*),*.*,",
            .file = file.empty() ? (folder / "").string() : file,
            .showsPictures = true });
        // The comparison is by text alone, so the case of the letters must come from the disk:
        // "logo.PNG" is answered as "Logo.png".
        return answer ? fs::path(*answer).lexically_relative(folder).string() : std::string();
    }

    fs::path const folder = fs::temp_directory_path() / ("files-" + std::to_string(getpid()));
    Bench bench;
};

TEST_F(FileDialogTest, AFileIsTypedOrChosen)
{
    struct {
        char const* what;
        std::function<void()> work;
        std::string expected;
    } const cases[] = {
        { "typed", [&] { bench.Type("logo.PNG\n"); }, "Logo.png" },
        { "typed without its extension", [&] { bench.Type("logo\n"); }, "Logo.png" },
        { "typed with its folder", [&] { bench.Type("more pictures\\small.png\n"); },
            "More Pictures/small.png" },
        { "typed without its extension in another folder", [&] { bench.Type("more pictures\\small\n"); },
            "More Pictures/small.png" },
        { "typed from one's own folder", [&] { bench.Type("~/notes.txt\n"); }, "notes.txt" },
        { "typed whole", [&] { bench.Type((folder / "notes.txt").string() + "\n"); }, "notes.txt" },
        { "through a folder in the list",
            [&] {
                // Alt+N and Shift+Tab lead into the list, where "m" finds More Pictures and, once
                // that is open, "s" finds small.png.
                bench.Key('N', Bench::alt);
                bench.Key(VK_TAB, Bench::shift);
                bench.Type("m\n");
                bench.Type("s");
                bench.Type("\n");
            },
            "More Pictures/small.png" },
        { "from the folder above",
            [&] {
                bench.Key('U', Bench::alt);
                bench.Key('N', Bench::alt);
                bench.Type((folder.filename() / "notes.txt").string() + "\n");
            },
            "notes.txt" },
        { "named with letters that the code page lacks",
            [&] {
                bench.Key('N', Bench::alt);
                bench.Key(VK_TAB, Bench::shift);
                bench.Type("?\n");
            },
            "?.png" },
        { "from the alphabet, where umlauts lie beside their letters",
            [&] {
                // With Ä beside A, Logo.png is last and Ähre.png one above it. Sorted by bytes,
                // Ähre.png would be last and one step up would miss it.
                bench.Key('N', Bench::alt);
                bench.Key(VK_TAB, Bench::shift);
                bench.Key(VK_END);
                bench.Key(VK_UP);
                bench.Type("\n");
            },
            "\xC4hre.png" },
        { "given up", [&] { bench.Key(VK_ESCAPE); }, "" },
    };
    for (auto const& c : cases)
        EXPECT_EQ(Ask(c.work), c.expected) << c.what;
    EXPECT_EQ(Ask([&] { bench.Type("notes.txt\n"); }, folder / "Logo.png"), "notes.txt")
        << "what is typed takes the place of the name that stood there";
}

TEST_F(FileDialogTest, WhoChoosesSeveralPicturesFindsTheirFolderAgain)
{
    // This first answer makes the dialog remember More Pictures. The second dialog finds small.png
    // there although it is given the upper folder.
    EXPECT_EQ(Ask([&] { bench.Type("more pictures/small.png\n"); }), "More Pictures/small.png");
    bench.AnswerDialog(openFileDialog, [&](Window) {
        bench.Run();
        bench.Type("small.png\n");
    });
    EXPECT_EQ(vmGetOpenFileName({ .folder = folder.string() }), folder / "More Pictures/small.png");
}

TEST_F(FileDialogTest, WhatCannotBeOpenedIsNoAnswer)
{
    for (auto const* const name : { "none.png", "\xFF.png", "/dev/null", "../nowhere/a" }) {
        // The message returns to the dialog, which stays open; without the Escape below it would
        // not end.
        bench.AnswerMessage(fileNotFound, IDOK);
        EXPECT_EQ(Ask([&] {
            bench.Type(std::string(name) + "\n");
            bench.Key(VK_ESCAPE);
        }),
            "")
            << name;
    }
}

}
