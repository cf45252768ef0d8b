/*
 * Checks text functions that must treat a double-byte character as a unit, in searching, changing
 * case, classifying and counting. The fixture selects code page 932, and the tables hold texts
 * whose second bytes look like ordinary letters or signs. Positions in the results are byte
 * offsets, not character numbers.
 */
#include "foundation/MultiByteText.h"

#include <gtest/gtest.h>

#include "platform/windows/CodePage.h"

namespace {

class MultiByteTextTest : public testing::Test {
protected:
    // The code page is shared by the whole process, so the destructor sets 1252 for whatever runs
    // next.
    MultiByteTextTest() { SetCodePage(932); }
    ~MultiByteTextTest() override { SetCodePage(1252); }
};

using Place = std::optional<std::size_t>;

// 0x82 0xA0 is one character; so are 0x83 0x7C, 0x94 0x5C and 0x83 0x41, whose second bytes look like "|",
// "\" and "A".
TEST_F(MultiByteTextTest, FindsCharactersNotHalvesOfThem)
{
    // In the third text bytes 0 and 1 are one character, so the bars stand at 2 and 4 and the 0x7C
    // at 1 is not reported. Searching for 0 gives the end of the text, 3 for "abc", but nothing in
    // an empty text.
    struct {
        std::string_view text;
        unsigned character;
        Place first, last;
    } const cases[] = {
        { "\x82\xA0", 0xA0, {}, {} },
        { "\x82\xA0", 0x82A0, 0, 0 },
        { "\x83\x7C|a|", '|', 2, 4 },
        { "\x94\x5C\\", '\\', 2, 2 },
        { "x\x83\x41", 'A', {}, {} },
        { "\x83\x41\x83\x41", 0x8341, 0, 2 },
        { "abc", 0, 3, 3 },
        { "", 0, {}, {} },
        { "", 'a', {}, {} },
    };
    for (auto const& c : cases) {
        EXPECT_EQ(MbsFindChar(c.text, c.character), c.first) << c.text;
        EXPECT_EQ(MbsFindLastChar(c.text, c.character), c.last) << c.text;
    }
}

TEST_F(MultiByteTextTest, FindsTextOnlyWhereACharacterBegins)
{
    // In the first text the bar at 1 is a second byte, so the match is at 4. An empty pattern
    // matches at 0 unless the text is empty too.
    struct {
        std::string_view text, pattern;
        Place expected;
    } const cases[] = {
        { "\x83|ab|ab", "|ab", 4 },
        { "abc", "", 0 },
        { "", "", {} },
        { "abc", "bcd", {} },
        { "a\x82\xA0", "\x82\xA0", 1 },
    };
    for (auto const& c : cases)
        EXPECT_EQ(MbsFindString(c.text, c.pattern), c.expected) << c.text;
}

TEST_F(MultiByteTextTest, ChangesLettersOnly)
{
    // The count is in bytes and stops at the end of the text: 9 asked of a text of four bytes
    // gives 4. A count of 2 that ends between the halves of a character still gives 2 and leaves
    // both halves as they were.
    struct {
        std::string text;
        std::size_t count;
        unsigned mode;
        std::string_view expected;
        std::size_t stepped;
    } const cases[] = {
        { "aB", 2, swapCase, "Ab", 2 },
        { "a\x83\x61z", 9, toUpper, "A\x83\x61Z", 4 },
        { "A\x83\x41Z", 4, toLower, "a\x83\x41z", 4 },
        { "abcd", 2, toUpper, "ABcd", 2 },
        { "a\x83\x61", 2, toUpper, "A\x83\x61", 2 },
        { "\xE0\xE0", 2, toUpper, "\xE0\xE0", 2 },
        { "", 5, toUpper, "", 0 },
    };
    for (auto const& c : cases) {
        std::string text = c.text;
        EXPECT_EQ(MbsChangeCase(text, c.count, c.mode), c.stepped) << c.text;
        EXPECT_EQ(text, c.expected) << c.text;
    }
}

TEST_F(MultiByteTextTest, TellsWhatEachByteIs)
{
    // An index beyond the end answers for the last byte, so 9 gives the same as 2. A blank cannot
    // follow 0x83 as a second byte, so it is classed as none, and the next byte is single again.
    struct {
        std::string_view text;
        std::size_t index;
        ByteClass expected;
    } const cases[] = {
        { "a\x83\x41", 0, ByteClass::single },
        { "a\x83\x41", 1, ByteClass::lead },
        { "a\x83\x41", 2, ByteClass::trail },
        { "a\x83\x41", 9, ByteClass::trail },
        { "\x83 a", 1, ByteClass::none },
        { "\x83 a", 2, ByteClass::single },
        { "", 0, ByteClass::none },
    };
    for (auto const& c : cases)
        EXPECT_EQ(MbsByteClass(c.text, c.index), c.expected) << c.text << c.index;
}

TEST_F(MultiByteTextTest, CountsWholeCharacters)
{
    EXPECT_EQ(MbsCharCount("a\x83\x41\x82\xA0z"), 4u);
    // A first byte without its second is not counted.
    EXPECT_EQ(MbsCharCount("a\x83"), 1u);
    // Here every byte is a character, so the same kind of text counts 3.
    SetCodePage(1252);
    EXPECT_EQ(MbsCharCount("a\x83\x41"), 3u);
}

}
