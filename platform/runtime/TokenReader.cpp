/*
 * Splits source text into tokens, one at a time, for the readers of declarations. The constructor
 * already reads the first token; Next then skips blanks, comments and continued lines, chooses a
 * reader by the first character, and Finish sets kind, token and next together. Tokens are views
 * into the text, which must outlive them. After a failure the reader stays at the end, so loops
 * that wait for the end still stop.
 */
#include "platform/runtime/TokenReader.h"

#include "platform/runtime/Literals.h"
#include "platform/windows/CodePage.h"

#include <array>

namespace {

enum CharacterKind : std::uint8_t {
    blank = 1,
    digit = 2,
    letter = 4,
    wide = 8, // perhaps the first of two bytes
    inName = 16, // but not at its beginning
};

// "\n" is not among the blanks because it is a token of its own. "-" may stand inside a name, so
// "a-b" is one name while "a - b" is three tokens.
constexpr auto characterKinds = [] {
    std::array<std::uint8_t, 256> kinds {};
    for (unsigned char c : { ' ', '\t', '\r', '\f', '\v' })
        kinds[c] = blank;
    for (int c = '0'; c <= '9'; ++c)
        kinds[static_cast<std::size_t>(c)] = digit | inName;
    for (int c = 'a'; c <= 'z'; ++c)
        kinds[static_cast<std::size_t>(c)] = kinds[static_cast<std::size_t>(c - 'a' + 'A')] = letter | inName;
    for (unsigned char c : { '_', '$', '#', '%' })
        kinds[c] = letter | inName;
    kinds['-'] = inName;
    for (std::size_t c = 0x80; c < kinds.size(); ++c)
        kinds[c] = wide;
    return kinds;
}();

// Without the cast, bytes from 0x80 on could be negative where char is signed and index outside
// the table.
bool Is(char c, int kind) { return characterKinds[static_cast<unsigned char>(c)] & kind; }

}

TokenReader::TokenReader(std::string_view text, std::size_t start)
    : source(text)
    , next(start)
{
    Next();
}

bool TokenReader::IsName(std::string_view name) const
{
    return kind == TokenKind::name && sameName(token, name);
}

void TokenReader::Next()
{
    SkipBlanks();
    place = next;
    if (next >= source.size())
        return Finish(TokenKind::end, next);
    char const c = source[next];
    if (c == '\n')
        return Finish(TokenKind::lineEnd, next + 1);
    if (c == '"' || c == '\'')
        return ReadText();
    if (Is(c, letter | wide))
        return ReadName();
    // A sign belongs to the number only if a digit follows directly: "-5" is one token, "- 5" two,
    // and "-.5" gives "-" and ".5".
    bool const isSigned = (c == '-' || c == '+' || c == '.') && next + 1 < source.size();
    if (Is(c, digit) || (isSigned && Is(source[next + 1], digit)))
        return ReadNumber();
    Finish(TokenKind::sign, next + 1);
}

void TokenReader::SkipLine()
{
    while (!IsLineEnd())
        Next();
    if (kind == TokenKind::lineEnd)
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
    // Copied before Next, which replaces the token.
    std::string text = token.find('~') == token.npos ? std::string(token) : UnescapeText(token);
    Next();
    return text;
}

bool TokenReader::Fail(std::string reason)
{
    // The first fault wins, as later ones may only follow from it. The result is false so that a
    // caller can return it directly.
    if (!fault)
        fault = SourceFault { place, std::move(reason) };
    next = source.size();
    Finish(TokenKind::end, next);
    return false;
}

void TokenReader::SkipBlanks()
{
    while (next < source.size()) {
        char const c = source[next];
        if (Is(c, blank))
            ++next;
        else if (c == '/' ? !SkipComment() : c != '&' || !SkipContinuation())
            return;
    }
}

bool TokenReader::SkipComment()
{
    if (source.compare(next, 2, "//") == 0) {
        // Stops before the line end, which still becomes a token. A block comment swallows the
        // line ends inside it.
        next = std::min(source.find('\n', next), source.size());
        return true;
    }
    if (source.compare(next, 2, "/*") != 0)
        return false;
    auto const end = source.find("*/", next + 2);
    place = next;
    if (end == source.npos)
        Fail("A comment begins here and never ends.");
    else
        next = end + 2;
    return true;
}

// "&" at the end of a line: the next one belongs to it.
bool TokenReader::SkipContinuation()
{
    // Blanks, "\r" and a line comment may follow the "&". With anything else behind it, or no line
    // end at all, it stays an ordinary sign.
    auto end = source.find_first_not_of(" \t\r", next + 1);
    if (end != source.npos && source.compare(end, 2, "//") == 0)
        end = source.find('\n', end);
    if (end == source.npos || source[end] != '\n')
        return false;
    next = end + 1;
    return true;
}

void TokenReader::ReadName()
{
    std::size_t end = next;
    // Wide characters are stepped over whole, since their second byte may look like an ASCII
    // character.
    while (end < source.size() && Is(source[end], inName | wide))
        end += Is(source[end], inName) ? 1 : CharacterLength(source, end);
    end += end < source.size() && source[end] == '!'; // of an enumerated value
    Finish(TokenKind::name, end);
}

// Also dates and times: 1900-01-01, 00:00:00.
void TokenReader::ReadNumber()
{
    std::size_t end = next + 1;
    while (end < source.size()) {
        char const c = source[end];
        // "+" continues a number only behind an exponent: "1e+5" is one token, but "1+5" gives "1"
        // and "+5".
        bool const isExponentSign = c == '+' && (source[end - 1] == 'e' || source[end - 1] == 'E');
        if (!Is(c, digit) && c != '.' && c != ':' && c != '-' && c != 'e' && c != 'E' && !isExponentSign)
            break;
        ++end;
    }
    Finish(TokenKind::number, end);
}

void TokenReader::ReadText()
{
    char const quote = source[next];
    std::size_t end = next + 1;
    while (end < source.size() && source[end] != quote && source[end] != '\n') {
        // Steps onto the escaped character, so that "~" before a quote does not end the text. A
        // line end is not skipped, and the text fails there.
        if (source[end] == '~' && end + 1 < source.size() && source[end + 1] != '\n')
            ++end;
        end += Is(source[end], wide) ? CharacterLength(source, end) : 1;
    }
    if (end >= source.size() || source[end] != quote) {
        Fail("A text begins here and does not end in its line.");
        return;
    }
    Finish(TokenKind::text, end + 1);
    // Takes the quotes off after Finish has moved next behind the closing one: with place 4 and
    // end 7, the token is the 2 characters from 5 on.
    token = source.substr(place + 1, end - place - 1);
}

void TokenReader::Finish(TokenKind newKind, std::size_t end)
{
    kind = newKind;
    token = source.substr(place, end - place);
    next = end;
}
