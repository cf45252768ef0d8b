/*
 * Divides the source text of a class into its declarations, line by line. SourceSections lets a
 * LineWalker skip the gap before a declaration, reads the kind from its first words and walks on
 * to the line with the matching "end". The walker carries open comments and continued texts from
 * line to line, so that an "end" inside one does not count. The first fault stops the work, and
 * the pieces found before it remain. Pieces and rest are views into the source, which must outlive
 * them.
 */
#include "platform/source/SourceSections.h"

#include "platform/CodePage.h"
#include "platform/source/TokenScanner.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

// What the first words of a declaration tell about it. The last word also ends it, after "end".
struct Beginning {
    std::string_view first, second;
    PieceKind kind;
};
// The first match wins, so "type variables" and "type prototypes" must stand before the bare
// "type".
constexpr Beginning beginnings[] = {
    { "type", "variables", PieceKind::instanceVariables },
    { "type", "prototypes", PieceKind::prototypes },
    { "global", "type", PieceKind::type },
    { "global", "variables", PieceKind::globalVariables },
    { "shared", "variables", PieceKind::sharedVariables },
    { "global", "function", PieceKind::function },
    { "global", "subroutine", PieceKind::function },
    { "public", "function", PieceKind::function },
    { "public", "subroutine", PieceKind::function },
    { "private", "function", PieceKind::function },
    { "private", "subroutine", PieceKind::function },
    { "protected", "function", PieceKind::function },
    { "protected", "subroutine", PieceKind::function },
    { "function", "", PieceKind::function },
    { "subroutine", "", PieceKind::function },
    { "type", "", PieceKind::type },
    { "forward", "", PieceKind::forward },
    { "event", "", PieceKind::event },
    { "on", "", PieceKind::event },
};

constexpr bool IsBlank(char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\f' || c == '\v'; }
// A line end is no blank but ends a word, so WordAt gives an empty word instead of reading on in
// the next line. The "/" ends one before a comment that follows directly.
constexpr bool IsWordEnd(char c) { return IsBlank(c) || c == '\n' || c == ';' || c == '(' || c == '/'; }

// Walks over whole lines and knows what is still open at their ends.
class LineWalker {
public:
    explicit LineWalker(std::string_view text)
        : source(text)
    {
    }

    std::size_t Place() const { return at; }
    bool IsAtEnd() const { return at >= source.size(); }
    bool IsInComment() const { return open.comments > 0; }

    // To the first character that is neither blank nor part of a comment.
    void SkipGap()
    {
        // Most gaps hold only blanks and line ends; the scanner is needed just when a "/" follows.
        while (at < source.size() && (IsBlank(source[at]) || source[at] == '\n'))
            ++at;
        if (at == source.size() || source[at] != '/')
            return;
        TokenScanner scanner(source, at);
        auto token = scanner.Next();
        // An unclosed comment stops the loop and leaves the walker at its "/", where no
        // declaration can be read.
        while (token.kind == TokenKind::lineEnd || (token.kind == TokenKind::comment && !token.isUnclosed))
            token = scanner.Next();
        at = token.begin;
    }

    // The line, and those that a comment beginning in it takes with it.
    void SkipLastLine()
    {
        do
            SkipLine();
        while (IsInComment() && !IsAtEnd());
    }

    void SkipLine()
    {
        std::size_t const lineEnd = std::min(source.find('\n', at), source.size());
        auto const line = source.substr(at, lineEnd - at);
        // The position found stays valid until the walker has passed it, so the source is searched
        // for slashes once and not again for each line.
        if (nextSlash < at)
            nextSlash = std::min(source.find('/', at), source.size());
        // Scanning is the costly step. A line may skip it when nothing is open before it, no "/"
        // stands in it and no text can go on behind it, for then it leaves nothing open either.
        if (IsOpen() || nextSlash < lineEnd || MayGoOn(line))
            FindOpen(line);
        at = std::min(lineEnd + 1, source.size());
    }

    // Moves `place` behind the word, so that repeated calls deliver one word after the other.
    std::string_view WordAt(std::size_t& place) const
    {
        SkipBlanks(place);
        std::size_t const begin = place;
        while (place < source.size() && !IsWordEnd(source[place]))
            ++place;
        return source.substr(begin, place - begin);
    }

    bool IsEndOf(std::string_view word) const
    {
        std::size_t place = at;
        SkipBlanks(place);
        // Setting the bit 0x20 turns "E" into "e". This rejects most lines before their words are
        // read.
        if (IsOpen() || place == source.size() || (source[place] | 0x20) != 'e')
            return false;
        return SameName(WordAt(place), "end") && SameName(WordAt(place), word);
    }

private:
    void SkipBlanks(std::size_t& place) const
    {
        while (place < source.size() && IsBlank(source[place]))
            ++place;
    }

    // Compares with a fresh state, so both an open comment and an open quote count.
    bool IsOpen() const { return open != OpenSource(); }

    // Perhaps a text goes on in the next line.
    static bool MayGoOn(std::string_view line)
    {
        // A wrong yes costs only a scan, a wrong no would lose an open text. Blanks behind the "&"
        // are passed over because the scanner allows them too.
        std::size_t end = line.size();
        while (end > 0 && IsBlank(line[end - 1]))
            --end;
        return end > 0 && line[end - 1] == '&'
            && (line.find('"') != line.npos || line.find('\'') != line.npos);
    }

    void FindOpen(std::string_view line)
    {
        // The line comes without its line end. The scanner starts with what the line before left
        // open, and its state after the last token is kept for the next line.
        TokenScanner scanner(line, 0, open);
        while (scanner.Next().kind != TokenKind::end) { }
        open = scanner.Open();
    }

    std::string_view source;
    std::size_t at = 0;
    std::size_t nextSlash = 0; // only lines with one can begin a comment
    OpenSource open;
};

bool EndsWithName(std::string_view word, std::string_view end)
{
    return word.size() >= end.size() && SameName(word.substr(word.size() - end.size()), end);
}

std::optional<PieceBeginning> ReadBeginning(LineWalker const& lines)
{
    std::size_t place = lines.Place();
    // The order matters, as each call goes on where the one before stopped.
    auto const first = lines.WordAt(place), second = lines.WordAt(place), third = lines.WordAt(place);
    for (auto const& beginning : beginnings) {
        if (first.size() != beginning.first.size() || !SameName(first, beginning.first)
            || (!beginning.second.empty() && !SameName(second, beginning.second)))
            continue;
        // "type variables from ..." declares a type with the name "variables". The search goes on
        // to the bare "type", so that "end type" and not "end variables" ends it.
        if (beginning.first == "type" && !beginning.second.empty() && SameName(third, "from"))
            continue; // a type that is called so
        // WordAt does not stop at a dot, so in "on w_main.create" the second word is
        // "w_main.create".
        if (beginning.first == "on" && EndsWithName(second, ".create"))
            return PieceBeginning { PieceKind::create, "on" };
        if (beginning.first == "on" && EndsWithName(second, ".destroy"))
            return PieceBeginning { PieceKind::destroy, "on" };
        return PieceBeginning { beginning.kind,
            beginning.second.empty() ? beginning.first : beginning.second };
    }
    return {};
}

// Scripts and types have lines that look like the beginning of another declaration, and see to their end
// themselves.
bool CanHoldDeclarations(PieceKind kind)
{
    switch (kind) {
    case PieceKind::globalVariables:
    case PieceKind::sharedVariables:
    case PieceKind::instanceVariables:
    case PieceKind::create:
    case PieceKind::destroy:
        return false;
    default:
        return true;
    }
}

// To "global w_main w_main" behind a type, the variable that holds the object. False: there is none.
bool SkipToGlobalVariable(LineWalker& lines)
{
    // Works on a copy, so without such a variable the walker stays before the gap, which then
    // belongs to the next piece.
    auto next = lines;
    next.SkipGap();
    std::size_t place = next.Place();
    // "global type" and "global function" are declarations of their own; ReadBeginning recognizes
    // them and rules them out.
    if (!SameName(next.WordAt(place), "global") || ReadBeginning(next))
        return false;
    lines = next;
    return true;
}

}

