#include "platform/windows/controls/TextLines.h"

#include <algorithm>
#include <utility>

#include "platform/windows/CodePage.h"

namespace {

bool IsBlank(char character) { return character == ' ' || character == '\t'; }

// Letters and digits make a word, other marks another one, blanks and line ends none.
enum class WordPart { none, letters, marks };
WordPart PartOf(std::string_view text, std::size_t at)
{
    auto const byte = static_cast<unsigned char>(text[at]);
    if (byte <= ' ')
        return WordPart::none;
    bool const letter = byte >= 0x80 || byte == '_' || (byte >= '0' && byte <= '9')
        || ((byte | 0x20) >= 'a' && (byte | 0x20) <= 'z');
    return letter ? WordPart::letters : WordPart::marks;
}

}

TextLines::TextLines(Kind whichKind)
    : kind(whichKind)
    , lines { { 0, 0 } }
{
}

void TextLines::SetText(std::string wanted)
{
    text = std::move(wanted);
    Layout();
}

void TextLines::SetRuler(TabbedText wanted, int width)
{
    ruler = std::move(wanted);
    wrapWidth = width;
    Layout();
}

void TextLines::SetWrapWidth(int width)
{
    if (std::exchange(wrapWidth, width) != width)
        Layout();
}

void TextLines::Layout() { lines = Break(0, text.size()); }

void TextLines::Replace(std::size_t from, std::size_t to, std::string_view by)
{
    auto first = LineOf(from), next = LineOf(to) + 1;
    while (ContinuesParagraph(first))
        --first;
    while (next < lines.size() && ContinuesParagraph(next))
        ++next;
    if (next < lines.size() && lines[next].begin == text.size()) // the empty line behind the last line end
        ++next;
    auto const shift = by.size() - (to - from); // may wrap round, and back again when it is added
    auto const end = (next < lines.size() ? lines[next].begin : text.size()) + shift;
    text.replace(from, to - from, by);

    auto const fresh = Break(lines[first].begin, end);
    for (auto line = next; line < lines.size(); ++line)
        lines[line].begin += shift;
    auto const place = lines.begin() + static_cast<std::ptrdiff_t>(first);
    auto const after = lines.erase(place, lines.begin() + static_cast<std::ptrdiff_t>(next));
    lines.insert(after, fresh.begin(), fresh.end());
}

bool TextLines::ContinuesParagraph(std::size_t line) const
{
    return line > 0 && text[lines[line].begin - 1] != '\n';
}

std::vector<TextLines::Line> TextLines::Break(std::size_t begin, std::size_t end) const
{
    std::vector<Line> broken;
    std::string_view const whole = text;
    auto at = begin;
    while (at < end) {
        auto const lineEnd = kind == Kind::oneLine ? end : std::min(whole.find('\n', at), end);
        auto const rest = whole.substr(at, lineEnd - at);
        auto const fitting = wrapWidth > 0 ? Fitting(rest) : rest.size();
        broken.push_back({ at, wrapWidth > 0 ? 0 : ruler.Width(rest) });
        at += fitting;
        if (fitting == rest.size())
            at = std::min(lineEnd + 1, end);
    }
    bool const emptyLast = end == text.size() && (end == 0 || text[end - 1] == '\n') && kind != Kind::oneLine;
    if (emptyLast || broken.empty())
        broken.push_back({ end, 0 });
    return broken;
}

// As many bytes as go on a line: up to a blank, with the blanks behind it, or as many characters as fit.
std::size_t TextLines::Fitting(std::string_view rest) const
{
    // No character is narrower than a pixel, so that there is no need to measure a whole long paragraph.
    auto const candidate = CutAtCharacter(rest, static_cast<std::size_t>(wrapWidth) * 2 + 2);
    auto const nearest = ruler.Index(candidate, wrapWidth);
    bool const tooWide = ruler.Offset(candidate, nearest) > wrapWidth;
    if (nearest == rest.size() && !tooWide)
        return nearest;

    std::size_t fitting = 0, blankEnd = 0;
    while (fitting < nearest) {
        auto const next = fitting + CharacterLength(rest, fitting);
        if (next == nearest && tooWide)
            break;
        if (IsBlank(rest[fitting]) || next - fitting == 2)
            blankEnd = next;
        fitting = next;
    }
    if (IsBlank(rest[fitting]))
        blankEnd = fitting;
    while (blankEnd > 0 && blankEnd < rest.size() && IsBlank(rest[blankEnd]))
        ++blankEnd;
    return blankEnd > 0 ? blankEnd : std::max(fitting, CharacterLength(rest, 0));
}

std::string_view TextLines::Shown(std::size_t line) const
{
    auto const next = line + 1 < lines.size() ? lines[line + 1].begin : text.size();
    auto shown = std::string_view(text).substr(lines[line].begin, next - lines[line].begin);
    if (kind == Kind::severalLines && shown.ends_with('\n'))
        shown.remove_suffix(shown.ends_with("\r\n") ? 2 : 1);
    return shown;
}

std::size_t TextLines::End(std::size_t line) const
{
    auto const end = lines[line].begin + Shown(line).size();
    // Where a line is wrapped, its end is the beginning of the next: stay on this one.
    bool const wrapped = line + 1 < lines.size() && end == lines[line + 1].begin;
    return wrapped ? Before(end) : end;
}

std::size_t TextLines::LineOf(std::size_t position) const
{
    auto const after = std::upper_bound(lines.begin(), lines.end(), position,
        [](std::size_t at, Line const& line) { return at < line.begin; });
    return static_cast<std::size_t>(after - lines.begin()) - 1;
}

int TextLines::WidestLine() const
{
    return std::max_element(lines.begin(), lines.end(), [](Line const& a, Line const& b) {
        return a.width < b.width;
    })->width;
}

std::size_t TextLines::After(std::size_t position) const
{
    if (position >= text.size())
        return text.size();
    if (kind == Kind::severalLines && text.compare(position, 2, "\r\n") == 0)
        return position + 2;
    return position + CharacterLength(text, position);
}

// Whether a byte is half of a character is known only from the beginning of its line on.
std::size_t TextLines::Before(std::size_t position) const
{
    if (position == 0)
        return 0;
    auto before = lines[LineOf(position - 1)].begin;
    if (GetCPInfo().maxCharSize == 1 && position - before > 2)
        before = position - 2;
    while (After(before) < position)
        before = After(before);
    return before;
}

std::size_t TextLines::Border(std::size_t position) const
{
    if (position >= text.size())
        return text.size();
    return Before(position + 1);
}

TextLines::Span TextLines::WordAt(std::size_t position) const
{
    bool const afterWord = position == text.size() || PartOf(text, position) == WordPart::none;
    if (afterWord && position > 0 && PartOf(text, Before(position)) != WordPart::none)
        position = Before(position);
    if (position == text.size())
        return { position, position };
    auto const part = PartOf(text, position);
    Span word { position, position };
    while (word.begin > 0 && PartOf(text, Before(word.begin)) == part)
        word.begin = Before(word.begin);
    while (word.end < text.size() && PartOf(text, word.end) == part)
        word.end = After(word.end);
    return word;
}

std::size_t TextLines::WordBefore(std::size_t position) const
{
    while (position > 0 && PartOf(text, Before(position)) == WordPart::none)
        position = Before(position);
    return position == 0 ? 0 : WordAt(Before(position)).begin;
}

std::size_t TextLines::WordAfter(std::size_t position) const
{
    if (position < text.size() && PartOf(text, position) != WordPart::none)
        position = WordAt(position).end;
    while (position < text.size() && PartOf(text, position) == WordPart::none)
        position = After(position);
    return position;
}
