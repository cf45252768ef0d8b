/*
 * Converts text between the current code page and Unicode, and walks, searches, compares and
 * changes the case of text in that code page. The page is one pointer for the whole process: it
 * picks the converters, the table of capitals and whether two bytes can form a character. Walking
 * rests on CharacterLength, which asks the tests for lead and trail bytes. Names fold A to Z
 * alone, while texts use the table of the page.
 */
#include "platform/CodePage.h"

#include <glib.h>
#include <iconv.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <span>

namespace {

// The C library's tables, one way.
class Converter {
public:
    Converter(char const* to, char const* from)
        : descriptor(iconv_open(to, from))
    {
    }
    ~Converter() { iconv_close(descriptor); }
    // A copy would close the same descriptor a second time.
    Converter(Converter const&) = delete;
    Converter& operator=(Converter const&) = delete;

    // `characterLength` tells how much to leave out where a character cannot be converted.
    template<class Length>
    std::string Convert(std::string_view text, std::string_view replacement, Length characterLength) const
    {
        std::string result;
        std::array<char, 4096> part; // a long text would take four times its room at once
        while (!text.empty()) {
            char *in = const_cast<char*>(text.data()), *out = part.data(); // iconv only reads the text
            std::size_t left = text.size(), room = part.size();
            // Even when it stops early, iconv has moved all four on past what it did convert. So
            // that part of the result is kept, and the text goes on behind it.
            bool const isWhole = iconv(descriptor, &in, &left, &out, &room) != static_cast<std::size_t>(-1);
            // A full buffer is no failure: the rest goes through the next round. errno is read
            // here, before another call can change it.
            bool const isFull = !isWhole && errno == E2BIG;
            result.append(part.data(), out);
            text.remove_prefix(text.size() - left);
            if (isWhole || isFull)
                continue;
            // At least one byte goes, or the loop would not end. For example, "a", 0xFF, "b" read
            // as UTF-8 gives "a", the replacement and "b".
            text.remove_prefix(characterLength(text));
            result += replacement;
        }
        return result;
    }

private:
    iconv_t descriptor;
};

// Capitals in a row, and how far behind them their small letters lie.
struct Capitals {
    // Both ends belong to the row. The small letter is the capital plus the distance: 0x8A + 0x10
    // = 0x9A.
    int first, last, distance;
};
// 0xD7 is left out between two rows, so it stays as it is. A row of one letter serves where the
// distance differs, as from 0x9F to 0xFF.
constexpr Capitals western[] = { { 'A', 'Z', 0x20 }, { 0xC0, 0xD6, 0x20 }, { 0xD8, 0xDE, 0x20 },
    { 0x8A, 0x8A, 0x10 }, { 0x8C, 0x8C, 0x10 }, { 0x8E, 0x8E, 0x10 }, { 0x9F, 0x9F, 0x60 } };
// Both letters have the same first byte. The rows of two bytes are wide Latin, Greek and Cyrillic.
constexpr Capitals doubleByte[] = { { 'A', 'Z', 0x20 }, { 0x8260, 0x8279, 0x21 }, { 0x839F, 0x83B6, 0x20 },
    { 0x8440, 0x844E, 0x30 }, { 0x844F, 0x8460, 0x31 } };

struct Page {
    int number;
    // In bytes. With 1, no byte counts as a lead or trail byte.
    int maxCharSize;
    char const* name;
    std::span<Capitals const> capitals;
};
constexpr std::array<Page, 2> pages { { { 1252, 1, "CP1252", western }, { 932, 2, "CP932", doubleByte } } };
// Points into `pages` at all times, because its place there is also the index of the converters.
Page const* current = &pages[0];

struct Converters {
    explicit Converters(Page const& page)
        : toUtf8("UTF-8", page.name)
        , toUtf32("UTF-32LE", page.name)
        , fromUtf8(page.name, "UTF-8")
    {
    }
    Converter toUtf8, toUtf32, fromUtf8;
};

Converters const& CurrentConverters()
{
    // In the order of `pages`. Both are opened at the first conversion and kept, so changing the
    // code page only moves a pointer. A page added above needs its entry here, too.
    static std::array<Converters, pages.size()> const converters { Converters(pages[0]),
        Converters(pages[1]) };
    return converters[static_cast<std::size_t>(current - pages.data())];
}

constexpr bool IsBetween(unsigned char byte, int first, int last) { return byte >= first && byte <= last; }

// Leaves bytes from 0x80 on alone, so a lead byte stays the same.
constexpr unsigned char Lower(unsigned char byte)
{
    return IsBetween(byte, 'A', 'Z') ? static_cast<unsigned char>(byte + ('a' - 'A')) : byte;
}

std::size_t AnsiLength(std::string_view text) { return CharacterLength(text, 0); }

// The first byte and all continuation bytes (10xxxxxx) after it: 2 for 0xC3 0xA9 "x". The text
// must not be empty. Whether the bytes are valid is not checked here.
std::size_t Utf8Length(std::string_view text)
{
    auto const next = std::find_if(
        text.begin() + 1, text.end(), [](unsigned char byte) { return (byte & 0xC0) != 0x80; });
    return static_cast<std::size_t>(next - text.begin());
}

struct Utf8Character {
    std::string_view bytes;
    gunichar code;
};

// The first one, which goes from the text.
Utf8Character TakeCharacter(std::string_view& utf8)
{
    auto const bytes = utf8.substr(0, Utf8Length(utf8));
    utf8.remove_prefix(bytes.size());
    // For bytes that are no valid character GLib answers -1 or -2, which as a gunichar lies above
    // all real codes. The bytes are handed on as they are.
    return { bytes, g_utf8_get_char_validated(bytes.data(), static_cast<gssize>(bytes.size())) };
}

// Many programs write a letter and its accent as two characters, and code pages have them as one.
std::string Composed(std::string_view utf8)
{
    constexpr gunichar firstAccent = 0x300;
    constexpr unsigned char firstByte = 0xCC; // of that one; most texts have no such byte
    // UTF-8 bytes sort as the codes do, and 0x300 is 0xCC 0x80. Without a byte from 0xCC on there
    // is no accent to join.
    if (std::ranges::none_of(utf8, [](unsigned char byte) { return byte >= firstByte; }))
        return std::string(utf8);
    std::string result;
    gunichar before = 0; // the last character of the result
    std::size_t begin = 0; // of that one
    while (!utf8.empty()) {
        auto const [character, code] = TakeCharacter(utf8);
        // An "e" followed by 0x301 gives 0xE9: its two bytes replace the "e" at the end of the
        // result.
        if (gunichar joined = 0; code >= firstAccent && g_unichar_compose(before, code, &joined)) {
            // Six bytes are the most that g_unichar_to_utf8 writes.
            std::array<char, 6> letter {};
            auto const length = static_cast<std::size_t>(g_unichar_to_utf8(joined, letter.data()));
            result.replace(begin, result.npos, letter.data(), length);
            // A further accent can then join the letter that has just been made, as in "e" with
            // 0x302 and then 0x301.
            before = joined;
        } else {
            // Must be noted before the character is appended, as it is where that one starts.
            begin = result.size();
            result += character;
            before = code;
        }
    }
    return result;
}

}