SourceSections::SourceSections(std::string_view source)
{
    LineWalker lines(source);
    std::size_t gapBegin = 0;
    while (true) {
        lines.SkipGap();
        std::size_t const begin = lines.Place();
        // Set before any return of this round, so that after a fault, too, the pieces and the rest
        // together are the whole source.
        rest = source.substr(gapBegin);
        if (lines.IsAtEnd())
            return;
        auto const declaration = ReadBeginning(lines);
        if (!declaration) {
            std::size_t place = begin;
            fault = SourceFault { begin, FormatText("\"%s\" begins no declaration.", lines.WordAt(place)) };
            return;
        }
        bool isOpen = true;
        do {
            // The declaration line is passed before the first check, so an "end" is looked for
            // from the following line on.
            lines.SkipLine();
            isOpen = !lines.IsAtEnd()
                && (CanHoldDeclarations(declaration->kind) || lines.IsInComment() || !ReadBeginning(lines));
        } while (isOpen && !lines.IsEndOf(declaration->lastWord));
        if (!isOpen) {
            fault = SourceFault { begin,
                FormatText("Nothing ends what begins here: \"end %s\" is missing.", declaration->lastWord) };
            return;
        }
        lines.SkipLastLine();
        // Comments between the type and its variable become part of the type's text.
        while (declaration->kind == PieceKind::type && SkipToGlobalVariable(lines))
            lines.SkipLastLine();
        if (lines.IsInComment()) {
            fault = SourceFault { begin, "The comment behind this has no end." };
            return;
        }
        pieces.push_back({ declaration->kind, source.substr(gapBegin, begin - gapBegin),
            source.substr(begin, lines.Place() - begin) });
        gapBegin = lines.Place();
    }
}

std::optional<PieceBeginning> ReadPieceBeginning(std::string_view text)
{
    LineWalker lines(text);
    lines.SkipGap();
    return ReadBeginning(lines);
}

// Blanks and comments around the piece do not matter, since they go to its gap or to the rest.
bool IsWholePiece(std::string_view text, PieceKind kind)
{
    SourceSections const sections(text);
    return !sections.Fault() && sections.Pieces().size() == 1 && sections.Pieces().front().kind == kind;
}
