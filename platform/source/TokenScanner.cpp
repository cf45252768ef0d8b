/*
 * Splits source text into tokens by looking at the first character of each and letting a helper
 * find its end. Each EndOf function returns the position behind what it recognizes, or the one it
 * was given when nothing matches. The members `next` and `open` carry the state from call to call.
 * Because `open` survives the end of the source, a caller can scan line by line and pass what one
 * scanner left open to the next.
 */
#include "platform/source/TokenScanner.h"

#include "platform/CodePage.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

enum CharacterKind : std::uint8_t {
    blank = 1,
    digit = 2,
    letter = 4,
    wide = 8, // perhaps the first of two bytes
    inName = 16, // but not at its beginning
};

// A line end has no kind at all, since Next must be able to report it. Digits, "-" and "@" may
// continue a name but not begin one.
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
    for (unsigned char c : { '-', '@' })
        kinds[c] = inName;
    for (std::size_t c = 0x80; c < kinds.size(); ++c)
        kinds[c] = wide;
    return kinds;
}();

// char may be signed; without the cast, bytes from 0x80 on could give a negative index.
bool Is(char c, int kind) { return characterKinds[static_cast<unsigned char>(c)] & kind; }

std::size_t EndOfName(std::string_view source, std::size_t place)
{
    while (place < source.size() && Is(source[place], inName | wide))
        place += Is(source[place], inName) ? 1 : CharacterLength(source, place);
    return place + (place < source.size() && source[place] == '!'); // of an enumerated value
}

std::size_t EndOfDigits(std::string_view source, std::size_t place)
{
    while (place < source.size() && Is(source[place], digit))
        ++place;
    return place;
}

// Two more parts with one or two digits each, as in 2002-01-31 and 12:30:15, else `place` itself.
std::size_t EndOfParts(std::string_view source, std::size_t place, char separator)
{
    std::size_t end = place;
    for (int part = 0; part < 2; ++part) {
        if (end >= source.size() || source[end] != separator)
            return place;
        std::size_t const begin = end + 1;
        end = EndOfDigits(source, begin);
        // A part without digits or with more than two spoils the whole: "2002-01" is no date, and
        // its 2002 is read as a plain number.
        if (end == begin || end > begin + 2)
            return place;
    }
    return end;
}

std::size_t EndOfFraction(std::string_view source, std::size_t place)
{
    // Digits behind the dot are not required, so "5." is one number.
    return place < source.size() && source[place] == '.' ? EndOfDigits(source, place + 1) : place;
}

std::size_t EndOfExponent(std::string_view source, std::size_t place)
{
    if (place >= source.size() || (source[place] | 0x20) != 'e')
        return place;
    std::size_t begin = place + 1;
    begin += begin < source.size() && (source[begin] == '+' || source[begin] == '-');
    std::size_t const end = EndOfDigits(source, begin);
    // Without digits the "e" is no exponent: "1e" gives the number 1 and then the name "e".
    return end == begin ? place : end;
}

std::size_t EndOfNumber(std::string_view source, std::size_t begin)
{
    std::size_t const end = EndOfDigits(source, begin);
    // Exactly four digits can begin a date, one or two a time. All else, also a failed date or
    // time, falls through to the plain number. For ".5" there are no leading digits, and the
    // fraction begins at once.
    if (end == begin + 4)
        if (auto const date = EndOfParts(source, end, '-'); date != end)
            return date;
    if (end == begin + 1 || end == begin + 2)
        if (auto const time = EndOfParts(source, end, ':'); time != end)
            return EndOfFraction(source, time);
    return EndOfExponent(source, EndOfFraction(source, end));
}

// Comments lie one within the other. `depth` is 0 behind the end of the outermost.
std::size_t EndOfComment(std::string_view source, std::size_t place, std::uint32_t& depth)
{
    while (depth > 0 && place < source.size()) {
        char const c = source[place++];
        // A "*" or "/" as the very last character has no partner, and source[place] would lie
        // outside the text.
        if ((c != '*' && c != '/') || place == source.size())
            continue;
        if (c == '*' && source[place] == '/')
            --depth;
        else if (c == '/' && source[place] == '*')
            ++depth;
        else
            continue;
        ++place;
    }
    return place;
}

