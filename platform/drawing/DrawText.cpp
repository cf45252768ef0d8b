/*
 * Breaks text into lines, places them in a rectangle and underlines the marked character. DrawText
 * first removes the "&" marks through Label, then measures the lines from GetTextLines, and
 * finally either stores the size or draws line by line. The lines are views into the shown text,
 * and their distance from its start tells which of them holds the mark.
 */
#include "platform/drawing/DrawText.h"

#include "platform/CodePage.h"
#include "platform/drawing/Ink.h"
#include "platform/drawing/Labels.h"
#include "platform/drawing/TextLine.h"

#include <algorithm>
#include <optional>
#include <vector>

static int TabWidth(Font font, unsigned format)
{
    return format & DT_EXPANDTABS ? 8 * GetTextMetrics(font).averageWidth : 0;
}

// As many words as fit into the width, at least one.
static std::string_view FirstWords(Font font, std::string_view text, int width, int tabWidth)
{
    // The search for a space includes the place just after the part that fits, since a space there
    // is dropped anyway. In "one two three" a fit of 7 gives "one two" and a fit of 5 gives "one".
    // If the first word alone is too wide, it is kept whole up to the next space, or to the end.
    std::size_t const fit = GetTextFit(font, text, width, tabWidth);
    if (fit == text.size())
        return text;
    std::size_t const space = text.rfind(' ', fit);
    return text.substr(0, space == 0 || space == std::string::npos ? text.find(' ', fit) : space);
}

std::vector<std::string_view> GetTextLines(Font font, std::string_view text, int width, unsigned format)
{
    if (format & DT_SINGLELINE)
        return { text };
    std::vector<std::string_view> lines;
    // The loop also runs for begin == text.size(), so empty text gives one empty line, and "a\n"
    // gives "a" and an empty line. Callers can count on at least one line.
    for (std::size_t begin = 0, end = 0; begin <= text.size(); begin = end + 1) {
        end = std::min(text.find('\n', begin), text.size());
        std::string_view paragraph = text.substr(begin, end - begin);
        if (paragraph.ends_with('\r'))
            paragraph.remove_suffix(1);
        while (format & DT_WORDBREAK) {
            std::string_view const words = FirstWords(font, paragraph, width, TabWidth(font, format));
            if (words.size() == paragraph.size())
                break;
            lines.push_back(words);
            // The extra 1 drops the space at the break. It is there because words shorter than the
            // paragraph end at a space, and it makes every pass shorten the paragraph, so the loop
            // ends.
            paragraph.remove_prefix(words.size() + 1);
        }
        lines.push_back(paragraph);
    }
    return lines;
}

static std::string WithEllipsis(Font font, std::string_view text, int width)
{
    static constexpr std::string_view dots = "...";
    // Room for the dots is taken off first. They are added even where the width is too small for
    // them.
    std::size_t const fit = GetTextFit(font, text, width - GetTextExtentPoint(font, dots).width);
    return std::string(text.substr(0, fit)) + std::string(dots);
}

// `underlined` is the place of a character in the line, or lies outside it.
static void DrawLine(
    DeviceContext& context, Rect rect, std::string line, std::size_t underlined, unsigned format)
{
    int const tabWidth = TabWidth(context.font, format);
    if (format & DT_END_ELLIPSIS && GetTextExtentPoint(context, line, tabWidth).width > rect.Width())
        line = WithEllipsis(context.font, line, rect.Width());
    // This is measured after the ellipsis may have shortened the line. A line of 40 pixels in a
    // width of 100 leaves 60: centred it starts 30 further right, right-aligned 60. For a line
    // that is too wide the value is negative, and the start moves left of the rectangle.
    int const spare = rect.Width() - GetTextExtentPoint(context, line, tabWidth).width;
    int const left = rect.left + (format & DT_CENTER ? spare / 2 : format & DT_RIGHT ? spare : 0);
    TextOut(context, { left, rect.top }, line, tabWidth);
    if (underlined >= line.size())
        return;
    auto const xOf = [&](std::size_t place) {
        return left + GetTextExtentPoint(context, std::string_view(line).substr(0, place), tabWidth).width;
    };
    int const y = rect.top + GetTextMetrics(context).ascent + 1;
    // Both ends are measured from the start of the line, so tabs before the character count, and
    // CharacterLength keeps characters of several bytes whole.
    Rect const under { xOf(underlined), y, xOf(underlined + CharacterLength(line, underlined)), y + 1 };
    Ink(context.textColour, R2_COPYPEN).Cover(context, under);
}

int DrawText(DeviceContext& context, std::string_view text, Rect& rect, unsigned format)
{
    Label const label(format & DT_NOPREFIX ? std::string_view() : text);
    std::string_view const shown = format & DT_NOPREFIX ? text : label.text;
    auto const lines = GetTextLines(context.font, shown, rect.Width(), format);
    int const lineHeight = GetTextMetrics(context).height,
              height = static_cast<int>(lines.size()) * lineHeight;
    int width = 0;
    for (std::string_view const line : lines)
        width = std::max(width, GetTextExtentPoint(context, line, TabWidth(context.font, format)).width);
    if (format & DT_CALCRECT) {
        rect = RectAt(rect.TopLeft(), { width, height });
        return height;
    }

    // Clipping is set up just when the text is larger than the rectangle, and the destructor puts
    // the old clip back on return.
    std::optional<SavedContext> saved;
    if (!(format & DT_NOCLIP) && (width > rect.Width() || height > rect.Height())) {
        saved.emplace(context);
        IntersectClipRect(context, rect);
    }
    int const spare = rect.Height() - height;
    Rect place = rect;
    place.top += format & DT_VCENTER ? spare / 2 : format & DT_BOTTOM ? spare : 0;
    for (std::string_view const line : lines) {
        auto const begin = static_cast<std::size_t>(line.data() - shown.data());
        // For a mark in an earlier line the unsigned subtraction wraps round: 3 - 10 becomes a
        // huge number, which DrawLine takes as outside the line.
        DrawLine(context, place, std::string(line), label.marked - begin, format);
        place.top += lineHeight;
    }
    return height;
}
