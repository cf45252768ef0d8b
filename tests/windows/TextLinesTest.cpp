/*
 * Checks how TextLines breaks a text into lines: at blanks, at line ends and at a given width. The
 * random test compares lines updated by Replace with lines built anew by SetText; the others state
 * the expected lines outright.
 */
#include "platform/windows/controls/TextLines.h"

#include "platform/CodePage.h"

#include <gtest/gtest.h>

#include <random>

namespace {

std::vector<std::size_t> Begins(TextLines const& lines)
{
    std::vector<std::size_t> begins;
    for (std::size_t line = 0; line < lines.Count(); ++line)
        begins.push_back(lines.Begin(line));
    return begins;
}

// Changing a text piece by piece must give the same lines as setting it whole.
TEST(TextLines, ChangesKeepTheLinesRight)
{
    // In this code page "\x8A\xBF" is one character of two bytes, so the pieces also test that no
    // character is cut in half.
    SetCodePage(932);
    std::mt19937 random(7);
    std::string const pieces[]
        = { "a", " ", "word ", "\r\n", "\n", "\t", "\x8A\xBF", "averyveryverylongword", "" };
    for (int const width : { 0, 40, 90 }) {
        TextLines changed(TextLines::Kind::severalLines), whole(TextLines::Kind::severalLines);
        changed.SetRuler({ GetStockFont(DEFAULT_GUI_FONT), {} }, width);
        whole.SetRuler({ GetStockFont(DEFAULT_GUI_FONT), {} }, width);
        for (int step = 0; step < 500; ++step) {
            // A random offset may fall inside a character, and Border moves it to an edge of one.
            // Since to is moved as well, the maximum below keeps it from ending up before from.
            auto const from = changed.Border(random() % (changed.Text().size() + 1));
            auto const to = changed.Border(std::min(from + random() % 8, changed.Text().size()));
            changed.Replace(from, std::max(from, to), pieces[random() % std::size(pieces)]);
            whole.SetText(changed.Text());
            ASSERT_EQ(Begins(changed), Begins(whole)) << "width " << width << ", step " << step;
        }
    }
    // The code page is global, so it is set again for the tests that follow.
    SetCodePage(1252);
}

TEST(TextLines, WrapsAtBlanks)
{
    TextLines lines(TextLines::Kind::severalLines);
    lines.SetRuler({ GetStockFont(DEFAULT_GUI_FONT), {} }, 50);
    lines.SetText("one two three   four\r\nfive");
    std::vector<std::string> shown;
    for (std::size_t line = 0; line < lines.Count(); ++line)
        shown.emplace_back(lines.Shown(line));
    // Blanks stay at the end of the line they follow, even three of them, and the line end itself
    // isn't shown.
    EXPECT_EQ(shown, (std::vector<std::string> { "one two ", "three   ", "four", "five" }));
}

TEST(TextLines, TheEndOfALineTakesNoRoom)
{
    TabbedText const ruler { GetStockFont(DEFAULT_GUI_FONT), {} };
    TextLines lines(TextLines::Kind::severalLines);
    // The width fits "one two" exactly. If the "\r\n" took any room, the first line would wrap and
    // there would be three.
    lines.SetRuler(ruler, ruler.Width("one two"));
    lines.SetText("one two\r\nthree");
    EXPECT_EQ(lines.Count(), 2u);
}

}
