/*
 * Turns the tokens of a source into short texts that can be compared with the expected ones.
 * Tokens scans a source in one go, while TokensByLine scans it line by line and hands the open
 * comment or string from one scanner to the next. The last test switches the code page to one with
 * characters of two bytes.
 */
#include "platform/source/TokenScanner.h"

#include "platform/CodePage.h"

#include <gtest/gtest.h>

namespace {

// One letter and the text of each token; "?" behind what has no end.
std::string Tokens(std::string_view source, std::size_t start = 0, OpenSource before = {})
{
    std::string result;
    TokenScanner scanner(source, start, before);
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next()) {
        if (!result.empty())
            result += ' ';
        // The kind is the index into this string, so its letters must stand in the order of
        // TokenKind. The "e" is not written, as the loop stops at the end token.
        result += "elnxtsc&"[static_cast<int>(token.kind)];
        if (token.kind != TokenKind::lineEnd && token.kind != TokenKind::continuation)
            result.append(1, ':').append(source.substr(token.begin, token.end - token.begin));
        result += token.isUnclosed ? "?" : "";
    }
    return result;
}

// The same, but one line after the other as an editor keeps them.
std::string TokensByLine(std::string_view source)
{
    std::string result;
    OpenSource open;
    while (!source.empty()) {
        auto const line = source.substr(0, source.find('\n'));
        TokenScanner scanner(line, 0, open);
        for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next())
            result.append(line.substr(token.begin, token.end - token.begin)).append(1, '|');
        // Taken after the last token of the line, when the scanner knows what is still open there.
        open = scanner.Open();
        // The last line may have no line break; the minimum keeps the step from going past the end
        // of the text.
        source.remove_prefix(std::min(line.size() + 1, source.size()));
    }
    return result;
}

}

TEST(TokenScanner, GivesEveryToken)
{
    struct Case {
        std::string_view source, tokens;
    };
    // An "&" continues a line only if nothing but blanks and comments follow: in "a & b &" the
    // first is a symbol, the last a continuation. A hyphen belongs to a name it directly follows,
    // as in a-b, but not to a number, as in 10-b.
    constexpr Case cases[] = {
        { "if a = 1 then // one\r\nelse", "n:if n:a s:= x:1 n:then c:// one l n:else" },
        { "/* a /* b */ c */ d", "c:/* a /* b */ c */ n:d" },
        { "a /* b /* c */\nd", "n:a c:/* b /* c */\nd?" },
        { "s = \"abc\r\nd", "n:s s:= t:\"abc\r? l n:d" },
        { "'a~'b~~' 'c", "t:'a~'b~~' t:'c?" },
        { "s = \"a &\r\nb\" c", "n:s s:= t:\"a &\r\nb\" n:c" },
        { "\"a&b & c\"", "t:\"a&b & c\"" },
        { "\"a ~", "t:\"a ~?" },
        { "a + & // b\n/* c */ & /* d */\n e\nf", "n:a s:+ & c:// b c:/* c */ & c:/* d */ n:e l n:f" },
        { "a & b &", "n:a s:& n:b &" },
        { "10-b 1else 1: b -1 a-b m_-", "x:10 s:- n:b x:1 n:else x:1 s:: n:b s:- x:1 n:a-b n:m_-" },
        { "2002-01-31 12:30:15.250 .5 3e+2 1.5e 1000-1",
            "x:2002-01-31 x:12:30:15.250 x:.5 x:3e+2 x:1.5 n:e x:1000 s:- x:1" },
        { "Right! a[1] cb_1.text s@t", "n:Right! n:a s:[ x:1 s:] n:cb_1 s:. n:text n:s@t" },
    };
    for (auto const& [source, tokens] : cases)
        EXPECT_EQ(Tokens(source), tokens) << source;
}

TEST(TokenScanner, ReadsLineByLine)
{
    EXPECT_EQ(TokensByLine("a /* b\n/* c */ d\n*/ e\n"), "a|/* b|/* c */ d|*/|e|");
    EXPECT_EQ(TokensByLine("s = \"a &\nb\" + c\n\"d\ne"), "s|=|\"a &|b\"|+|c|\"d|e|");
    EXPECT_EQ(TokensByLine("\"a &\n\nb"), "\"a &|b|");
}

TEST(TokenScanner, TakesCharactersOfTwoBytesWhole)
{
    ASSERT_TRUE(SetCodePage(932));
    // Taken as a character of its own, the "~" would escape the closing quote and leave the string
    // without an end.
    EXPECT_EQ(
        Tokens("\"\x83~\" \x83\x7C-1"), "t:\"\x83~\" n:\x83\x7C-1"); // their second byte is a "~" and a "|"
    ASSERT_TRUE(SetCodePage(1252));
}
