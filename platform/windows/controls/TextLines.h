#pragma once

#include "platform/windows/controls/TabbedText.h"

#include <optional>
#include <string>
#include <vector>

// The text of an edit control and the lines that it is shown in. A change lays out again only what it moves,
// so that texts of megabytes can be typed in. Positions are bytes and always borders of characters.
class TextLines {
public:
    enum class Kind { oneLine, severalLines };

    explicit TextLines(Kind);

    std::string const& Text() const { return text; }
    void SetText(std::string);
    void Replace(std::size_t from, std::size_t to, std::string_view by);

    TabbedText const& Ruler() const { return ruler; }
    void SetRuler(TabbedText, int wrapWidth); // 0: lines end only where the text says so

    std::size_t Count() const { return lines.size(); }
    std::size_t Begin(std::size_t line) const { return lines[line].begin; }
    std::size_t End(std::size_t line) const; // the last place of the caret on it
    std::string_view Shown(std::size_t line) const; // without the end of the line
    std::size_t LineOf(std::size_t position) const;
    int WidestLine() const;

    std::size_t Before(std::size_t position) const;
    std::size_t After(std::size_t position) const;
    std::size_t WordBefore(std::size_t position) const; // where the last word before it begins
    std::size_t WordAfter(std::size_t position) const; // where the next one begins
    struct Span {
        std::size_t begin, end;
    };
    Span WordAt(std::size_t position) const; // the word, marks or blanks that it touches
    std::size_t Border(std::size_t position) const; // moved back out of the middle of a character

private:
    struct Line {
        std::size_t begin;
        int width; // known only without wrapping
    };

    void Layout();
    Line MakeLine(std::size_t begin) const;
    std::optional<std::size_t> NextBegin(std::size_t begin) const; // none: it is the last line
    std::size_t Fitting(std::string_view rest) const;

    std::string text;
    TabbedText ruler;
    int wrapWidth = 0;
    Kind const kind;
    std::vector<Line> lines; // never empty
};