bool SetCodePage(int number)
{
    auto const page = std::ranges::find(pages, number, &Page::number);
    if (page == pages.end())
        return false;
    current = &*page;
    return true;
}

int GetACP() { return current->number; }

static bool IsLeadByte(unsigned char byte)
{
    return current->maxCharSize == 2 && (IsBetween(byte, 0x81, 0x9F) || IsBetween(byte, 0xE0, 0xFC));
}

static bool IsTrailByte(unsigned char byte)
{
    // Trail bytes overlap with ASCII letters and with lead bytes. So a single byte does not tell
    // what it is; one has to come from the start of a character.
    return current->maxCharSize == 2 && (IsBetween(byte, 0x40, 0x7E) || IsBetween(byte, 0x80, 0xFC));
}

std::u32string ToUnicode(std::string_view text)
{
    // 0xFFFD in little-endian order. The length is given because the text holds zero bytes.
    static constexpr std::string_view replacement { "\xFD\xFF\0\0", 4 };
    std::string const bytes = CurrentConverters().toUtf32.Convert(text, replacement, AnsiLength);
    std::u32string result(bytes.size() / sizeof(char32_t), U'\0');
    // Copied byte by byte into the characters, which relies on a little-endian machine, as
    // UTF-32LE is what the converter writes.
    std::copy(bytes.begin(), bytes.end(), reinterpret_cast<char*>(result.data()));
    return result;
}

std::string ToUtf8(std::string_view text)
{
    return CurrentConverters().toUtf8.Convert(text, "\xEF\xBF\xBD", AnsiLength);
}

std::string FromUtf8(std::string_view text)
{
    // Composed first, or "e" with a separate accent would become "e?" although the page has the
    // letter.
    return CurrentConverters().fromUtf8.Convert(Composed(text), "?", Utf8Length);
}

// A letter that the page lacks comes back as "?" and makes the difference. The right side is
// composed as well, because FromUtf8 does that to the left one.
bool IsInCodePage(std::string_view utf8) { return ToUtf8(FromUtf8(utf8)) == Composed(utf8); }

