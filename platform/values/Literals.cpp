/*
 * Writes and reads texts with "~" escapes, and lists in braces made of such texts or of integers.
 * Escape and ReadUpTo are the two halves of the escaping and share one pair of tables. ParseList
 * and FormatList handle braces and commas and leave each item to a function they are given.
 * Reading works on a position that the helpers move forward, so each starts where the one before
 * it stopped.
 */
#include "platform/values/Literals.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <limits>

namespace {
// Goes with `controlLetters` place by place: the line feed and the "n" are both fourth. Change
// them together.
constexpr std::string_view controls = "\a\b\t\n\v\f\r";
constexpr std::string_view controlLetters = "abtnvfr";
constexpr std::string_view blanks = " \t\r\n\v\f";

std::string Escape(std::string_view text, std::string_view escaped)
{
    std::string result;
    result.reserve(text.size());
    while (!text.empty()) {
        auto const plain = std::min(text.find_first_of(escaped), text.size());
        // The second byte of a character can look like a tilde.
        std::size_t at = 0;
        // Steps by whole characters and may pass `plain`. Then the byte found was only part of a
        // character: it is copied as it is and the search goes on behind it.
        while (at < plain)
            at += CharacterLength(text, at);
        result += text.substr(0, at);
        text.remove_prefix(at);
        if (text.empty() || at > plain)
            continue;
        auto const control = controls.find(text.front());
        result += '~';
        // A line feed becomes "~n"; a sign without a letter, such as a quote, follows the tilde as
        // itself.
        result += control == std::string_view::npos ? text.front() : controlLetters[control];
        text.remove_prefix(1);
    }
    return result;
}

// Takes characters from text[at] up to `end` or the end of the text, and undoes their escapes.
std::string ReadUpTo(std::string_view text, std::size_t& at, std::optional<char> end)
{
    std::string result;
    // Without an `end` the comparison holds for every character, so the whole text is read. At an
    // `end` the position stays on it, for the caller to step over.
    while (at < text.size() && text[at] != end) {
        auto const escaped = text[at] == '~';
        // A tilde with nothing behind it is dropped.
        if (escaped && ++at == text.size())
            break;
        auto const length = CharacterLength(text, at);
        auto const letter = escaped ? controlLetters.find(text[at]) : std::string_view::npos;
        // An escaped character without a meaning of its own stands for itself: "~~" is "~". As it
        // is taken here, an escaped quote does not end the text.
        if (letter == std::string_view::npos)
            result += text.substr(at, length);
        else
            result += controls[letter];
        at += length;
    }
    return result;
}

void SkipBlanks(std::string_view text, std::size_t& at)
{
    at = std::min(text.find_first_not_of(blanks, at), text.size());
}

// `readItem` takes one item from text[at], or nothing.
template<class Item>
std::vector<Item> ParseList(
    std::string_view text, std::optional<Item> (*readItem)(std::string_view, std::size_t& at))
{
    // Looks for "{" first and for "," from then on; anything else ends the list. What was read
    // before a broken item is kept: "{1,x,3}" gives only 1, and a text without "{" gives nothing.
    std::vector<Item> items;
    std::size_t at = 0;
    char const* separator = "{";
    while (text.substr(at, 1) == separator) {
        SkipBlanks(text, ++at);
        auto item = readItem(text, at);
        if (!item)
            break;
        items.push_back(std::move(*item));
        SkipBlanks(text, at);
        separator = ",";
    }
    return items;
}

std::optional<std::string> ReadListString(std::string_view text, std::size_t& at)
{
    return text.substr(at, 1) == "\"" ? ReadStringLiteral(text, at) : std::nullopt;
}

std::optional<std::int32_t> ReadListInteger(std::string_view text, std::size_t& at)
{
    // The bool adds 1 to step over a minus sign; a minus without digits is no item.
    std::size_t const first = at + text.substr(at).starts_with('-');
    auto const end = std::min(text.find_first_not_of("0123456789", first), text.size());
    if (end == first)
        return {};
    using Limits = std::numeric_limits<std::int32_t>;
    auto const number = ParseInteger(text.substr(at, end - at)).value;
    at = end;
    // Numbers too large stop at the limits of 32 bits: "9999999999" becomes 2147483647.
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(number, Limits::min(), Limits::max()));
}

template<class Item>
std::string FormatList(std::vector<Item> const& items, auto formatItem)
{
    std::string result = "{";
    for (auto const& item : items) {
        // More than the brace means that an item stands there already, so a comma is due.
        if (result.size() > 1)
            result += ',';
        result += formatItem(item);
    }
    return result + '}';
}
}

// Other control characters, such as tabs, stay as they are here; EscapeStringObject escapes them
// and the single quote, too. UnescapeText undoes both.
std::string EscapeSourceText(std::string_view text) { return Escape(text, "\n\r\"~"); }
std::string EscapeStringObject(std::string_view text) { return Escape(text, "\a\b\t\n\v\f\r\"'~"); }

std::string UnescapeText(std::string_view text)
{
    std::size_t at = 0;
    return ReadUpTo(text, at, {});
}

// Whatever stands at `at` is taken as the quote, so `at` must lie within the text. Afterwards it
// is behind the closing quote, or at the end of the text if there was none.
std::optional<std::string> ReadStringLiteral(std::string_view text, std::size_t& at)
{
    auto const quote = text[at++];
    auto string = ReadUpTo(text, at, quote);
    if (at == text.size())
        return {};
    ++at;
    return string;
}

std::vector<std::string> ParseStringList(std::string_view text) { return ParseList(text, ReadListString); }
std::vector<std::int32_t> ParseIntegerList(std::string_view text) { return ParseList(text, ReadListInteger); }

std::string FormatStringList(std::vector<std::string> const& items)
{
    return FormatList(items, [](auto const& item) { return '"' + EscapeStringObject(item) + '"'; });
}

std::string FormatIntegerList(std::vector<std::int32_t> const& items)
{
    return FormatList(items, [](auto item) { return std::to_string(item); });
}
