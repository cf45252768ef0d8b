/*
 * Checks how names and texts are compared, converted, searched and cut under code page 1252, where
 * a character is one byte, and 932, where it is one or two. The second byte of a pair can look
 * like a letter, a bar or a backslash, so many cases check that nothing acts on half a character.
 * The code page is state that all these functions share, and a test that needs another than 1252
 * sets it before it calls them.
 */
#include "platform/CodePage.h"

#include <gtest/gtest.h>

#include <random>

namespace {

class CodePageTest : public testing::Test {
protected:
    // Runs even when an ASSERT ends a test early, so the next test starts from 1252 again.
    ~CodePageTest() override { SetCodePage(1252); }
};

TEST_F(CodePageTest, NamesCompareByWholeCharacters)
{
    struct {
        char const* what;
        int codePage;
        std::string_view a, b;
        bool same;
    } const cases[] = {
        { "case does not count", 1252, "dw_Orders", "DW_orders", true },
        { "only A to Z fold", 1252, "\xC4", "\xE4", false },
        { "a beginning is another name", 1252, "dw", "dw_1", false },
        { "a trail byte is no letter", 932, "\x83\x41", "\x83\x61", false },
        { "after a whole character letters fold again", 932, "\x83\x41X", "\x83\x41x", true },
        { "half a character at the end", 932, "x\x83", "X\x83", true },
    };
    // In 932, 83 41 is one character; folding its second byte like the letter A would give 83 61,
    // which is another one.
    for (auto const& c : cases) {
        ASSERT_TRUE(SetCodePage(c.codePage));
        EXPECT_EQ(SameName(c.a, c.b), c.same) << c.what;
        // Lowered names must be equal exactly when SameName says so, and swapping two names must
        // turn their order round.
        EXPECT_EQ(LowerName(c.a) == LowerName(c.b), c.same) << c.what;
        EXPECT_EQ(CompareNames(c.a, c.b) < 0, CompareNames(c.b, c.a) > 0) << c.what;
    }
}

TEST_F(CodePageTest, ConvertsWhatItCanAndMarksTheRest)
{
    struct {
        int codePage;
        // What comes back differs from ansi where a byte stood for nothing: 81 has no character in
        // 1252, becomes U+FFFD and returns as a question mark.
        std::string_view ansi, utf8, back;
    } const cases[] = {
        { 1252, "\x80 50", "€ 50", "\x80 50" },
        { 1252, "a\x81z", "a\uFFFDz", "a?z" },
        { 932, "\x95\x5C\\", "表\\", "\x95\x5C\\" },
        { 932, "a\x82", "a\uFFFD", "a?" },
    };
    for (auto const& c : cases) {
        ASSERT_TRUE(SetCodePage(c.codePage));
        EXPECT_EQ(ToUtf8(c.ansi), c.utf8);
        EXPECT_EQ(FromUtf8(c.utf8), c.back);
    }
    SetCodePage(1252);
    // The text ends after two of the three bytes of a character, and they give one question mark
    // together, not one each.
    EXPECT_EQ(FromUtf8("x表y\xE8\xA1"), "x?y?");
    EXPECT_EQ(ToUnicode("\x80!"), U"€!");
    // A page that is not known is refused and leaves the one in use as it was.
    EXPECT_FALSE(SetCodePage(7));
    EXPECT_EQ(GetACP(), 1252);
}

TEST_F(CodePageTest, PutsLettersAndAccentsTogether)
{
    struct {
        int codePage;
        std::string_view utf8, ansi;
        // False as soon as one character has no place in the page and a question mark had to stand
        // in.
        bool isWhole;
    } const cases[] = {
        { 1252, "re\u0301sume\u0301", "r\xE9sum\xE9", true },
        { 1252, "u\u0308\u0304", "?", false }, // a letter with two of them, which only others have
        { 1252, "x\u0301 \u0301", "x? ?", false }, { 932, "\u304B\u3099", "\x82\xAA", true },
        { 932, "\u212B", "\x81\xF0", true }, // not made another letter
    };
    for (auto const& c : cases) {
        SetCodePage(c.codePage);
        EXPECT_EQ(FromUtf8(c.utf8), c.ansi) << c.utf8;
        EXPECT_EQ(IsInCodePage(c.utf8), c.isWhole) << c.utf8;
    }
}

// Numbers of spreadsheets and texts of browsers are full of them.
TEST_F(CodePageTest, TakesPlainSignsForThoseThatItLacks)
{
    // Marks without width vanish, thin spaces and odd hyphens become plain ones. The no-break
    // space and the dash stay because 1252 has them, the omega because no plain sign would do for
    // it.
    EXPECT_EQ(WithPlainSigns("\uFEFF1\u202F234\u2009€ \u2212 5\u200B, 2026\u201104, caf\u00E9\u00A0– Ω"),
        "1 234 € - 5, 2026-04, caf\u00E9\u00A0– Ω");
}

// Converted part by part, and letters lie on the borders.
TEST_F(CodePageTest, ConvertsLongTextsWhole)
{
    // The signs take three bytes each in UTF-8, so shifting them by 0, 1 and 2 bytes puts each of
    // their bytes on a border once.
    for (std::size_t const first : { 0, 1, 2 }) {
        std::string ansi(first, 'x'), utf8(first, 'x');
        for (int i = 0; i < 10'000; ++i) {
            ansi += "\x80?";
            utf8 += "€表";
        }
        EXPECT_EQ(FromUtf8(utf8), ansi);
        EXPECT_EQ(FromUtf8(ToUtf8(ansi)), ansi);
        EXPECT_FALSE(IsInCodePage(utf8));
        EXPECT_TRUE(IsInCodePage(ToUtf8(ansi)));
    }
}

// The second bytes look like "|", "\\" and "A".
TEST_F(CodePageTest, FindsTextOnlyWhereACharacterBegins)
{
    SetCodePage(932);
    constexpr auto none = std::string_view::npos;
    struct {
        std::string_view text, wanted;
        std::size_t from, expected;
    } const cases[] = {
        { "\x83\x7C|a|", "|", 0, 2 },
        { "\x83\x7C|a|", "|", 3, 4 },
        { "\x94\x5C\\", "\\", 0, 2 },
        { "x\x83\x41", "A", 0, none },
        { "\x83|ab|ab", "|ab", 0, 4 },
        { "a\x82\xA0", "\x82\xA0", 0, 1 },
        { "abc", "bcd", 0, none },
    };
    // In the fifth case the bar at 1 belongs to the character begun by 83, so the first true match
    // is at 4.
    for (auto const& c : cases)
        EXPECT_EQ(FindAtCharacter(c.text, c.wanted, c.from), c.expected) << c.text;
    SetCodePage(1252);
}

TEST_F(CodePageTest, FindsTheCharacterBeforeAnyPlace)
{
    SetCodePage(932);
    // A fixed seed, so a failure comes back on the next run.
    std::mt19937 random(7);
    // Some pieces are half a character and join with whatever follows, so the borders can only be
    // found by reading from the front, as CharactersOf does.
    static constexpr char const* pieces[]
        = { "\x84\x81", "|", "\x81\x40", "a", "1", "\x83\x7C", "\x84", "\xB1" };
    for (int round = 0; round < 200; ++round) {
        std::string text;
        for (int i = 0; i < 8; ++i)
            text += pieces[random() % std::size(pieces)];
        std::size_t begin = 0;
        for (auto const character : CharactersOf(text)) {
            // For a character of two bytes at 3, both 4 and 5 must lead back to 3.
            for (std::size_t at = begin + 1; at <= begin + character.size(); ++at)
                ASSERT_EQ(CharacterBefore(text, at), begin) << ToUtf8(text) << " " << at;
            begin += character.size();
        }
    }
}

TEST_F(CodePageTest, LettersOfAllAlphabetsHaveTwoCases)
{
    struct {
        int codePage;
        char const *capitals, *small;
    } const cases[] = {
        { 1252, "AZ ÀÞ×ß ŠŒŽŸ €", "az àþ×ß šœžÿ €" },
        { 932, "AZ ΑΩ АЕЁЖНОЯ ＡＺ 表ソ能ー", "az αω аеёжноя ａｚ 表ソ能ー" },
    };
    for (auto const& [codePage, capitals, small] : cases) {
        SetCodePage(codePage);
        EXPECT_EQ(ToUtf8(LowerText(FromUtf8(capitals))), small);
        EXPECT_EQ(ToUtf8(UpperText(FromUtf8(small))), capitals);
        // A beginning sorts before the longer text though its letters are small, which by bytes
        // alone would come after the capitals.
        EXPECT_LT(CompareTexts(FromUtf8(small).substr(0, 2), FromUtf8(capitals)), 0);
    }
    // Relies on the 932 that the loop leaves set, as 1252 has no Cyrillic letters.
    EXPECT_LT(CompareTexts(FromUtf8("ёлка"), FromUtf8("Жук")), 0);
    EXPECT_LT(CompareTexts(FromUtf8("Ёлка"), FromUtf8("жук")), 0);
}

TEST_F(CodePageTest, CutsBetweenCharacters)
{
    SetCodePage(932);
    // The literal is split because b would otherwise be read as another digit of the hexadecimal
    // escape.
    EXPECT_EQ(CutAtCharacter("a\x95\x5C"
                             "b",
                  2),
        "a");
    EXPECT_EQ(CutAtCharacter("a\x95\x5C"
                             "b",
                  3),
        "a\x95\x5C");
    EXPECT_EQ(CutAtCharacter("a", 3), "a");
    SetCodePage(1252);
    EXPECT_EQ(CutAtCharacter("a\x95\x5C", 2), "a\x95");
}

}
