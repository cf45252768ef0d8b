#include "platform/editor/ScriptColours.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/compiler/Words.h"
#include "platform/source/ReservedWords.h"

#include <algorithm>

namespace {

constexpr Colour plain = RGB(0, 0, 0);

constexpr std::size_t manyLines = 100; // in one change

// They may be names as well, so it depends on what stands before them in the line.
bool IsOfExceptions(std::string_view name, std::string_view before)
{
    constexpr Word words[] = { Word::Try, Word::Catch, Word::Finally, Word::Throw };
    return (before.empty() || before == ";" || IsReservedWord(before))
        && std::ranges::count(words, FindWord(name).word) > 0;
}

// Behind "." and ":" every word is a name.
Colour ColourOf(
    SourceToken const& token, std::string_view line, std::string_view before, TextColours const& colours)
{
    switch (token.kind) {
    case TokenKind::comment:
        return colours.comments;
    case TokenKind::text:
        return colours.texts;
    case TokenKind::number:
        return colours.numbers;
    case TokenKind::name: {
        auto const name = line.substr(token.begin, token.end - token.begin);
        if (before == "." || before.starts_with(':'))
            return plain;
        return IsReservedWord(name) || IsOfExceptions(name, before) ? colours.words
            : FindSystemType(name) != ClassRef::unknown             ? colours.types
                                                                    : plain;
    }
    default:
        return plain;
    }
}

}

std::vector<ColouredPart> ScriptColours::Of(std::size_t line, TextColours const& colours)
{
    auto const shown = lines.Shown(line);
    std::vector<ColouredPart> parts;
    TokenScanner scanner(shown, 0, Before(line));
    std::string_view previous;
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next()) {
        parts.push_back({ token.begin, plain });
        parts.push_back({ token.end, ColourOf(token, shown, previous, colours) });
        previous = shown.substr(token.begin, token.end - token.begin);
    }
    parts.push_back({ shown.size(), plain });
    return parts;
}

OpenSource ScriptColours::Behind(std::size_t line, OpenSource const& open) const
{
    auto const shown = lines.Shown(line);
    TokenScanner scanner(shown, 0, open);
    while (scanner.Next().kind != TokenKind::end) { }
    return scanner.Open();
}

// Only "/*" and "&" can leave something open: lines without them are passed over together.
OpenSource const& ScriptColours::Before(std::size_t line)
{
    std::string_view const script = lines.Text();
    std::optional<std::size_t> comment; // the next "/*", looked for once and not again at each "&" before it
    while (before.size() <= line) {
        auto const last = before.size() - 1;
        if (before.back() != OpenSource {}) {
            before.push_back(Behind(last, before.back()));
            continue;
        }
        auto const begin = lines.Begin(last);
        auto const above = script.substr(0, lines.Begin(line));
        if (!comment || *comment < begin)
            comment = above.find("/*", begin);
        auto const opening = std::min(above.substr(0, *comment).find('&', begin), *comment);
        if (opening == std::string_view::npos) {
            before.resize(line + 1);
        } else {
            auto const at = lines.LineOf(opening);
            before.resize(at + 1);
            before.push_back(Behind(at, {}));
        }
    }
    return before[line];
}

// What comes below a change stays as it was when the change leaves the same open as before.
bool ScriptColours::Follow(std::size_t first, std::size_t last, std::size_t formerCount)
{
    auto const next = last + 1, formerNext = next + formerCount - lines.Count();
    if (before.size() <= formerNext || last - first > manyLines) {
        before.resize(std::min(before.size(), first + 1));
        return next >= lines.Count();
    }
    std::vector<OpenSource> const below(
        before.begin() + static_cast<std::ptrdiff_t>(formerNext), before.end());
    before.resize(first + 1);
    if (Before(next) != below.front())
        return false;
    before.pop_back();
    before.insert(before.end(), below.begin(), below.end());
    return true;
}

void ScriptColours::AddBrackets(std::size_t line, std::vector<Bracket>& brackets)
{
    auto const shown = lines.Shown(line);
    TokenScanner scanner(shown, 0, Before(line));
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next())
        if (token.kind == TokenKind::sign
            && std::string_view("()[]{}").find(shown[token.begin]) != std::string_view::npos)
            brackets.push_back({ lines.Begin(line) + token.begin, shown[token.begin] });
}

std::optional<std::size_t> ScriptColours::FindPartner(
    std::size_t place, std::size_t firstLine, std::size_t endLine)
{
    std::vector<Bracket> brackets;
    for (auto line = firstLine; line < endLine; ++line)
        AddBrackets(line, brackets);
    std::vector<Bracket> opened;
    for (auto const& bracket : brackets) {
        auto const closing = std::string_view(")]}").find(bracket.sign);
        if (closing == std::string_view::npos) {
            opened.push_back(bracket);
            continue;
        }
        if (opened.empty() || opened.back().sign != "([{"[closing]) {
            opened.clear(); // it begins further up, or is wrong
            continue;
        }
        auto const partner = opened.back().place;
        opened.pop_back();
        if (place == bracket.place || place == partner)
            return place == partner ? bracket.place : partner;
    }
    return {};
}
