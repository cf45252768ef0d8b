/*
 * Keeps a text together with the positions at which its lines begin, and finds characters, words
 * and lines in it. NextBegin() derives the beginning of a line from that of the line before it and
 * the text from there on, with no other state. Layout() follows this chain from the start of the
 * text, while Replace() follows it only until it meets a line that it already knows. Before() and
 * After() treat CR LF as one character when there are several lines, and the word methods move by
 * them.
 */
#include "platform/windows/controls/TextLines.h"

#include "platform/CodePage.h"

#include <algorithm>
#include <utility>

namespace {

bool IsBlank(char character) { return character == ' ' || character == '\t'; }

// Letters and digits make a word, other marks another one, blanks and line ends none.
enum class WordPart { none, letters, marks };
WordPart PartOf(std::string_view text, std::size_t at)
{
    if (static_cast<unsigned char>(text[at]) <= ' ')
        return WordPart::none;
    return IsInWord(text.substr(at)) ? WordPart::letters : WordPart::marks;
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
    if (wanted == ruler && width == wrapWidth)
        return;
    ruler = std::move(wanted);
    wrapWidth = width;
    Layout();
}

void TextLines::Layout()
{
    lines.clear();
    // The first line is added before any test, so that even an empty text has one; LineOf() and
    // WidestLine() rely on it.
    for (std::optional<std::size_t> begin = 0; begin; begin = NextBegin(*begin))
        lines.push_back(MakeLine(*begin));
}

void TextLines::Replace(std::size_t from, std::size_t to, std::string_view by)
{
    // Lines from `kept` on begin behind `to`, so their own text does not change. The way back has
    // to be found before the text is replaced, since it reads the characters in front of the old
    // beginnings.
    auto first = LineOf(from), kept = LineOf(to) + 1;
    // A word that has become shorter may go back to the line before.
    for (bool isInWord = true; isInWord && first > 0 && text[lines[first].begin - 1] != '\n'; --first)
        isInWord = !IsBlank(text[lines[first].begin - 1]);
    auto const shift = by.size() - (to - from); // may wrap round, and back again when it is added
    text.replace(from, to - from, by);
    for (auto line = kept; line < lines.size(); ++line)
        lines[line].begin += shift;

    std::vector<Line> fresh;
    std::optional<std::size_t> begin = lines[first].begin;
    for (; begin; begin = NextBegin(*begin)) {
        while (kept < lines.size() && lines[kept].begin < *begin)
            ++kept;
        // The same beginning with the same text behind it leads to the same lines, so the old ones
        // can stay. On the first round this cannot happen, as `kept` lies behind the change; at
        // least one fresh line is made.
        if (kept < lines.size() && lines[kept].begin == *begin)
            break; // from here on nothing has changed
        fresh.push_back(MakeLine(*begin));
    }
    // The new lines reached the end of the text without meeting an old one, so the old ones left
    // over must go.
    if (!begin)
        kept = lines.size();
    auto const at = [this](std::size_t line) { return lines.begin() + static_cast<std::ptrdiff_t>(line); };
    lines.insert(lines.erase(at(first), at(kept)), fresh.begin(), fresh.end());
}

TextLines::Line TextLines::MakeLine(std::size_t begin) const
{
    // Measuring each line would cost time and is of no use where nothing is wider than the window.
    if (wrapWidth > 0)
        return { begin, 0 };
    auto const end = kind == Kind::oneLine ? text.size() : text.find('\n', begin);
    return { begin, ruler.Width(std::string_view(text).substr(begin, end - begin)) };
}

std::optional<std::size_t> TextLines::NextBegin(std::size_t begin) const
{
    // No character is narrower than a pixel: there is no need to look at the whole of a long paragraph.
    auto const reach = wrapWidth > 0 ? static_cast<std::size_t>(wrapWidth) * 2 + 2 : text.size();
    // A character has at most two bytes, and two more may end the line: a width of 100 needs no
    // more than 202 bytes.
    auto const seen = std::string_view(text).substr(begin, reach);
    auto const lineEnd = kind == Kind::oneLine ? std::string_view::npos : seen.find('\n');
    auto line = seen.substr(0, lineEnd);
    if (line.size() < seen.size() && line.ends_with('\r')) // it ends the line, too, and takes no room
        line.remove_suffix(1);
    auto const fitting = wrapWidth > 0 ? Fitting(line) : line.size();
    if (fitting < line.size())
        return begin + fitting;
    // A text that ends in a line feed gets an empty last line: "a\n" has lines at 0 and 2.
    if (lineEnd != std::string_view::npos)
        return begin + lineEnd + 1;
    // All that was looked at fits, but the text may go on behind it.
    return begin + seen.size() < text.size() ? std::optional(begin + fitting) : std::nullopt;
}

// As many bytes as go on a line: up to a blank, with the blanks behind it, or as many characters as fit.
std::size_t TextLines::Fitting(std::string_view rest) const
{
    auto const most = ruler.Fit(rest, wrapWidth);
    if (most == rest.size())
        return most;
    // If nine characters of "one two three" fit, the line ends behind "two ", at 8. If seven fit,
    // the blank at 7 is itself the place to break, and it still joins the line although it has no
    // room. A break is also possible behind any character of two bytes.
    std::size_t blankEnd = IsBlank(rest[most]) ? most : 0;
    for (std::size_t at = 0, next = 0; at < most && blankEnd < most; at = next) {
        next = at + CharacterLength(rest, at);
        if (IsBlank(rest[at]) || next - at == 2)
            blankEnd = next;
    }
    while (blankEnd > 0 && blankEnd < rest.size() && IsBlank(rest[blankEnd]))
        ++blankEnd;
    // At least one character, however narrow the line, or NextBegin() would return the same place
    // for ever.
    return blankEnd > 0 ? blankEnd : std::max(most, CharacterLength(rest, 0));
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
    // The first line begins at 0, so there is one to step back to. Where a line is wrapped, the
    // position belongs to the later line.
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

std::size_t TextLines::Before(std::size_t position) const
{
    auto const before = CharacterBefore(text, position);
    bool const isInLineEnd
        = kind == Kind::severalLines && before > 0 && text.compare(before - 1, 2, "\r\n") == 0;
    return before - isInLineEnd;
}

std::size_t TextLines::Border(std::size_t position) const
{
    if (position >= text.size())
        return text.size();
    // One byte further and back again gives the start of the character that holds this byte: for
    // one at 4 and 5, position 5 becomes 4. The LF of a CR LF goes back to the CR.
    return Before(position + 1);
}

TextLines::Span TextLines::WordAt(std::size_t position) const
{
    // Just behind a word, the word counts and not the blank: in "ab cd", position 2 gives 0 to 2.
    // At the end of a line without a word before it, the span is empty.
    bool const afterWord = position == text.size() || PartOf(text, position) == WordPart::none;
    if (afterWord && position > 0 && PartOf(text, Before(position)) != WordPart::none)
        position = Before(position);
    auto const endsLine = [this](std::size_t at) { return text[at] == '\r' || text[at] == '\n'; };
    if (position == text.size() || endsLine(position))
        return { position, position };
    auto const part = PartOf(text, position);
    Span word { position, position };
    while (word.begin > 0 && PartOf(text, Before(word.begin)) == part && !endsLine(Before(word.begin)))
        word.begin = Before(word.begin);
    while (word.end < text.size() && PartOf(text, word.end) == part && !endsLine(word.end))
        word.end = After(word.end);
    return word;
}

std::size_t TextLines::WordBefore(std::size_t position) const
{
    // Blanks and line ends are skipped first: in "ab  cd", position 4 goes back to 0, and 6 to 4.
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