std::string WithPlainSigns(std::string_view utf8)
{
    // The minus sign is a mathematical symbol to Unicode, not a dash, so its type alone would miss
    // it.
    constexpr gunichar minus = 0x2212;
    std::string result;
    while (!utf8.empty()) {
        auto const [character, code] = TakeCharacter(utf8);
        auto const type = g_unichar_type(code);
        auto const plain = type == G_UNICODE_SPACE_SEPARATOR      ? " "
            : type == G_UNICODE_DASH_PUNCTUATION || code == minus ? "-"
            : type == G_UNICODE_FORMAT                            ? ""
                                                                  : character;
        // The page's own signs stay: 1252 has the en dash 0x2013, but 0x2010 becomes "-".
        // Comparing with `plain` first spares ordinary characters two conversions.
        result += plain == character || IsInCodePage(character) ? character : plain;
    }
    return result;
}

std::string_view WithoutMark(std::string_view utf8)
{
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    return utf8.starts_with(mark) ? utf8.substr(mark.size()) : utf8;
}

bool IsUtf8(std::string_view text)
{
    static Converter const converter("UTF-8", "UTF-8");
    // Bytes that cannot be read are dropped, so the text comes back unchanged only when it is
    // valid. An empty text is.
    return converter.Convert(text, "", Utf8Length) == text;
}

std::vector<std::string_view> CharactersOf(std::string_view text)
{
    // Views into the text, which has to outlive them.
    std::vector<std::string_view> characters;
    for (std::size_t at = 0; at < text.size(); at += characters.back().size())
        characters.push_back(text.substr(at, CharacterLength(text, at)));
    return characters;
}

std::size_t CountCharacters(std::string_view text)
{
    if (current->maxCharSize == 1)
        return text.size();
    std::size_t count = 0;
    for (std::size_t at = 0; at < text.size(); at += CharacterLength(text, at))
        ++count;
    return count;
}

std::string_view FirstCharacters(std::string_view text, std::size_t count)
{
    std::size_t end = 0;
    // A count beyond the end gives the whole text.
    for (; count > 0 && end < text.size(); --count)
        end += CharacterLength(text, end);
    return text.substr(0, end);
}

std::size_t CharacterLength(std::string_view text, std::size_t at)
{
    // A lead byte at the end, or before a byte that cannot follow it, counts as one character. So
    // walks always move on and do not step past the end.
    return at + 1 < text.size() && IsLeadByte(static_cast<unsigned char>(text[at]))
            && IsTrailByte(static_cast<unsigned char>(text[at + 1]))
        ? 2
        : 1;
}

// Blanks, digits and the like are never part of a longer character: what lies before them need not be read.
std::size_t CharacterBefore(std::string_view text, std::size_t at)
{
    constexpr unsigned char firstTrail = 0x40;
    auto before = at - std::min<std::size_t>(at, 1);
    // Goes back to just behind a byte below 0x40, where a character surely begins, or to the start
    // of the text. With one byte per character it stays at the byte before.
    while (
        current->maxCharSize > 1 && before > 0 && static_cast<unsigned char>(text[before - 1]) >= firstTrail)
        --before;
    // Then forward again, keeping the last beginning before `at`. In "1" 0x83 0x41 0x83 0x41 with
    // `at` 5, the way back ends at 1, and the walk over 1 and 3 answers 3.
    for (auto next = before; next < at; next += CharacterLength(text, next))
        before = next;
    return before;
}

std::string_view CutAtCharacter(std::string_view text, std::size_t bytes)
{
    if (text.size() <= bytes)
        return text;
    // Finds the character that holds the first byte too many, and cuts before it. "a" 0x83 0x41
    // cut at 2 bytes leaves "a".
    return text.substr(0, CharacterBefore(text, bytes + 1));
}

std::size_t FindAtCharacter(std::string_view text, std::string_view wanted, std::size_t from)
{
    auto found = text.find(wanted, from);
    // `from` must be the beginning of a character. `at` only moves forward, so the text is walked
    // once, however many finds are turned down.
    for (auto at = from; found != text.npos && current->maxCharSize > 1;
         found = text.find(wanted, found + 1)) {
        while (at < found)
            at += CharacterLength(text, at);
        // Otherwise the find began inside a character. Looking for "A" in 0x83 0x41 "A", the find
        // at 1 is passed over, as `at` goes from 0 to 2, and the one at 2 counts.
        if (at == found)
            break;
    }
    return found;
}

int CharacterCode(std::string_view character)
{
    int code = 0;
    // 0x83 0x41 becomes 0x8341.
    for (unsigned char const byte : character)
        code = code << 8 | byte;
    return code;
}

std::string CharacterOf(int code)
{
    auto const last = static_cast<char>(code);
    return code > 0xFF ? std::string { static_cast<char>(code >> 8), last } : std::string(1, last);
}

