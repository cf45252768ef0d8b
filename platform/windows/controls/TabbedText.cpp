#include "platform/windows/controls/TabbedText.h"

#include <algorithm>

namespace {

constexpr int defaultStop = 32;

}

TabbedText::TabbedText(Font textFont, std::vector<int> const& stops)
    : font(textFont)
{
    int const average = GetTextMetrics(font).averageWidth;
    auto const inPixels = [&](int units) { return std::max(1, MulDiv(units, average, 4)); };
    every = inPixels(stops.size() == 1 ? stops.front() : defaultStop);
    if (stops.size() > 1)
        std::transform(stops.begin(), stops.end(), std::back_inserter(pixels), inPixels);
}

int TabbedText::NextStop(int x) const
{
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

void TabbedText::Draw(DeviceContext& context, Point at, std::string_view line) const
{
    SelectObject(context, font);
    EachRun(line, [&](Run const& run) {
        TextOut(context, at + Point { run.left, 0 }, line.substr(run.begin, run.end - run.begin));
        return true;
    });
}
