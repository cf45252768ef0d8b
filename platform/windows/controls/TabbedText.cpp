/*
 * Measures, hits and draws a line with tabs by cutting it into runs of text between them.
 * EachRun() finds the runs and the x at which each one begins, and the other methods pass it a
 * visitor that works on one run and tells whether to go on. Since they share this walk, the caret,
 * the mouse and the drawing agree on where a character stands.
 */
#include "platform/windows/controls/TabbedText.h"

#include "platform/CodePage.h"

#include <algorithm>

namespace {

constexpr int defaultStop = 32;

}

TabbedText::TabbedText(Font textFont, std::vector<int> const& stops)
    : font(textFont)
{
    int const average = GetTextMetrics(font).averageWidth;
    // At least one pixel, because NextStop() divides by `every`. With an average width of 8, the
    // default of 32 units is 64 pixels.
    auto const inPixels = [&](int units) { return std::max(1, MulDiv(units, average, 4)); };
    every = inPixels(stops.size() == 1 ? stops.front() : defaultStop);
    if (stops.size() > 1)
        std::transform(stops.begin(), stops.end(), std::back_inserter(pixels), inPixels);
}

int TabbedText::NextStop(int x) const
{
    // Needs ascending stops. A text that ends exactly on a stop goes on to the next one: with
    // `every` at 64, an x of 64 gives 128.
    auto const next = std::upper_bound(pixels.begin(), pixels.end(), x);
    return next == pixels.end() ? (x / every + 1) * every : *next;
}

template<class Visitor>
void TabbedText::EachRun(std::string_view line, Visitor visit) const
{
    Run run { 0, 0, 0 };
    for (;;) {
        run.end = std::min(line.find('\t', run.begin), line.size());
        if (!visit(run) || run.end == line.size())
            return;
        run.left = NextStop(
            run.left + GetTextExtentPoint(font, line.substr(run.begin, run.end - run.begin)).width);
        run.begin = run.end + 1;
    }
}

int TabbedText::Offset(std::string_view line, std::size_t bytes) const
{
    int offset = 0;
    EachRun(line.substr(0, bytes), [&](Run const& run) {
        // Only the last run has to be measured here. Directly behind a tab that run is empty, and
        // its left edge is the answer.
        offset = run.left;
        if (run.end == std::min(bytes, line.size()))
            offset += GetTextExtentPoint(font, line.substr(run.begin, run.end - run.begin)).width;
        return true;
    });
    return offset;
}

std::size_t TabbedText::Index(std::string_view line, int x) const
{
    std::size_t index = 0;
    int border = 0; // where `index` stands
    EachRun(line, [&](Run const& run) {
        // With the text before the tab ending at 20 and the run beginning at 64, an x of 41 stays
        // before the tab and 42 goes behind it.
        if (run.begin > 0 && x - border < run.left - x) // still nearer to the place before the tab
            return false;
        auto const text = line.substr(run.begin, run.end - run.begin);
        auto const within = GetTextIndex(font, text, x - run.left);
        index = run.begin + within;
        border = run.left + GetTextOffset(font, text, within);
        return within == text.size();
    });
    return index;
}

std::size_t TabbedText::Fit(std::string_view line, int width) const
{
    std::size_t fitting = 0;
    EachRun(line, [&](Run const& run) {
        // The tab before this run does not fit, so `fitting` stays in front of it.
        if (run.left > width)
            return false;
        auto const text = line.substr(run.begin, run.end - run.begin);
        fitting = run.begin + GetTextFit(font, text, width - run.left);
        return fitting == run.end;
    });
    return fitting;
}

void TabbedText::Draw(
    DeviceContext& context, Point at, std::string_view line, std::span<ColouredPart const> parts) const
{
    SelectObject(context, font);
    auto const seen = context.clip.Bounds().Offset(Point {} - context.origin - at);
    EachRun(line, [&](Run const& run) {
        auto const text = line.substr(run.begin, run.end - run.begin);
        auto const before = GetTextFit(font, text, seen.left - run.left);
        int left = run.left + GetTextExtentPoint(font, text.substr(0, before)).width;
        auto const rest = text.substr(before);
        auto const fitting = GetTextFit(font, rest, seen.right - left);
        // The character that the right edge of the clip cuts is drawn as well, and ends the walk.
        auto const last = fitting < rest.size() ? CharacterLength(rest, fitting) : 0;
        auto const end = run.begin + before + fitting + last;
        for (auto begin = run.begin + before; begin < end;) {
            // The first part that ends behind `begin`. Its end is exclusive, so no piece is empty
            // and the loop advances. Behind the last part its colour stays selected.
            auto const part = std::ranges::upper_bound(parts, begin, {}, &ColouredPart::end);
            if (part != parts.end())
                SetTextColor(context, part->colour);
            auto const piece
                = line.substr(begin, (part == parts.end() ? end : std::min(part->end, end)) - begin);
            TextOut(context, at + Point { left, 0 }, piece);
            begin += piece.size();
            if (begin < end)
                left += GetTextExtentPoint(font, piece).width;
        }
        return last == 0;
    });
}
