/*
 * Puts a filter between the scanner and the code that reads declarations. The constructor already
 * reads the first token, and from then on the current one can be examined, taken or skipped. Next
 * drops comments and continuations, strips quotes and joins a sign to its number. A fault ends the
 * source for the reader, so loops over tokens stop without checks of their own.
 */
#include "platform/source/TokenReader.h"

#include "platform/CodePage.h"
#include "platform/values/Literals.h"

namespace {

// A text of several lines without the "&" at the end of each but the last.
std::string JoinLines(std::string_view text)
{
    std::string joined;
    for (auto end = text.find('\n'); end != text.npos; end = text.find('\n')) {
        // Cuts at the last "&" before the line end, and with it the blanks or "\r" behind it:
        // "ab&\r\ncd" becomes "abcd". Blanks that begin the next line stay.
        joined += text.substr(0, text.rfind('&', end));
        text.remove_prefix(end + 1);
    }
    return joined.append(text);
}

bool BeginsWithNumber(std::string_view text)
{
    auto const token = TokenScanner(text).Next();
    return token.kind == TokenKind::number && token.begin == 0;
}

}

TokenReader::TokenReader(std::string_view text, std::size_t start)
    : source(text)
    , scanner(text, start)
{
    Next();
}

bool TokenReader::IsName(std::string_view name) const
{
    return kind == TokenKind::name && SameName(token, name);
}

std::string_view TokenReader::TextSince(std::size_t begin) const
{
    auto const text = source.substr(begin, place - begin);
    // A text of blanks alone gives npos, and npos + 1 is 0, thus an empty result.
    return text.substr(0, text.find_last_not_of(" \t\r") + 1);
}

void TokenReader::Next()
{
    auto next = scanner.Next();
    while (!next.isUnclosed && (next.kind == TokenKind::comment || next.kind == TokenKind::continuation))
        next = scanner.Next();
    place = next.begin;
    Finish(next.kind, next.end);
    if (kind == TokenKind::name || kind == TokenKind::lineEnd)
        return; // as most are
    if (next.isUnclosed)
        Fail(next.kind == TokenKind::comment ? "A comment begins here and never ends."
                                             : "A text begins here and does not end in its line.");
    else if (kind == TokenKind::text)
        token = token.substr(1, token.size() - 2);
    else if ((IsSign('-') || IsSign('+')) && BeginsWithNumber(source.substr(next.end, 2)))
        Finish(TokenKind::number, scanner.Next().end);
}

void TokenReader::SkipLine()
{
    while (!IsLineEnd())
        Next();
    if (kind == TokenKind::lineEnd)
        Next();
}

// Names may contain "-", so "a-1" is one name. Cut(1) leaves "a", and the next token is the number
// -1.
void TokenReader::Cut(std::size_t length)
{
    scanner.MoveTo(place + length);
    Finish(TokenKind::name, place + length);
}

void TokenReader::SkipStatement()
{
    while (!IsLineEnd() && !IsSign(';'))
        Next();
    if (kind != TokenKind::end)
        Next();
}

bool TokenReader::Take(char sign)
{
    bool const is = IsSign(sign);
    if (is)
        Next();
    return is;
}

bool TokenReader::TakeName(std::string_view name)
{
    bool const is = IsName(name);
    if (is)
        Next();
    return is;
}

std::string TokenReader::TakeText()
{
    // Lines are joined before escapes are undone, because JoinLines takes every line end for a
    // continued one.
    std::string text = token.find('\n') == token.npos ? std::string(token) : JoinLines(token);
    if (text.find('~') != text.npos)
        text = UnescapeText(text);
    Next();
    return text;
}

bool TokenReader::Fail(std::string reason)
{
    // `place` stays at the faulty token. The false result lets a caller fail and return in one
    // statement.
    if (!fault)
        fault = SourceFault { place, std::move(reason) };
    scanner.MoveTo(source.size());
    Finish(TokenKind::end, source.size());
    return false;
}
