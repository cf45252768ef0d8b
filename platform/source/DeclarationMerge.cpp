#include "platform/source/DeclarationMerge.h"

#include "platform/CodePage.h"
#include "platform/source/TokenScanner.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

namespace {

// One declaration or statement; in a forward part a whole type. Without a name: a blank line or a comment.
struct Line {
    std::string name, meaning;
    char order = 0; // lines of one sort follow the order in which the painters write them
    std::size_t begin = 0, first = 0, last = 0, end = 0; // with its blanks and comments, and without them
};

class LineReader {
public:
    explicit LineReader(std::string_view text)
        : source(text)
        , scanner(text)
    {
    }

    std::vector<Line> Read()
    {
        for (auto line = Next(); line; line = Next()) {
            if (!words.empty())
                NameLine(*line);
            lines.push_back(std::move(*line));
        }
        std::map<std::string, int> seen;
        for (auto& line : lines)
            if (int const count = line.name.empty() ? 0 : seen[line.name]++; count > 0)
                line.name += '#' + std::to_string(count);
        return std::move(lines);
    }

private:
    std::optional<Line> Next()
    {
        words.clear();
        if (place >= source.size())
            return {};
        Line line { .begin = place, .first = place, .last = place };
        auto token = scanner.Next();
        for (; token.kind != TokenKind::lineEnd && token.kind != TokenKind::end; token = scanner.Next()) {
            if (token.kind == TokenKind::continuation || token.kind == TokenKind::comment)
                continue;
            if (words.empty())
                line.first = token.begin;
            line.last = token.end;
            auto const word = source.substr(token.begin, token.end - token.begin);
            words.push_back(token.kind == TokenKind::text ? std::string(word) : lowerName(word));
        }
        place = line.end = token.kind == TokenKind::end ? source.size() : token.end;
        for (auto const& word : words)
            line.meaning += word + ' ';
        return line;
    }

    bool Is(std::size_t at, std::string_view word) const { return at < words.size() && words[at] == word; }

    void NameLine(Line& line)
    {
        if (!isBegun) {
            isBegun = true;
            isForward = Is(0, "forward");
            isCreate = Is(0, "on");
            isStructure = words.back() == "structure";
            line.name = "first line";
        } else if (isForward) {
            NameForward(line);
        } else if (Is(0, "end")) {
            line.name = "last line";
        } else if (isCreate) {
            NameStatement(line);
        } else if (Is(0, "global")) {
            line.name = "variable";
        } else {
            NameDeclaration(line);
        }
    }

    // The lines of a type are one.
    void NameForward(Line& line)
    {
        bool const isType = Is(0, "type") || Is(1, "type");
        line.name = isType ? "type " + words[Is(0, "type") ? 1 : std::min<std::size_t>(2, words.size() - 1)]
                           : line.meaning;
        while (isType && !(Is(0, "end") && Is(1, "type"))) {
            auto const next = Next();
            if (!next)
                break;
            line.meaning += '\n' + next->meaning;
            line.end = next->end;
            if (!words.empty())
                line.last = next->last;
        }
        line.order = isType ? 't' : 0;
    }

    void NameStatement(Line& line)
    {
        std::size_t const begin = Is(0, "this") && Is(1, ".") ? 2 : 0;
        auto const equals = std::ranges::find(words, "=");
        bool const isPlain = equals != words.end() && std::find(words.begin(), equals, "[") == equals;
        if (isPlain)
            for (auto word = words.begin() + std::ptrdiff_t(begin); word < equals; ++word)
                line.name += *word;
        else
            line.name = Is(begin, "control") && Is(begin + 2, "]") ? "control[]" : line.meaning;
        line.order = isPlain && equals + 1 < words.end() && equals[1] == "create" ? 'c' : isPlain ? 0 : 's';
    }

