/*
 * Cuts a piece of source text into statements and gives each a name by which the same statement
 * can be found in another version of the text. LineReader takes tokens up to the end of a
 * statement, puts former object names in place of present ones, and then names the line by rules
 * that depend on the kind of piece. DeclarationLines keeps the result with an index by name. The
 * lines hold views into the text, so the text must outlive them.
 */
#include "platform/source/DeclarationLines.h"

#include "platform/CodePage.h"
#include "platform/source/TokenScanner.h"

#include <algorithm>
#include <utility>

namespace {

class LineReader {
public:
    LineReader(PieceKind pieceKind, std::string_view text, NameMap<std::string> const& names)
        : kind(pieceKind)
        , source(text)
        , formerNames(names)
        , scanner(text)
    {
    }

    std::vector<DeclaredLine> Read()
    {
        std::vector<DeclaredLine> lines;
        for (DeclaredLine line; Next(line); line = {}) {
            // Lines with only blanks or comments keep an empty name but stay in the list, so the
            // wholes put together give the text back.
            if (!words.empty())
                Name(line);
            lines.push_back(std::move(line));
        }
        return lines;
    }

private:
    // Reads one statement, including the line end or semicolon that closes it, and leaves its
    // words in the member that the naming methods use. A continuation does not close it. False
    // means that nothing was left to read.
    bool Next(DeclaredLine& line)
    {
        words.clear();
        auto const begin = place;
        auto first = begin, last = begin;
        auto token = scanner.Next();
        for (; token.kind != TokenKind::lineEnd && token.kind != TokenKind::end && !EndsStatement(token);
             token = scanner.Next()) {
            line.hasComment |= token.kind == TokenKind::comment;
            if (token.kind == TokenKind::continuation || token.kind == TokenKind::comment)
                continue;
            // The view of the words runs from the first word to the last, so a comment between two
            // words lies inside it and one before or after them lies outside.
            if (words.empty())
                first = token.begin;
            last = token.end;
            auto const word = source.substr(token.begin, token.end - token.begin);
            // Names are lowered but quoted text keeps its case, so "Long  LL_A" and "long ll_a"
            // have the same meaning while "A" and "a" in quotes differ.
            words.push_back(token.kind == TokenKind::text ? std::string(word) : LowerName(word));
        }
        // This must come before the meaning is put together, so that meaning and name both carry
        // the former names. The views whole and words still show the text as written.
        if (!formerNames.empty())
            TellFormerNames();
        place = token.end;
        for (auto const& word : words)
            line.meaning.append(word).append(1, ' ');
        line.whole = source.substr(begin, place - begin);
        line.words = source.substr(first, last - first);
        return place > begin;
    }

    // In events several statements can stand in one line.
    bool EndsStatement(SourceToken const& token) const
    {
        return (kind == PieceKind::create || kind == PieceKind::destroy) && token.kind == TokenKind::sign
            && source[token.begin] == ';';
    }

    // What stands before the "=" of a value is a property, even when an object has got the same name.
    void TellFormerNames()
    {
        auto const equals = std::ranges::find(words, "=");
        // For a value the search starts at the "=", for other statements at the first word. If b
        // was formerly a, "b b" is read as "a a", but in "string b = x" the b before the sign
        // stays.
        for (auto word = IsValue(equals) ? equals : words.begin(); word != words.end(); ++word)
            if (auto const former = formerNames.find(*word); former != formerNames.end())
                *word = LowerName(former->second);
    }

    bool IsValue(std::vector<std::string>::const_iterator equals) const
    {
        if (kind == PieceKind::type)
            return !isFirst && !isStructure && equals != words.end();
        // The count comes first: it is 0 when there is no "=" and 1 when nothing follows it, and
        // in both cases equals[1] must not be read.
        return kind == PieceKind::create && words.end() - equals > 1 && equals[1] != "create"
            && equals[1] != "this";
    }

    bool Is(std::size_t at, std::string_view word) const { return at < words.size() && words[at] == word; }

    void Name(DeclaredLine& line)
    {
        if (kind == PieceKind::forward)
            return NameForward(line);
        // The first statement is named by its place and not its words, so it is matched even when
        // the type has been renamed. It also settles whether the lines that follow are members of
        // a structure.
        if (std::exchange(isFirst, false)) {
            auto const from = std::ranges::find(words, "from");
            isStructure = from != words.end() && from + 1 != words.end() && from[1] == "structure";
            line.name = "first line";
        } else if (Is(0, "end") && Is(1, kind == PieceKind::type ? "type" : "on")) {
            line.name = "last line";
        } else if (kind != PieceKind::type) {
            NameStatement(line);
        } else {
            NameDeclaration(line);
        }
    }

