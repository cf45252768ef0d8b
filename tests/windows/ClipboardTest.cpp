#include "platform/windows/Clipboard.h"

#include "platform/windows/MessageLoop.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <gtest/gtest.h>

namespace {

std::string heard;

LRESULT OwnerProcedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_DESTROYCLIPBOARD)
        heard += IsClipboardFormatAvailable(CF_TEXT) ? "told in time" : "told too late";
    return DefWindowProc(window, message, wParam, lParam);
}

TEST(ClipboardTest, TheFormerOwnerIsToldWhileItsTextIsStillOffered)
{
    Bench const bench;
    RegisterClass({ .name = "clips", .procedure = OwnerProcedure });
    Window const first = CreateWindowEx(0, "clips", "", WS_POPUP, 0, 0, 1, 1, {});
    Window const second = CreateWindowEx(0, "clips", "", WS_POPUP, 0, 0, 1, 1, {});

    EXPECT_FALSE(SetClipboardData(CF_TEXT, "closed"));
    ASSERT_TRUE(OpenClipboard(first));
    EXPECT_FALSE(OpenClipboard(second));
    EmptyClipboard();
    heard.clear();
    EXPECT_TRUE(SetClipboardData(CF_TEXT, "text"));
    CloseClipboard();
    EXPECT_EQ(GetClipboardOwner(), first);

    ASSERT_TRUE(OpenClipboard(second));
    EXPECT_EQ(GetClipboardData(CF_TEXT), "text");
    EmptyClipboard();
    EXPECT_EQ(heard, "told in time");
    EXPECT_EQ(GetClipboardData(CF_TEXT), std::nullopt);
    EXPECT_EQ(GetClipboardOwner(), second);
    DestroyWindow(second);
    EXPECT_EQ(GetClipboardOwner(), Window {});
    EXPECT_TRUE(OpenClipboard(first)) << "the window that had it open is gone";
    CloseClipboard();
    EXPECT_EQ(RegisterClipboardFormat("MENUCLIP90"), RegisterClipboardFormat("menuclip90"));
}

TEST(ClipboardTest, TellsOfLettersThatTheCodePageLacks)
{
    Bench bench;
    int losses = 0;
    SetLostLettersWatcher([&] { ++losses; });
    auto const paste = [&](char const* copied) {
        InputCopiedText(copied);
        OpenClipboard({});
        auto const text = GetClipboardData(CF_TEXT);
        CloseClipboard();
        bench.Run();
        return text;
    };
    EXPECT_EQ(paste("\xC3\xA9t\xC3\xA9"), "\xE9t\xE9");
    EXPECT_EQ(losses, 0);
    EXPECT_EQ(paste("\xD0\x94\xD0\xB0."), "??.");
    EXPECT_EQ(losses, 1);
    EXPECT_EQ(paste(""), std::nullopt) << "a picture was copied";
    SetLostLettersWatcher(nullptr);
}

TEST(ClipboardTest, ATextThatIsCopiedAgainCanBePastedBesideControls)
{
    Bench const bench;
    unsigned const controls = RegisterClipboardFormat("controls");
    InputCopiedText("caption");
    ASSERT_TRUE(OpenClipboard({}));
    EmptyClipboard();
    SetClipboardData(controls, "two buttons");
    CloseClipboard();
    InputCopiedText("caption", true);
    EXPECT_TRUE(IsClipboardFormatAvailable(CF_TEXT) && IsClipboardFormatAvailable(controls));
    InputCopiedText("another");
    EXPECT_FALSE(IsClipboardFormatAvailable(controls));
}

}