    void NameDeclaration(Line& line)
    {
        std::size_t at = 1;
        if (Is(0, "event"))
            at = Is(1, "type") ? 3 : 1;
        else if (Is(1, "{"))
            at = static_cast<std::size_t>(std::ranges::find(words, "}") - words.begin()) + 1;
        line.name = at < words.size() ? words[at] : line.meaning;
        line.order = isStructure ? 'm' : Is(0, "event") ? 'e' : Is(0, line.name.c_str()) ? 'c' : 0;
        if (line.order == 'e')
            line.name.insert(0, "event ");
    }

    std::string_view source;
    TokenScanner scanner;
    std::size_t place = 0;
    std::vector<std::string> words;
    std::vector<Line> lines;
    bool isBegun = false, isForward = false, isCreate = false, isStructure = false;
};

struct LinesByName {
    explicit LinesByName(std::string_view source)
        : text(source)
        , lines(LineReader(source).Read())
    {
        for (auto const& line : lines)
            if (!line.name.empty())
                places.emplace(line.name, &line);
    }
    Line const* Find(std::string const& name) const
    {
        auto const found = places.find(name);
        return found == places.end() ? nullptr : found->second;
    }

    std::string_view text;
    std::vector<Line> lines;
    std::map<std::string_view, Line const*> places;
};

std::string_view Cut(std::string_view text, std::size_t begin, std::size_t end)
{
    return text.substr(begin, end - begin);
}

}

std::string MergeDeclarations(
    std::string_view storedText, std::string_view beforeText, std::string_view nowText)
{
    if (beforeText == nowText)
        return std::string(storedText);
    if (storedText == beforeText || storedText.empty())
        return std::string(nowText);
    LinesByName const stored(storedText), before(beforeText), now(nowText);
    auto const isSame = [](Line const* a, Line const* b) { return a && b && a->meaning == b->meaning; };

    // Lines that changed places take them from each other.
    std::map<char, std::vector<Line const*>> moved;
    for (char const order : { 'c', 's', 'e', 'm', 't' }) {
        std::vector<std::string_view> then, next;
        for (auto const& line : before.lines)
            if (line.order == order && now.Find(line.name) && stored.Find(line.name))
                then.push_back(line.name);
        for (auto const& line : now.lines)
            if (line.order == order && before.Find(line.name) && stored.Find(line.name))
                next.push_back(line.name);
        if (then == next)
            continue;
        for (auto const name : next)
            moved[order].push_back(stored.Find(std::string(name)));
        std::ranges::reverse(moved[order]);
    }

    std::vector<std::string> parts(stored.lines.size());
    std::map<std::string_view, std::size_t> written;
    for (std::size_t place = 0; place < parts.size(); ++place) {
        auto const* line = &stored.lines[place];
        if (line->name.empty()) {
            parts[place] = Cut(storedText, line->begin, line->end);
            continue;
        }
        auto const* here = now.Find(line->name);
        auto const* former = before.Find(line->name);
        if (auto& order = moved[former ? former->order : '\0']; here && former && !order.empty()) {
            line = order.back();
            order.pop_back();
            here = now.Find(line->name);
            former = before.Find(line->name);
        }
        if (former && !here)
            continue;
        written.emplace(line->name, place);
        bool const stays = !here || isSame(former, here) || isSame(line, here);
        parts[place] = stays ? Cut(storedText, line->begin, line->end)
                             : std::string(Cut(storedText, line->begin, line->first))
                                   .append(Cut(nowText, here->first, here->last))
                                   .append(Cut(storedText, line->last, line->end));
    }
    std::size_t last = 0;
    for (auto const& line : now.lines) {
        if (line.name.empty())
            continue;
        if (auto const found = written.find(line.name); found != written.end())
            last = found->second;
        else if (!isSame(before.Find(line.name), &line))
            parts[last].append(Cut(nowText, line.begin, line.end));
    }
    std::string text;
    for (auto const& part : parts)
        text += part;
    return text;
}