    // A type can stand there twice: the second time it tells what lies in it.
    void NameForward(DeclaredLine& line)
    {
        // "type" counts only as first or second word with a name after it, as in "global type
        // w_main from window". Anything else is taken for a variable named by its last word.
        auto const type = std::ranges::find(words, "type") - words.begin();
        if (type > 1 || type + 1 >= std::ssize(words)) {
            line.name = "variable " + words.back();
            return;
        }
        line.name = "type " + words[static_cast<std::size_t>(type) + 1];
        // The number keeps two mentions of one type apart: w_main gives "type w_main#0" and then
        // "type w_main#1".
        line.name += '#' + std::to_string(timesNamed[line.name]++);
        line.order = 't';
        // Each Next replaces the words, so the condition looks at the line just read and stops
        // once "end type" has been taken in. A text that ends earlier stops it too.
        for (DeclaredLine next; !(Is(0, "end") && Is(1, "type")) && Next(next); next = {}) {
            line.meaning.append(1, '\n').append(next.meaning);
            line.hasComment |= next.hasComment;
            // The lines follow each other without a gap in the source, so the view can simply be
            // made longer.
            line.whole = { line.whole.data(), line.whole.size() + next.whole.size() };
            if (!words.empty())
                line.words = { line.words.data(),
                    static_cast<std::size_t>(next.words.data() + next.words.size() - line.words.data()) };
        }
    }

    // this.cb_1=create cb_1, this.Control[]={this.cb_1}, this.Item[UpperBound(this.Item)+1]=this.m_file, and
    // whatever somebody has written there himself.
    void NameStatement(DeclaredLine& line)
    {
        std::size_t const begin = Is(0, "this") && Is(1, ".") ? 2 : 0;
        auto const equals = static_cast<std::size_t>(std::ranges::find(words, "=") - words.begin());
        if (Is(begin + 1, "[") && equals < words.size()) {
            // An assignment to [] or [1] stands for the whole list, as in "list control". An
            // appended item is named by its last word too, as in "list item m_file", so each item
            // can be found on its own.
            bool const isWhole = Is(begin + 2, "]") || Is(begin + 3, "]"); // [] or [1]
            line.name = "list " + words[begin] + (isWhole ? "" : ' ' + words.back());
            line.order = isWhole ? 0 : 'l';
        } else if (equals < words.size()) {
            bool const isObject = Is(equals + 1, "create");
            line.name = isObject ? "create " : "value ";
            for (auto at = begin; at < equals; ++at)
                line.name += words[at];
            line.order = isObject ? 'c' : 0;
        } else {
            line.name = line.meaning;
            line.order = Is(0, "destroy") ? 'd' : 0;
        }
    }

    // string Text = "x", cb_1 cb_1, event clicked kv_click, decimal{2} total
    void NameDeclaration(DeclaredLine& line)
    {
        std::size_t at = 1;
        if (Is(0, "event"))
            at = Is(1, "type") ? 3 : 1;
        else if (Is(1, "{"))
            at = static_cast<std::size_t>(std::ranges::find(words, "}") - words.begin()) + 1;
        if (at >= words.size()) {
            line.name = line.meaning;
            return;
        }
        line.order = isStructure ? 'm' : Is(0, "event") ? 'e' : Is(0, words[at]) ? 'c' : 0;
        // The letter in front keeps sorts apart: a control "text text" becomes "c text", while the
        // property in "string text" stays "text".
        line.name = (line.order ? std::string(1, line.order) + ' ' : "") + words[at];
    }

    PieceKind const kind;
    std::string_view const source;
    NameMap<std::string> const& formerNames;
    TokenScanner scanner;
    std::size_t place = 0;
    std::vector<std::string> words;
    bool isFirst = true, isStructure = false;
    std::map<std::string, int> timesNamed;
};

}

DeclarationLines::DeclarationLines(
    PieceKind kind, std::string_view text, NameMap<std::string> const& formerNames)
    : lines(LineReader(kind, text, formerNames).Read())
{
    // The keys are views of names inside the lines, so the lines must not change after this.
    for (std::size_t place = 0; place < lines.size(); ++place)
        if (!lines[place].name.empty())
            places.insert_or_assign(lines[place].name, place);
}
