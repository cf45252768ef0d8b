/*
 * Places the editor window, sets its font and paints it in layers. Paint fills the background,
 * then the margin with line numbers and marks, then the caret's line and a pair of brackets, and
 * draws the text last, over these fills. NumbersWidth is the common measure for the margin, the
 * start of the caret's line and the text's left edge, so that these agree.
 */
#include "platform/editor/ScriptEditor.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int numberGap = 5; // on both sides of a line's number
constexpr Colour currentLine = RGB(240, 244, 252), pairedBracket = RGB(190, 220, 190),
                 markedNumber = RGB(176, 32, 32);

void Fill(DeviceContext& context, Rect place, Colour colour)
{
    Brush const brush = CreateSolidBrush(colour);
    FillRect(context, place, brush);
    DeleteObject(brush);
}

}

void ScriptEditor::SetEditorRect(Rect place)
{
    auto const isCaretSeen = [&] {
        auto const line = Lines().LineOf(Selected().caret);
        return line >= FirstVisibleLine() && line < FirstVisibleLine() + VisibleLines();
    };
    // A caret that had been scrolled out of view before stays there; only one that the new size
    // hides is brought back.
    bool const wasSeen = isCaretSeen();
    SetWindowPos(window, {}, place.left, place.top, place.Width(), place.Height(),
        SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    if (wasSeen && !isCaretSeen()) // messages that open below must not cover the mistake
        ScrollToCaret();
}

void ScriptEditor::SetLook(EditorLook const& wanted)
{
    look = wanted;
    // The window gets the new font before the former one is deleted, since it must not be left
    // with a deleted font.
    Font const former = std::exchange(ownFont, CreateFontIndirect(look.font));
    SetFont(window, ownFont, true);
    DeleteObject(former);
    SetTabStops({ look.tabWidth * 4 });
    Redraw();
}

int ScriptEditor::NumbersWidth() const
{
    // Room for at least three digits keeps the text from shifting in short scripts: 999 lines give
    // 3 digits, 1000 give 4, and a gap of 5 is added on both sides.
    auto const digits = std::max<std::size_t>(std::to_string(Lines().Count()).size(), 3);
    return GetTextExtentPoint(font, std::string(digits, '0')).width + 2 * numberGap;
}

int ScriptEditor::LeftMargin() const { return NumbersWidth() + numberGap; }

void ScriptEditor::Paint(DeviceContext& context)
{
    auto const client = GetClientRect(window);
    FillRect(context, client, GetSysColorBrush(IsReadOnly() ? COLOR_BTNFACE : COLOR_WINDOW));
    SetBkMode(context, TRANSPARENT);
    PaintMargin(context);
    if (!IsReadOnly() && Selected().IsEmpty()) {
        PaintCaretLine(context); // without the keyboard, too: a chosen message leads there
        if (GetFocus() == window)
            PaintBrackets(context);
    }
    // PaintMargin leaves its own text colour in the context, so this has to come after it.
    SetTextColor(context, GetSysColor(COLOR_WINDOWTEXT));
    PaintLines(context, Selected());
}

void ScriptEditor::PaintCaretLine(DeviceContext& context) const
{
    int const top = PlaceOf(Selected().caret).y;
    Fill(context, { NumbersWidth(), top, GetClientRect(window).right, top + LineHeight() }, currentLine);
}

bool ScriptEditor::IsBracket(std::size_t place) const
{
    // The caret's place minus one wraps to the largest value at 0, and the size check turns that
    // away before the text is read.
    return place < GetText().size() && std::string_view("()[]{}").find(GetText()[place]) != std::string::npos;
}

bool ScriptEditor::IsAtBracket() const
{
    return IsBracket(Selected().caret) || IsBracket(Selected().caret - 1);
}

// The one at the caret, and its partner.
void ScriptEditor::PaintBrackets(DeviceContext& context) const
{
    auto const last = std::min(FirstVisibleLine() + VisibleLines(), Lines().Count());
    // The bracket after the caret goes first; the one before it gets its turn only if the first is
    // no bracket or no partner is found for it.
    for (auto const place : { Selected().caret, Selected().caret - 1 }) { // at 0 there is none before it
        if (!IsBracket(place))
            continue;
        auto const partner = colours.FindPartner(place, FirstVisibleLine(), last);
        if (!partner)
            continue;
        for (auto const bracket : { place, *partner }) {
            auto const corner = PlaceOf(bracket);
            Fill(context, { corner.x, corner.y, PlaceOf(bracket + 1).x, corner.y + LineHeight() },
                pairedBracket);
        }
        return;
    }
}

void ScriptEditor::PaintMargin(DeviceContext& context) const
{
    int const right = NumbersWidth();
    FillRect(context, { 0, 0, right, GetClientRect(window).bottom }, GetSysColorBrush(COLOR_BTNFACE));
    if (!enabled)
        return;
    SelectObject(context, font);
    auto const lines = LinesToPaint(context);
    for (auto line = lines.begin; line < lines.end; ++line) {
        // Lines count from 0 here and in marks, and only the number shown is one higher.
        auto const number = std::to_string(line + 1);
        int const width = GetTextExtentPoint(font, number).width;
        int const top = PlaceOf(Lines().Begin(line)).y;
        auto const mark = std::ranges::find(marks, line, &MarkedLine::line);
        if (mark != marks.end())
            PaintMark(context, { 1, top, right - 1, top + LineHeight() }, mark->isOn);
        SetTextColor(
            context, mark != marks.end() && mark->isOn ? RGB(255, 255, 255) : GetSysColor(COLOR_GRAYTEXT));
        TextOut(context, { right - numberGap - width, top }, number);
    }
}

// Around the number: one that is off is an empty frame.
void ScriptEditor::PaintMark(DeviceContext& context, Rect place, bool isOn) const
{
    Fill(context, place, markedNumber);
    // The inside gets the margin's own colour again, which leaves a red frame one pixel wide.
    if (!isOn)
        FillRect(context, place.Inflated(-1, -1), GetSysColorBrush(COLOR_BTNFACE));
}