bool SameName(std::string_view a, std::string_view b)
{
    // Folding case keeps the length, so different lengths settle it at once.
    return a.size() == b.size() && (a == b || CompareNames(a, b) == 0);
}

int CompareNames(std::string_view a, std::string_view b)
{
    // One flag does for both names: lead bytes are not folded, so up to here both have had the
    // same ones.
    bool isTrail = false;
    for (std::size_t at = 0; at < std::min(a.size(), b.size()); ++at) {
        auto const one = static_cast<unsigned char>(a[at]), other = static_cast<unsigned char>(b[at]);
        // Trail bytes compare as they are. 0x41 and 0x61 after a lead byte belong to different
        // characters, not to one letter in two cases.
        int const difference = isTrail ? one - other : Lower(one) - Lower(other);
        if (difference != 0)
            return difference;
        isTrail = !isTrail && IsLeadByte(one);
    }
    // Where one name begins the other, the shorter one comes first.
    return a.size() == b.size() ? 0 : a.size() < b.size() ? -1 : 1;
}

bool IsInWord(std::string_view character)
{
    // Reads the first byte, so the character must not be empty.
    auto const first = static_cast<unsigned char>(character[0]);
    return first >= 0x80 || first == '_' || IsBetween(first, '0', '9') || IsBetween(first | 0x20, 'a', 'z');
}

std::string_view Trimmed(std::string_view text, std::string_view blanks)
{
    auto const begin = std::min(text.find_first_not_of(blanks), text.size());
    // With blanks alone, `begin` is the size, and npos + 1 wraps to 0. The count then wraps to a
    // huge number, but nothing is left from `begin` on, so the result is empty.
    return text.substr(begin, text.find_last_not_of(blanks) + 1 - begin);
}

std::string LowerName(std::string_view name)
{
    std::string result(name);
    bool isTrail = false;
    for (char& byte : result) {
        if (!isTrail)
            byte = static_cast<char>(Lower(static_cast<unsigned char>(byte)));
        isTrail = !isTrail && IsLeadByte(static_cast<unsigned char>(byte));
    }
    return result;
}

static int InCase(int code, bool upper)
{
    // For capitals the code is first moved back by the distance and then looked up: 'a' is 0x61,
    // less 0x20 is 0x41, which lies in the row. A code in no row stays as it is.
    for (auto const& [first, last, distance] : current->capitals)
        if (int const capital = upper ? code - distance : code; capital >= first && capital <= last)
            return upper ? capital : capital + distance;
    return code;
}

static std::string InCase(std::string_view text, bool upper)
{
    std::string result(text);
    for (std::size_t at = 0, length = 0; at < result.size(); at += length) {
        length = CharacterLength(result, at);
        int const code = CharacterCode(std::string_view(result).substr(at, length));
        // The last byte is enough, as both cases share the first: 0x8260 becomes 0x8281. So the
        // length stays the same, too.
        result[at + length - 1] = static_cast<char>(InCase(code, upper));
    }
    return result;
}

std::string LowerText(std::string_view text) { return InCase(text, false); }
std::string UpperText(std::string_view text) { return InCase(text, true); }
int UpperLetter(int code) { return InCase(code, true); }
bool SameText(std::string_view a, std::string_view b)
{
    return a.size() == b.size() && LowerText(a) == LowerText(b);
}

// In code page 1252, small and without its accent.
static int PlainLetter(char letter)
{
    // One letter for each code up to 0xFF. 0xC4 is first made small, 0xE4, and place 4 gives "a".
    static constexpr std::string_view accented = "aaaaaaaceeeeiiiidnooooo\xF7ouuuuyty"; // from 0xE0 on
    int const small = InCase(static_cast<unsigned char>(letter), false);
    switch (small) {
    case 0x9A:
    case 0xDF:
        return 's';
    case 0x9C:
        return 'o';
    case 0x9E:
        return 'z';
    default:
        return small < 0xE0 ? small
                            : static_cast<unsigned char>(accented[static_cast<std::size_t>(small - 0xE0)]);
    }
}

// For code page 1252 only, where each byte is a character.
static int CompareWithoutAccents(std::string_view a, std::string_view b)
{
    for (std::size_t at = 0; at < std::min(a.size(), b.size()); ++at)
        if (int const difference = PlainLetter(a[at]) - PlainLetter(b[at]))
            return difference;
    return a.size() == b.size() ? 0 : a.size() < b.size() ? -1 : 1;
}

int CompareTexts(std::string_view a, std::string_view b)
{
    int const difference
        = GetACP() == 1252 ? CompareWithoutAccents(a, b) : LowerText(a).compare(LowerText(b));
    // A tie is settled by the bytes, so that different letters do not count as equal. "A" comes
    // before "Ä", yet "Äb" comes before "Ac", since the second letters decide first.
    return difference ? difference : CompareNames(a, b);
}
