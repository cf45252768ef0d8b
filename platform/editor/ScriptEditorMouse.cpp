/*
 * Turns mouse presses in the editor into selecting whole lines or dragging the selected text
 * elsewhere, and leaves the rest to TextWindow. Press decides which by setting pulledLine or drag,
 * Pull follows the pointer, and Release clears both and carries out a drop. One press sets at most
 * one of the two.
 */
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
    // An empty selection has its begin equal to its end, so each position counts as outside and
    // the press goes to the base class.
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
    Select(
        from <= to ? Selection { Lines().Begin(from), end(to) } : Selection { end(from), Lines().Begin(to) });
}

void ScriptEditor::Pull(Point at)
{
    if (!drag && !pulledLine)
        return TextWindow::Pull(at);
    if (drag && !drag->moving && !IsDrag(at - drag->from))
        return;
    auto const area = TextArea();
    ScrollBy(at.y < area.top ? -1 : at.y >= area.bottom ? 1 : 0, 0);
    if (pulledLine) {
        auto const to = PositionAt({ area.left, std::clamp(at.y, area.top, area.bottom - 1) });
        return PullLines(std::min(*pulledLine, Lines().Count() - 1), Lines().LineOf(to));
    }
    drag->moving = true;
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
    // A press inside the selection that never became a drag sets the caret only now, as Press had
    // to keep the selection for a possible drag.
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
        // With "bc" of "abcdef" dropped at 5, the range from 1 to 5 becomes "de" + "bc", and the
        // moved text starts at 5 - 2 = 3.
        place = to - moved.size();
        Replace({ begin, to }, GetText().substr(end, to - end) + moved);
    }
    Select({ place, place + moved.size() });
}
