/*
 * Works the style bar by mouse and keyboard and checks what the painter gets to hear. Text and
 * tools arrive as WM_COMMAND, fonts, sizes and colours as WM_NOTIFY with a record behind lParam,
 * which the answers read while the message is being handled. The tests also check that the focus
 * returns to the painter after a choice, and, with a second painter open, that the bar shows and
 * serves the right one.
 */
#include "platform/development/CommandIds.h"
#include "tests/system/RecordingPainter.h"

namespace {

class StyleBarTest : public PainterTest {
protected:
    StyleBarTest()
    {
        EXPECT_TRUE(painter.Open());
        // A height of -16 is 12 points at 96 dots per inch, as 12 * 96 / 72 = 16. The tests below
        // count on this size and on Tahoma.
        sysSetFontBox(environment, painter.window, { .height = -16, .weight = 400, .face = "Tahoma" });
        bench.Run();
    }

    // Asks each child of the main window for a control with this number, starting with the
    // topmost, and gives no window if none has it.
    Window Box(int command)
    {
        for (Window bar = GetTopWindow(environment.mainWindow); bar; bar = GetWindow(bar, GW_HWNDNEXT)) {
            if (Window const box = GetDlgItem(bar, command))
                return box;
        }
        return {};
    }

    RecordingPainter painter { environment };
};

TEST_F(StyleBarTest, WhatIsTypedReachesThePainter)
{
    EXPECT_FALSE(sysStyleTextBox(environment, painter.window)); // nothing is selected
    // Given the frame here and the painter's own window elsewhere; either one names the painter.
    sysSetStyleText(environment, painter.Frame(), "OK", true);
    Window const box = sysStyleTextBox(environment, painter.window);
    std::string text;
    painter.answers[WM_COMMAND] = [&](WPARAM wParam, LPARAM lParam) -> LRESULT {
        EXPECT_EQ(wParam, static_cast<WPARAM>(MAKELONG(CommandId::StyleText, EN_CHANGE)));
        EXPECT_EQ(Window(lParam), box);
        text = GetWindowText(box);
        // Sets the text while its change is still being reported. This must neither move the
        // caret, or "ay" would be typed in the wrong place, nor report another change.
        sysSetStyleText(environment, painter.window, text, true); // as a selected control that follows
        return 0;
    };
    bench.Run();
    SetFocus(box);
    // Puts the caret after the two letters of "OK" without selecting any, so that typing appends.
    SendMessage(box, EM_SETSEL, 2, 2);
    bench.Type("ay");
    EXPECT_EQ(text, "OKay");
    // The other two are for "a" and "y". The texts set again by the answer add none.
    EXPECT_EQ(painter.Commands().size(), 3U); // one for the text that the painter had set

    // Escape in the box reaches the painter as a command. The painter passes the key back, which
    // is accepted while the focus is in the bar and brings it to the painter; the same call at the
    // end finds the focus there and returns false.
    painter.answers[WM_COMMAND] = [&](WPARAM command, LPARAM) -> LRESULT {
        EXPECT_EQ(command, 40041U);
        EXPECT_TRUE(sysForwardKey(environment, GetFocus(), VK_ESCAPE));
        return 0;
    };
    bench.Key(VK_ESCAPE);
    EXPECT_TRUE(IsChild(painter.Frame(), GetFocus()));
    EXPECT_FALSE(sysForwardKey(environment, GetFocus(), VK_ESCAPE));
}

TEST_F(StyleBarTest, TellsTheWholeFont)
{
    std::vector<LogFont> chosen;
    painter.answers[WM_NOTIFY] = [&](WPARAM, LPARAM lParam) -> LRESULT {
        EXPECT_EQ(RecordAt<NotifyHeader>(lParam)->code, STYLE_FONT);
        chosen.push_back(RecordAt<StyleFontNotice>(lParam)->font);
        return 0;
    };
    EXPECT_EQ(GetWindowText(Box(CommandId::StyleFont)), "Tahoma");
    EXPECT_EQ(GetWindowText(Box(CommandId::StyleFontSize)), "12");
    bench.Key('B', Bench::control);
    bench.Click(Box(CommandId::StyleFont));
    bench.Key(VK_UP);
    bench.Key(VK_RETURN);
    bench.Choose(CommandId::StyleItalic);
    // Each notice holds the complete font, so the changes add up: bold first, then the other face
    // with its own pitch and family, then italic. The height stays -16 throughout.
    LogFont font { .height = -16, .weight = 700, .face = "Tahoma" };
    std::vector<LogFont> expected { font };
    font.face = "Liberation Mono";
    font.pitchAndFamily = FIXED_PITCH | FF_MODERN;
    expected.push_back(font);
    font.italic = true;
    expected.push_back(font);
    EXPECT_EQ(chosen, expected);
    EXPECT_EQ(sysGetButtonState(environment, painter.window, CommandId::StyleBold), ButtonState::pressed);
    // The bar has turned the font commands into notices; none of them reaches the painter as a
    // command as well.
    EXPECT_EQ(painter.Commands(), std::vector<WPARAM>());
}

TEST_F(StyleBarTest, ThePainterHasTheKeyboardAgainAfterAChoice)
{
    auto const isBack = [&] { return IsChild(painter.Frame(), GetFocus()); };
    Rect const box = GetWindowRect(Box(CommandId::StyleFontSize));
    bench.Click({ box.right - 8, box.top + 8 });
    EXPECT_FALSE(isBack());
    // Windows gives this rectangle in screen coordinates, so a point in the list can be clicked
    // without converting it.
    Rect list;
    SendMessage(Box(CommandId::StyleFontSize), CB_GETDROPPEDCONTROLRECT, {}, &list);
    EXPECT_GT(list.Height(), 100);
    bench.Click(list.TopLeft() + Point { 10, 30 });
    EXPECT_TRUE(isBack());

    sysSetStyleText(environment, painter.window, "OK", true);
    bench.Run();
    bench.Click(Box(CommandId::StyleText));
    EXPECT_FALSE(isBack());
    bench.Key(VK_RETURN);
    EXPECT_TRUE(isBack());
}

TEST_F(StyleBarTest, TakesAnySizeThatIsTyped)
{
    std::vector<int> sizes;
    painter.answers[WM_NOTIFY] = [&](WPARAM, LPARAM lParam) -> LRESULT {
        sizes.push_back(RecordAt<StyleFontNotice>(lParam)->font.height);
        return 0;
    };
    Rect const box = GetWindowRect(Box(CommandId::StyleFontSize));
    Point const number { box.left + 10, box.top + 10 }, arrow { box.right - 8, box.top + 8 };
    bool const isOpenAtFirst[] = { false, true }; // there 7 would be the beginning of 72
    for (bool const isOpen : isOpenAtFirst) {
        bench.Click(isOpen ? arrow : number);
        bench.Type("7");
        bench.Key(VK_RETURN);
        EXPECT_TRUE(IsChild(painter.Frame(), GetFocus()));
        EXPECT_EQ(GetWindowText(Box(CommandId::StyleFontSize)), "7");
        // Back to 12 points, so that the second round does not find the 7 of the first.
        sysSetFontBox(environment, painter.window, { .height = -16 });
        bench.Run();
    }
    for (Point const place : { number, arrow }) {
        bench.DoubleClick(place);
        bench.Type("96");
        bench.Key('B', Bench::control); // a command takes it, too
        bench.Key(VK_RETURN);
    }
    // Heights at 96 dots per inch: 7 * 96 / 72 is 9.33 and gives -9, 96 * 96 / 72 gives -128. Each
    // round of the first loop brings one notice, each of the second brings two.
    EXPECT_EQ(sizes, (std::vector { -9, -9, -128, -128, -128, -128 }));

    // A word, and the numbers just below and just above the range. The box returns to the last
    // good size, the status line says why, and the painter hears nothing, so the count stays at 6.
    for (auto const* const typed : { "none", "0", "1000" }) {
        bench.Click(number);
        bench.Type(typed);
        bench.Key(VK_RETURN);
        EXPECT_EQ(GetWindowText(Box(CommandId::StyleFontSize)), "96");
        EXPECT_EQ(mainWindow.GetStatusLine().GetText(),
            '"' + std::string(typed) + "\" is no size. Sizes go from 1 to 999 points.");
    }
    EXPECT_EQ(sizes.size(), 6U);
}

TEST_F(StyleBarTest, ATypedSizeIsForThePainterInWhichItWasBegun)
{
    RecordingPainter other(environment);
    ASSERT_TRUE(other.Open());
    // The painter opened last is in front, so the first one has to be fetched back before typing.
    SendMessage(environment.mdiClient, WM_MDIACTIVATE, painter.Frame());
    bench.Run();
    bench.Click(GetWindowRect(Box(CommandId::StyleFontSize)).TopLeft() + Point { 10, 10 });
    bench.Type("7");
    // Ctrl+F6 changes to the other painter while the 7 is not yet confirmed. Leaving takes the
    // size as entered, but it must go to the painter where it was typed and not to the one that
    // has the focus by now.
    bench.Key(VK_F6, Bench::control);
    EXPECT_TRUE(IsChild(other.Frame(), GetFocus()));
    EXPECT_EQ(painter.Count(WM_NOTIFY), 1);
    EXPECT_EQ(other.Count(WM_NOTIFY), 0);
}

TEST_F(StyleBarTest, PalettesOfferToolsAndColours)
{
    // The palette goes by the painter's menu: this tool is enabled there, while the one for check
    // boxes is left as it was and so is grey.
    EnableMenuItem(painter.GetMenu(), CommandId::ToolCommandButton, MF_ENABLED);
    // Opens a palette by its command and moves the mouse over it in steps of 20 pixels until the
    // status line shows the wanted hint, then clicks there. So the tests need not know where a
    // field lies, but a field smaller than a step could be missed.
    auto const choose = [&](int button, std::string const& hint) {
        SendMessage(environment.mainWindow, WM_COMMAND, button);
        Rect const palette = GetWindowRect(FindWindow("KorvanePalette"));
        for (int y = palette.top + 10; y < palette.bottom; y += 20) {
            for (int x = palette.left + 10; x < palette.right; x += 20) {
                bench.Move({ x, y });
                if (mainWindow.GetStatusLine().GetText() == hint)
                    return bench.Click({ x, y });
            }
        }
        ADD_FAILURE() << hint;
    };
    choose(CommandId::ControlTools, "Create CommandButton control");
    choose(CommandId::ControlTools, "Create CheckBox control"); // grey
    choose(CommandId::StyleBorder, "Set control to 3D raised border");
    // Three choices but two commands: a grey tool still shows its hint, and clicking it sends
    // nothing.
    EXPECT_EQ(
        painter.Commands(), (std::vector<WPARAM> { CommandId::ToolCommandButton, CommandId::BorderRaised }));

    std::vector<std::pair<std::uintptr_t, Colour>> colours;
    painter.answers[WM_NOTIFY] = [&](WPARAM, LPARAM lParam) -> LRESULT {
        auto const& notice = *RecordAt<StyleColorNotice>(lParam);
        EXPECT_EQ(notice.header.code, STYLE_COLOR);
        // One kind of notice serves both colour buttons; the id in its header tells which of them
        // was used.
        colours.emplace_back(notice.header.id, notice.colour);
        return 0;
    };
    choose(CommandId::StyleBackColor, "Yellow");
    choose(CommandId::StyleTextColor, "Window Text");
    EXPECT_EQ(colours,
        (decltype(colours) {
            { CommandId::StyleBackColor, RGB(255, 255, 0) }, { CommandId::StyleTextColor, 0x02000000 } }));
}

TEST_F(StyleBarTest, ShowsThePainterInFront)
{
    RecordingPainter other(environment);
    ASSERT_TRUE(other.Open());
    sysSetStyleText(environment, painter.window, "first", true);
    sysSetStyleText(environment, other.window, "second", true);
    sysSetFontBox(environment, other.window, { .height = -11, .face = "Arial" });
    // Forgets what opening and setting up have caused, so that the last check sees only what comes
    // from changing painters.
    painter.seen.clear();
    // The second painter is in front at first, so both rounds really change over. Text and face
    // must follow each time, although both painters were given theirs beforehand.
    for (auto const& [shown, text, face] :
        { std::tuple(&painter, "first", "Tahoma"), std::tuple(&other, "second", "Arial") }) {
        SendMessage(environment.mdiClient, WM_MDIACTIVATE, shown->Frame());
        bench.Run();
        EXPECT_EQ(GetWindowText(Box(CommandId::StyleText)), text);
        EXPECT_EQ(GetWindowText(Box(CommandId::StyleFont)), face);
    }
    EXPECT_EQ(painter.Commands(), std::vector<WPARAM>()); // nobody has changed the text
}

}
