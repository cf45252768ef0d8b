/*
 * Drives edit controls with keys, text and the mouse on a test bench and compares what they hold
 * afterwards with an expected string. For the keyboard tables Check builds a fresh control for
 * each row, gives it the focus and plays the keys. Shown then writes the selection or the caret
 * into the text as marks, so that one comparison covers contents and position. The last two tests
 * compare pictures of the screen instead. The code page is shared state: a test that sets 932 has
 * to set 1252 again before it ends.
 */
#include "platform/CodePage.h"
#include "platform/windows/Painting.h"
#include "tests/windows/ControlBench.h"

#include <gtest/gtest.h>

#include <array>
#include <span>

namespace {

// One row of a table. In keys, names in braces are pressed and the rest is typed.
struct Case {
    char const* what;
    Style style;
    std::string text, keys;
    std::string expected; // "[" and "]" mark the selection, "|" the caret
};

// The values of EM_GETSEL are used as byte positions in the string, also where characters have two
// bytes. Brackets that belong to the text itself look just like the marks.
std::string Shown(Window edit)
{
    auto text = GetWindowText(edit);
    unsigned begin = 0, end = 0;
    SendMessage(edit, EM_GETSEL, &begin, &end);
    // The end goes first, because a mark put in at begin would shift it. With "abcd", 1 and 3 this
    // gives "abc]d" and then "a[bc]d".
    text.insert(end, begin == end ? "|" : "]");
    return begin == end ? text : text.insert(begin, "[");
}

void Check(std::span<Case const> cases)
{
    for (auto const& c : cases) {
        // A bench of its own keeps the text, focus and undo steps of one row out of the next.
        ControlBench bench;
        Window const edit = bench.Make("Edit", c.style, { 10, 10, 130, 80 }, c.text);
        // Keys go to the window that has the focus, so this must come before Work.
        SetFocus(edit);
        bench.Work(c.keys);
        EXPECT_EQ(Shown(edit), c.expected) << c.what;
    }
}

// A line end is one step for the caret although it is two bytes, and jumps by words stop where a
// word begins. In "one two  three" two jumps lead to 4 and 9, and the jump back with shift selects
// what lies between. End on a wrapped line stays before the blank at which it wraps, so the x goes
// in at 8; Home on the next line is behind that blank.
TEST(Edit, KeysTypeMoveAndSelect)
{
    // The size must match the rows: a spare one would be an empty Case and fail, as an empty edit
    // shows "|" and not "". The undo rows tell what belongs to one step. Back that takes away a
    // letter just typed joins the typing, so "abc" replaced by x and then emptied returns as
    // "abc". Deleting a selection is a step of its own, so "x " gets back "yz" and not "abcdef".
    Check(std::array<Case, 29> { {
        { "typed text goes to the caret", 0, "ac", "{right}b", "ab|c" },
        { "typed text replaces the selection", 0, "abc", "{shift end}x", "x|" },
        { "shift selects", 0, "abcd", "{right}{shift right}{shift right}", "a[bc]d" },
        { "an arrow leaves the selection at its end", 0, "abcd", "{right}{shift right}{shift right}{right}",
            "abc|d" },
        { "control goes by words", 0, "one two  three", "{control right}{control right}{shift control left}",
            "one [two  ]three" },
        { "back and delete", 0, "abcd", "{right}{right}{back}{delete}", "a|d" },
        { "cut and paste", 0, "abc", "{shift right}{control X}{end}{control V}{control V}", "bcaa|" },
        { "undo takes back all that was typed at once", 0, "a", "{end}bcd{control Z}", "a|" },
        { "undoing twice brings it back", 0, "a", "{end}bcd{control Z}{control Z}", "abcd|" },
        { "control takes whole words", 0, "one two three", "{control delete}{end}{control back}", "two |" },
        { "and leaves the lines as they are", ES_MULTILINE, "one two\r\n\t three four",
            "{control right}{control delete}{control right}{control back}", "one \r\n|three four" },
        { "but joins them where they meet", ES_MULTILINE, "one\r\ntwo\r\nthree",
            "{end}{control delete}{down}{home}{control back}", "onetwo|three" },
        { "what was erased letter by letter comes back at once", 0, "abcd",
            "{end}{left}{back}{back}{delete}{control Z}", "abcd|" },
        { "and what a slip has replaced", 0, "abc", "{control A}x{back}{control Z}", "abc|" },
        { "a word taken out of what was typed there comes back alone", 0, "abcdef",
            "{control A}x yz{shift left}{shift left}{delete}{control Z}", "x yz|" },
        { "erasing all leaves what was typed before", 0, "a", "{end}bcd{control A}{delete}{control Z}",
            "abcd|" },
        { "return does nothing in one line", 0, "ab", "{right}{return}", "a|b" },
        { "read only text can be selected, not changed", ES_READONLY, "abc",
            "{right}x{back}{shift right}{delete}", "a[b]c" },
        { "upper case, with accents", ES_UPPERCASE, "a", "{end}b\xE9\xF7", "AB\xC9\xF7|" },
        { "lower case", ES_LOWERCASE, "A", "{end}B\xC9", "ab\xE9|" },
        { "numbers only", ES_NUMBER, "", "1a2-3", "123|" },
        { "return begins a line", ES_MULTILINE, "ab", "{right}{return}", "a\r\n|b" },
        { "a line end is one character", ES_MULTILINE, "a\r\nb", "{right}{right}{left}{delete}{back}", "|b" },
        { "up and down keep the column through shorter lines", ES_MULTILINE, "abc\r\nx\r\nabc",
            "{right}{right}{down}{down}", "abc\r\nx\r\nab|c" },
        { "home and end of a wrapped line", ES_MULTILINE, "mmmmmmmm mmmmmmmm mmmmmmmm", "{end}x{down}{home}y",
            "mmmmmmmmx y|mmmmmmmm mmmmmmmm" },
        { "control home and end", ES_MULTILINE, "a\r\nb", "{control end}x{control home}y", "y|a\r\nbx" },
        { "pasted lines stay lines", ES_MULTILINE, "a\r\nb", "{control A}{control C}{control end}{control V}",
            "a\r\nba\r\nb|" },
        { "a password is not copied", ES_PASSWORD, "abc", "{control A}{control C}{control X}{end}", "abc|" },
        { "shift, delete at the end does nothing", 0, "ab", "{end}{delete}", "ab|" },
    } });
}

TEST(Edit, PastedLinesAreJoinedWhereOnlyOneFits)
{
    ControlBench bench;
    Window const edit = bench.Make("Edit", 0, { 10, 10, 130, 30 }, "[]");
    SetFocus(edit);
    // The two line ends in a row become one blank and the last one vanishes, as this edit has a
    // single line. The brackets below are its own text, and the caret starts between them.
    InputCopiedText("12 High Street\r\n\r\nLeeds\n");
    bench.Work("{right}{control V}");
    EXPECT_EQ(Shown(edit), "[12 High Street Leeds|]");
    EXPECT_EQ(bench.beeps, 0);
    // Selecting everything makes room for the paste, which is then cut to four characters, "12 H",
    // with one beep.
    SendMessage(edit, EM_LIMITTEXT, 4);
    bench.Work("{control A}{control V}");
    EXPECT_EQ(Shown(edit), "12 H|");
    EXPECT_EQ(bench.beeps, 1);
}

TEST(Edit, TheNumberBlockSeparatesDecimalsByAPointOnAnyKeyboard)
{
    ControlBench bench;
    Window const edit = bench.Make("Edit", 0, { 10, 10, 130, 30 });
    SetFocus(edit);
    // VK_PACKET brings characters that belong to no key of the keyboard, so its comma stays, while
    // the comma of VK_DECIMAL becomes a point. The character comes between press and release, as
    // it does from a real key.
    for (int const key : std::array<int, 2> { VK_DECIMAL, VK_PACKET }) {
        InputKey(key, true);
        InputText(",");
        InputKey(key, false);
    }
    bench.Run();
    EXPECT_EQ(GetWindowText(edit), ".,");
}

TEST(Edit, WholeCharactersOfTwoBytes)
{
    SetCodePage(932);
    // In code page 932 each pair of bytes is one character. Code that looked at single bytes would
    // find a backslash, 0x5C, in the second string.
    std::string const kanji = "\x8A\xBF\x8E\x9A", backslash = "\x95\x5C"; // the second byte looks like a "\"
    // From the end of the four bytes Left must go to 2, not to 3. In the row for lower case 0x41
    // is a second byte and stays, while the A behind it becomes "a". That literal is split because
    // "\x41A" would be read as one longer escape.
    Check(std::array<Case, 5> { {
        { "left and back", 0, kanji, "{end}{left}{back}", "|\x8E\x9A" },
        { "typed in two halves", 0, "a", "{end}" + backslash + "b", "a" + backslash + "b|" },
        { "selected", 0, "a" + backslash + "b", "{right}{shift right}", "a[" + backslash + "]b" },
        { "case leaves second bytes alone", ES_LOWERCASE, "",
            "\x83\x41"
            "A",
            "\x83\x41"
            "a|" },
        { "home, then delete", ES_MULTILINE, kanji, "{home}{delete}", "|\x8E\x9A" },
    } });
    // EXPECT_EQ goes on after a failure, so this is reached in that case too and later tests find
    // the code page they count on.
    SetCodePage(1252);
}

TEST(Edit, LimitHoldsForTypingOnly)
{
    ControlBench bench;
    Window const edit = bench.Make("Edit", 0, { 10, 10, 130, 30 });
    SetFocus(edit);
    SendMessage(edit, EM_LIMITTEXT, 3);
    // Drops the codes sent so far, so that the last one below comes from the typing.
    bench.TakeCodes();
    bench.Type("abcd");
    EXPECT_EQ(GetWindowText(edit), "abc");
    EXPECT_EQ(bench.TakeCodes().back(), EN_MAXTEXT);
    // The limit of 3 does not bind the program: all six characters go in, and EN_MAXTEXT is not
    // among the codes.
    SetWindowText(edit, "abcdef");
    EXPECT_EQ(GetWindowText(edit), "abcdef");
    EXPECT_EQ(bench.TakeCodes(), (std::vector<int> { EN_UPDATE, EN_CHANGE }));
    // Three of these letters take six bytes but count as three. The edit is emptied first, since
    // the old text would leave no room for typing.
    SetCodePage(932);
    SetWindowText(edit, "");
    bench.Type(FromUtf8("план"));
    EXPECT_EQ(GetWindowText(edit), FromUtf8("пла")) << "characters, not bytes";
    SetCodePage(1252);

    Window const lines = bench.Make("Edit", ES_MULTILINE | ES_WANTRETURN, { 10, 40, 130, 100 });
    SetFocus(lines);
    // A line end counts as two, so after "ab" there is no room for it and it is refused whole. The
    // c then still fits.
    SendMessage(lines, EM_LIMITTEXT, 3);
    bench.Type("ab\n");
    EXPECT_EQ(GetWindowText(lines), "ab") << "half a line break is none";
    bench.Type("c");
    EXPECT_EQ(GetWindowText(lines), "abc");
}

TEST(Edit, UndoingAnErasedLetterKeepsWhatWasTypedWhereThereAreSeveralSteps)
{
    ControlBench bench;
    Window const edit = bench.Make("Edit", 0, { 10, 10, 130, 80 }, "abcd");
    // With a second step allowed, Back no longer joins the typing: the first undo returns the z,
    // the next one the text from before.
    SendMessage(edit, EM_SETUNDOLIMIT, 2);
    SetFocus(edit);
    bench.Work("{control A}xyz{back}{control Z}");
    EXPECT_EQ(Shown(edit), "xyz|");
    bench.Work("{control Z}");
    EXPECT_EQ(Shown(edit), "abcd|");
}

TEST(Edit, MouseSelects)
{
    ControlBench bench;
    std::string text;
    // Each line is eight characters long with its line end, and there are far more of them than
    // the edit can show.
    for (char line = 'a'; line <= 'z'; ++line)
        text += std::string("word ") + line + "\r\n";
    Window const edit = bench.Make("Edit", ES_MULTILINE | WS_VSCROLL, { 10, 10, 130, 62 }, text);
    // The mouse of the bench moves on the screen, so places within the edit are converted.
    auto const at = [&](int x, int y) { return ClientToScreen(edit, { x, y }); };

    // This is in the second line. The first one fills 8 characters and "[word] b" another 8, hence
    // the 16.
    bench.DoubleClick(at(10, 20));
    EXPECT_EQ(Shown(edit).substr(0, 16), "word a\r\n[word] b");
    // No time has been advanced since the double click, so this click still belongs to it and
    // selects the whole line.
    bench.Click(at(10, 20));
    EXPECT_EQ(Shown(edit).substr(0, 16), "word a\r\n[word b]") << "the third click";

    bench.Press(at(0, 5));
    bench.Move(at(60, 90));
    bench.Advance(500); // it scrolls for as long as the mouse stays below
    EXPECT_GT(SendMessage(edit, EM_GETFIRSTVISIBLELINE), 3);
    bench.Release(at(60, 90));
    auto const top = SendMessage(edit, EM_GETFIRSTVISIBLELINE);
    // Time goes by with no button held, and the lines must stay where they are.
    bench.Advance(500);
    EXPECT_EQ(SendMessage(edit, EM_GETFIRSTVISIBLELINE), top);

    // The scroll bar is outside the client area, so its place is counted from the right end of
    // that.
    auto const bar = at(GetClientRect(edit).right + 5, 5); // its upper arrow
    bench.Click(bar);
    EXPECT_EQ(SendMessage(edit, EM_GETFIRSTVISIBLELINE), top - 1);
}

// The text comes into sight when the mouse is released, and not below it.
TEST(Edit, AClickAtTheEdgeSelectsNothing)
{
    std::string const wide(60, 'w');
    struct {
        char const* what;
        Style style;
        std::string text, keys;
        Point fromCorner; // at the bottom on the right
    } const cases[] {
        { "a letter that is seen in part", 0, wide, "{home}", { 1, 15 } },
        { "below the lines that are seen", ES_MULTILINE, "a\r\nb\r\nc\r\nd\r\ne\r\nf\r\ng\r\nh", "",
            { 120, 3 } },
        { "behind a line whose end is out of sight", ES_MULTILINE | ES_AUTOHSCROLL, wide + "\r\nshort",
            "{end}", { 120, 30 } },
    };
    for (auto const& c : cases) {
        ControlBench bench;
        Window const edit = bench.Make("Edit", c.style, { 10, 10, 130, 60 }, c.text);
        SetFocus(edit);
        bench.Work(c.keys);
        Rect const place = GetWindowRect(edit);
        // { 1, 15 } gives (129, 45) here, one pixel inside the right edge.
        Point const at = Point { place.right, place.bottom } - c.fromCorner;
        bench.Press(at);
        // If pressing had started to scroll by the clock, it would show by now.
        bench.Advance(100);
        // A tremble of one pixel. Had the text moved at the press, another character would be
        // under the pointer now and the selection would reach from the old one to it.
        bench.Move(at + Point { 1, 0 });
        bench.Release(at);
        // None of the texts holds a "[", so one that is found is the mark of a selection.
        EXPECT_EQ(Shown(edit).find('['), std::string::npos) << c.what << ": " << Shown(edit);
    }
}

TEST(Edit, TypingGoesOnWhereItBeganThoughTheMouseIsStillPulled)
{
    ControlBench bench;
    Window const edit = bench.Make("Edit", 0, { 10, 10, 130, 30 });
    Point const at = ClientToScreen(edit, { 3, 10 });
    bench.Press(at);
    for (char const* const letter : { "a", "b", "c" }) {
        bench.Type(letter);
        // If the mouse still selected from where it was pressed, this would move the caret or
        // select what was typed, and the next letter would go to the wrong place or replace the
        // others.
        bench.Move(at + Point { 1, 0 });
        bench.Move(at);
    }
    bench.Release(at);
    EXPECT_EQ(Shown(edit), "abc|");
}

TEST(Edit, ASelectionIsDrawnWhereItLies)
{
    ControlBench bench;
    Window const edit = bench.Make("Edit", ES_MULTILINE, { 10, 10, 60, 80 }, "wrapped wrapped\r\nwrapped");
    SetFocus(edit);
    // The steps follow one another in the same edit, so each starts from the selection that the
    // one before has left.
    for (auto const* const keys : { "{down}", "{shift right}", "{shift down}", "{shift up}", "{left}" }) {
        bench.Work(keys);
        // This must be kept before the edit is made invalid: it shows what the keys alone have
        // redrawn, and drawing everything afresh may not change a pixel of it.
        auto const drawn = bench.Screen();
        InvalidateRect(edit);
        bench.Run();
        EXPECT_EQ(bench.Screen(), drawn) << keys;
    }
}

TEST(Edit, CaretBlinksAndLeavesNothingBehind)
{
    ControlBench bench;
    Window const edit = bench.Make("Edit", 0, { 10, 10, 130, 30 }, "text");
    // Without the focus there is no caret; this is the picture to which the edit has to return.
    auto const before = bench.Screen();
    SetFocus(edit);
    bench.Run();
    auto const seen = bench.Screen();
    EXPECT_NE(seen, before);
    // The time has to cover one turn of the blinking and not a second one, or the caret would be
    // back already.
    bench.Advance(600);
    EXPECT_EQ(bench.Screen(), before);
    bench.Advance(600);
    EXPECT_EQ(bench.Screen(), seen);
    // The caret is visible at this moment, so losing the focus has to wipe it out.
    SetFocus(bench.parent);
    bench.Run();
    EXPECT_EQ(bench.Screen(), before);
}

}