// Where the next line begins when "&" is the last character of this one, else `place` itself.
std::size_t EndOfContinuation(std::string_view source, std::size_t place)
{
    std::size_t const next = std::min(source.find_first_not_of(" \t\r", place + 1), source.size());
    // With nothing behind the "&", the text goes on in a line that this source does not hold. The
    // size returned tells ReadText so.
    if (next == source.size())
        return next;
    return source[next] == '\n' ? next + 1 : place;
}

std::size_t EndOfLine(std::string_view source, std::size_t place)
{
    std::size_t const end = std::min(source.find('\n', place), source.size());
    // Leaves "\r" out of the comment; Next then skips it as a blank.
    return end > place && source[end - 1] == '\r' ? end - 1 : end;
}

}

SourceToken TokenScanner::Next()
{
    // Something is open here only when the constructor was given it, or else the source has
    // already ended.
    if (next < source.size() && open != OpenSource()) [[unlikely]]
        return open.comments > 0 ? ReadComment(next) : ReadText(next);
    // The exchange clears the flag, so one line end is swallowed behind "&" and an empty line
    // after it still counts.
    for (; next < source.size(); ++next)
        if (!Is(source[next], blank) && (source[next] != '\n' || !std::exchange(isContinued, false)))
            break;
    if (next >= source.size())
        return { TokenKind::end, false, next, next };
    char const c = source[next];
    if (Is(c, letter | wide))
        return Finish(TokenKind::name, EndOfName(source, next));
    char const following = next + 1 < source.size() ? source[next + 1] : ' ';
    if (Is(c, digit) || (c == '.' && Is(following, digit)))
        return Finish(TokenKind::number, EndOfNumber(source, next));
    if (c == '\n')
        return Finish(TokenKind::lineEnd, next + 1);
    if (c == '"' || c == '\'') {
        // ReadText compares with open.quote, so it must be set first. `next` still points at the
        // quote, which thereby becomes part of the token.
        open.quote = c;
        return ReadText(next + 1);
    }
    if (c == '/' && following == '/')
        return Finish(TokenKind::comment, EndOfLine(source, next));
    if (c == '/' && following == '*') {
        open.comments = 1;
        return ReadComment(next + 2);
    }
    // A comment behind the "&" leaves the flag alone, so the line end after the comment is
    // swallowed as well.
    isContinued = c == '&' && IsLastInLine(next + 1);
    return Finish(isContinued ? TokenKind::continuation : TokenKind::sign, next + 1);
}

// Comments may follow.
bool TokenScanner::IsLastInLine(std::size_t place) const
{
    while (true) {
        while (place < source.size() && Is(source[place], blank))
            ++place;
        if (place >= source.size() || source[place] == '\n' || source.compare(place, 2, "//") == 0)
            return true;
        if (source.compare(place, 2, "/*") != 0)
            return false;
        std::uint32_t depth = 1;
        place = EndOfComment(source, place + 2, depth);
    }
}

SourceToken TokenScanner::ReadComment(std::size_t place)
{
    // The depth is changed in `open` itself, so what remains of it is there for the next line.
    auto token = Finish(TokenKind::comment, EndOfComment(source, place, open.comments));
    token.isUnclosed = open.comments > 0;
    return token;
}

SourceToken TokenScanner::ReadText(std::size_t place)
{
    bool goesOn = false;
    while (place < source.size() && source[place] != open.quote && source[place] != '\n') {
        // Only an "&" with nothing but blanks up to the line end continues a text. Any other is an
        // ordinary character.
        if (auto const line = source[place] == '&' ? EndOfContinuation(source, place) : place;
            line != place) {
            place = line;
            goesOn = place == source.size();
            continue;
        }
        // Steps over the "~", and the line below over the character behind it, so an escaped quote
        // does not end the text. A line end cannot be escaped away.
        if (source[place] == '~' && place + 1 < source.size() && source[place + 1] != '\n')
            ++place;
        place += Is(source[place], wide) ? CharacterLength(source, place) : 1;
    }
    // Must be found out before open.quote is cleared.
    bool const isClosed = place < source.size() && source[place] == open.quote;
    if (!goesOn)
        open.quote = 0;
    auto token = Finish(TokenKind::text, place + isClosed);
    // Also true for a text that goes on in the next line; open.quote still being set tells the two
    // apart.
    token.isUnclosed = !isClosed;
    return token;
}
