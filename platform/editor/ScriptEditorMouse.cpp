#include "platform/editor/ScriptEditor.h"
#include "platform/windows/Caret.h"
#include "platform/windows/Metrics.h"

#include <algorithm>
#include <utility>

void ScriptEditor::Press(Point at, bool extend)
{
    auto const position = PositionAt(at);
    auto const line = Lines().LineOf(position);
    drag.reset();
    pulledLine.reset();
    if (IsThirdPress(at) || at.x < NumbersWidth())
        return PullLines(extend ? Lines().LineOf(Selected().Begin()) : line, line);
    if (extend || IsReadOnly() || position < Selected().Begin() || position >= Selected().End())
        return TextWindow::Press(at, extend);
    SetFocus(window);
    SetCapture(window);
    drag = Drag { .from = at };
}

void ScriptEditor::PressTwice(Point at)
{
    if (at.x < NumbersWidth())
        return Press(at, false);
    TextWindow::PressTwice(at);
}

void ScriptEditor::PullLines(std::size_t from, std::size_t to)
{
    auto const end = [this](std::size_t line) {
        return line + 1 < Lines().Count() ? Lines().Begin(line + 1) : Lines().Text().size();
    };
    SetFocus(window);
    if (!std::exchange(pulledLine, from))
        PullOn({});
    auto const top = FirstVisibleLine();
    Select(
        from <= to ? Selection { Lines().Begin(from), end(to) } : Selection { end(from), Lines().Begin(to) });
    if (to >= top && to < top + VisibleLines()) // the caret may stand in the line below
        ScrollTo(static_cast<std::intptr_t>(top), 0);
}

void ScriptEditor::Pull(Point at)
{
    if (pulledLine) {
        auto const area = TextArea();
        auto const to = PositionAt({ area.left, std::clamp(at.y, area.top - 1, area.bottom) });
        return PullLines(std::min(*pulledLine, Lines().Count() - 1), Lines().LineOf(to));
    }
    if (!drag)
        return TextWindow::Pull(at);
    drag->moving = drag->moving || IsDrag(at - drag->from);
    if (!drag->moving)
        return;
    ScrollBy(at.y < 0 ? -1 : at.y >= TextArea().bottom ? 1 : 0, 0);
    drag->to = GetClientRect(window).Contains(at) ? std::optional(PositionAt(at)) : std::nullopt;
    SetCursor(LoadCursor(drag->to ? IDC_ARROW : IDC_NO));
    if (drag->to)
        SetCaretPos(PlaceOf(*drag->to));
}

void ScriptEditor::Release()
{
    auto const done = std::exchange(drag, std::nullopt);
    pulledLine.reset();
    TextWindow::Release();
    if (!done)
        return;
    if (!done->moving)
        MoveCaret(PositionAt(done->from), false);
    else if (done->to)
        MoveSelected(Lines().Border(*done->to), IsDown(VK_CONTROL));
    else
        ScrollToCaret();
}

// One change, also where it takes the text from one place to another.
void ScriptEditor::MoveSelected(std::size_t to, bool copy)
{
    auto const begin = Selected().Begin(), end = Selected().End();
    if (!copy && to >= begin && to <= end)
        return ScrollToCaret();
    auto const moved = text.SelectedText();
    auto place = to;
    if (copy) {
        Replace({ to, to }, moved);
    } else if (to < begin) {
        Replace({ to, end }, moved + GetText().substr(to, begin - to));
    } else {
        place = to - moved.size();
        Replace({ begin, to }, GetText().substr(end, to - end) + moved);
    }
    Select({ place, place + moved.size() });
}
