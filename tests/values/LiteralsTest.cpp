/*
 * Checks how source literals are written and read, and how names are judged. Escaped texts are
 * read back alone, inside a line of source and as elements of a list, under a single-byte and a
 * double-byte code page. SetCodePage acts beyond the call, so the first test returns to 1252
 * before its last expectations.
 */
#include "platform/values/Literals.h"

#include "platform/CodePage.h"
#include "platform/source/ReservedWords.h"

#include <gtest/gtest.h>

using Strings = std::vector<std::string>;
using Integers = std::vector<std::int32_t>;

TEST(Literals, EscapedTextsComeBackInEveryCodePage)
{
    std::string all;
    for (int byte = 1; byte < 256; ++byte)
        all += static_cast<char>(byte);
    // The second text ends in a byte that begins a double-byte character in 932 but has nothing
    // after it, so the reader must not run past the end.
    for (auto const page : { 1252, 932 }) {
        SetCodePage(page);
        // In 932 the second character ends in a byte that looks like a tilde.
        for (std::string const& text :
            { std::string("say \"it's ~ok~\"\t\r\n\f"), std::string("\x83\x7E~\x83"), all }) {
            EXPECT_EQ(UnescapeText(EscapeSourceText(text)), text) << page;
            EXPECT_EQ(UnescapeText(EscapeStringObject(text)), text) << page;
            std::size_t at = 1;
            // Reading starts at index 1, the opening quote. Quotes inside the text are escaped and
            // must not end it early.
            EXPECT_EQ(ReadStringLiteral("=\"" + EscapeStringObject(text) + "\",", at), text) << page;
            EXPECT_EQ(ParseStringList(FormatStringList({ text, "", text })), (Strings { text, "", text }))
                << page;
        }
    }
    SetCodePage(1252);
    // A source text keeps its tab and single quote as they are, whereas EscapeStringObject below
    // escapes both.
    EXPECT_EQ(EscapeSourceText("\"'\t~\r\n"), "~\"'\t~~~r~n");
    EXPECT_EQ(EscapeStringObject("\a\b\t\n\v\f\r\"'~"), "~a~b~t~n~v~f~r~\"~'~~");
}

TEST(Literals, AListEndsAtItsFirstMistake)
{
    struct {
        char const* text;
        Strings strings;
        Integers integers;
    } const cases[] = { { "", {}, {} }, { "{}", {}, {} }, { " {1}", {}, {} },
        { "{ 10 , 20 }", {}, { 10, 20 } }, { "{1,,2}", {}, { 1 } }, { "{1,}", {}, { 1 } },
        { "{1 2}", {}, { 1 } }, { "{1,-1,3}", {}, { 1, -1, 3 } }, { "{-}", {}, {} }, { "{7", {}, { 7 } },
        { "{99999999999999999999999}", {}, { 2147483647 } },
        { "{\"a~tb\", \"c~~d,\"}", { "a\tb", "c~d," }, {} }, { "{\"a\",\"b", { "a" }, {} },
        { "{\"a\",\"b~", { "a" }, {} }, { "{\"a\" \"b\"}", { "a" }, {} } };
    // Both parsers get each text, and the one that expects the other kind of element returns an
    // empty list. What stood before the mistake is kept: "{1,,2}" gives 1, and an unfinished
    // string is dropped. A number that is too large becomes 2147483647 and is no mistake.
    for (auto const& c : cases) {
        EXPECT_EQ(ParseStringList(c.text), c.strings) << c.text;
        EXPECT_EQ(ParseIntegerList(c.text), c.integers) << c.text;
    }
    EXPECT_EQ(FormatIntegerList({ 1, -2 }), "{1,-2}");
}

TEST(ReservedWords, NamesAreJudgedInAnyCase)
{
    struct {
        char const* name;
        bool word, reserved;
        int pronoun;
        bool usable;
    } const cases[] = { { "Select", true, true, 0, false }, { "_DEBUG", true, true, 0, false },
        { "THIS", true, true, 1, false }, { "parent", true, true, 2, false },
        { "Super", true, true, 3, false }, { "readonly", true, true, 0, false },
        { "Value", false, true, 0, false }, { "NULL", false, true, 0, false },
        { "selected", false, false, 0, true }, { "cb_1", false, false, 0, true },
        { "_x$#%-", false, false, 0, true },
        { "b\xFC"
          "cher",
            false, false, 0, true },
        { "1a", false, false, 0, false }, { "", false, false, 0, false }, { "a b", false, false, 0, false },
        { "a\x93", false, false, 0, false }, { "\aold", false, false, 0, false },
        { "a234567890123456789012345678901234567890", false, false, 0, true },
        { "a2345678901234567890123456789012345678901", false, false, 0, false } };
    // A word of the language is also a reserved name, but "Value" and "NULL" are reserved without
    // being words. The pronouns this, parent and super count as 1, 2 and 3. Of the two long names,
    // the one with 40 characters is usable and the one with 41 is not.
    for (auto const& c : cases) {
        EXPECT_EQ(IsReservedWord(c.name), c.word) << c.name;
        EXPECT_EQ(IsReservedName(c.name), c.reserved) << c.name;
        EXPECT_EQ(GetPronounIndex(c.name), c.pronoun) << c.name;
        EXPECT_EQ(libIsUsableName(c.name), c.usable) << c.name;
    }
}
