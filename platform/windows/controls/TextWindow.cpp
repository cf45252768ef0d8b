/*
 * Turns keys, characters, mouse and clipboard messages into changes of a text and its selection,
 * and keeps the window in step with them. Changes of the text by the user go through
 * ReplaceSelected() or TakeBack(), which scroll to the caret, redraw and then call OnChanged().
 * The mouse works through `pressed`, the range that the first press took: Press() and PressTwice()
 * set it and capture the mouse, Pull() stretches the selection from it, Release() ends this.
 * `column` remembers the x that vertical steps aim at; other moves and changes clear it.
 */
#include "platform/windows/controls/TextWindow.h"

#include "platform/CodePage.h"
#include "platform/windows/Clipboard.h"

#include <algorithm>

namespace {

constexpr unsigned scrollPause = 50; // between two steps while the mouse is pulled outside
constexpr std::uintptr_t scrollTimer = 1;

}

LRESULT TextWindow::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CUT:
        Cut();
        return 0;
    case WM_COPY:
        Copy();
        return 0;
    case WM_PASTE:
        Paste();
        return 0;
    case WM_CLEAR:
        if (!Selected().IsEmpty())
            ReplaceSelected({}, Change::whole);
        return 0;
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

void TextWindow::OnResized()
{
    Arrange();
    Redraw();
}

// Ctrl together with Alt does not count as Ctrl, because Windows reports AltGr that way, and
// characters typed with it must not act as shortcuts.
void TextWindow::OnKeyDown(int key) { OnKey(key, IsDown(VK_SHIFT), IsDown(VK_CONTROL) && !IsDown(VK_MENU)); }

bool TextWindow::OnMouseWheel(int lines)
{
    if (HasLines())
        ScrollBy(-lines, 0);
    return HasLines();
}

void TextWindow::OnMouseMove(Point at)
{
    if (GetCapture() == window)
        Pull(at);
}

void TextWindow::OnMouseLost() { KillTimer(window, scrollTimer); }

void TextWindow::OnTimer(std::uintptr_t id)
{
    // A mouse that rests outside sends no messages, so the timer asks for its place and keeps the
    // text scrolling.
    if (id == scrollTimer)
        Pull(ScreenToClient(window, GetCursorPos()));
}

// --- Text

void TextWindow::ShowNewText(std::string wanted)
{
    text.SetText(std::move(wanted));
    topLine = 0;
    scrolled = 0;
    column.reset();
    UpdateBars();
    PlaceCaret();
    Redraw();
}

void TextWindow::ReplaceSelected(std::string_view by, Change change)
{
    if (GetCapture() == window) // or what is typed next would go where the mouse still pulls the caret
        ReleaseCapture();
    // Taken before the change, to tell afterwards whether one line is enough to redraw. That holds
    // only if the selection lay in one line, the caret is still there, the number of lines is the
    // same and nothing scrolled. With wrapping, words may have moved between lines, so everything
    // is drawn again.
    auto const count = Lines().Count(), top = topLine, line = Lines().LineOf(Selected().Begin());
    int const left = scrolled;
    bool const wasInLine = Lines().LineOf(Selected().End()) == line;
    text.ReplaceSelected(by, change);
    column.reset();
    UpdateBars();
    ScrollToCaret();
    bool const isInLine = wasInLine && Lines().LineOf(Selected().End()) == line && count == Lines().Count();
    if (isInLine && !IsWrapping() && top == topLine && left == scrolled)
        RedrawLine(line);
    else
        Redraw();
    OnChanged();
}

void TextWindow::Enter(std::string_view typed, Change change)
{
    // An empty text is turned away here, since replacing the selection by it would delete what is
    // selected.
    if (!IsReadOnly() && !typed.empty())
        ReplaceSelected(typed, change);
}

void TextWindow::TakeBack()
{
    if (!text.CanTakeBack())
        return;
    text.TakeBack();
    column.reset();
    UpdateBars();
    ScrollToCaret();
    Redraw();
    OnChanged();
}

void TextWindow::OnCharacter(std::string_view character)
{
    if (character == "\b") {
        EraseBefore();
    } else if (character == "\r" || character == "\n") { // the latter with Ctrl
        if (HasLines())
            BreakLine();
    } else if (character == "\t") {
        if (HasLines() && !IsDown(VK_CONTROL))
            TypeTab();
    } else if (CharacterCode(character) >= ' ') {
        // Ctrl with a letter also arrives as a character, such as 3 for Ctrl+C; codes below the
        // blank are dropped so that they do not end up in the text.
        Enter(character, Change::typed);
    }
}

// --- Selection

void TextWindow::Select(Selection wanted)
{
    if (wanted == Selected())
        return;
    auto const former = Selected();
    // Asked before and after the change: marks on other lines have to vanish as well as appear,
    // and redrawing the two selections would not reach them.
    bool const marksOthers = CaretMarksOtherLines();
    text.Select(wanted);
    column.reset();
    if (GetCapture() == window) // what comes to lie below the mouse would be selected, too
        PlaceCaret();
    else
        ScrollToCaret();
    if (marksOthers || CaretMarksOtherLines()) {
        Redraw();
    } else {
        RedrawSelection(former);
        RedrawSelection(wanted);
    }
    OnCaretMoved();
}

// Does not scroll: a text that is selected whole still shows its beginning.
void TextWindow::SelectFrom(std::intptr_t begin, std::intptr_t end)
{
    auto const border = [&](std::intptr_t position) {
        // A negative end stands for the end of the text, so 0 and -1 select everything; a negative
        // begin removes the selection and leaves the caret where it is.
        return position < 0 ? Lines().Text().size() : Lines().Border(static_cast<std::size_t>(position));
    };
    text.Select(begin < 0 ? Selection { Selected().caret, Selected().caret }
                          : Selection { border(begin), border(end) });
    column.reset();
    PlaceCaret();
    Redraw();
    OnCaretMoved();
}

bool TextWindow::OnKey(int key, bool shift, bool control)
{
    if (auto const target = Target(key, control)) {
        bool const vertical = key == VK_UP || key == VK_DOWN || key == VK_PRIOR || key == VK_NEXT;
        // Read before the caret moves and stored again afterwards, because Select() clears
        // `column`. Going down from x 80 over a short line thus returns to 80 on the next long
        // one. `scrolled` is added to make it independent of sideways scrolling.
        int const from = column.value_or(PlaceOf(Selected().caret).x + scrolled);
        // Without Shift or Ctrl, left and right only drop a selection, with the caret at its
        // border, instead of going one character further.
        bool const leaves = !Selected().IsEmpty() && !shift && !control;
        if (leaves && key == VK_LEFT)
            MoveCaret(Selected().Begin(), false);
        else if (leaves && key == VK_RIGHT)
            MoveCaret(Selected().End(), false);
        else
            MoveCaret(*target, shift);
        if (vertical)
            column = from;
        return true;
    }
    // Has to come before the plain Delete, which does not look at Shift.
    if (key == VK_DELETE && shift)
        Cut();
    else if (key == VK_DELETE)
        EraseBehind(control);
    else if ((key == VK_INSERT && control) || (key == 'C' && control))
        Copy();
    else if ((key == VK_INSERT && shift) || (key == 'V' && control))
        Paste();
    else if (key == 'X' && control)
        Cut();
    else if (key == 'A' && control)
        SelectFrom(0, -1);
    else
        return false;
    return true;
}

std::optional<std::size_t> TextWindow::Target(int key, bool control) const
{
    auto const caret = Selected().caret;
    // One line of the old page stays in sight, and the step is at least one line: 10 visible lines
    // give 9, a single one gives 1.
    auto const page = static_cast<std::intptr_t>(std::max<std::size_t>(VisibleLines(), 2)) - 1;
    switch (key) {
    case VK_LEFT:
        return control ? Lines().WordBefore(caret) : Lines().Before(caret);
    case VK_RIGHT:
        return control ? Lines().WordAfter(caret) : Lines().After(caret);
    case VK_HOME:
        return control ? 0 : Lines().Begin(Lines().LineOf(caret));
    case VK_END:
        return control ? Lines().Text().size() : Lines().End(Lines().LineOf(caret));
    case VK_UP:
        return HasLines() ? Vertically(-1) : Lines().Before(caret);
    case VK_DOWN:
        return HasLines() ? Vertically(1) : Lines().After(caret);
    case VK_PRIOR:
        return Vertically(-page);
    case VK_NEXT:
        return Vertically(page);
    default:
        return std::nullopt;
    }
}

std::size_t TextWindow::Vertically(std::intptr_t by) const
{
    auto const line = static_cast<std::intptr_t>(Lines().LineOf(Selected().caret));
    auto const last = static_cast<std::intptr_t>(Lines().Count()) - 1;
    auto const target = std::clamp<std::intptr_t>(line + by, 0, last);
    // On the first or last line the caret stays in place and does not jump to the remembered
    // column.
    if (target == line)
        return Selected().caret;
    auto const place = PlaceOf(Selected().caret);
    return PositionAt({ column.value_or(place.x + scrolled) - scrolled,
        place.y + static_cast<int>(target - line) * LineHeight() });
}

// A word goes without the end of its line, and blanks at the beginning of a line without the line above.
void TextWindow::EraseBefore()
{
    // In "ab\n  cd" with the caret before "cd", Ctrl stops at 3, the beginning of the line, though
    // the word before begins at 0. Only from the beginning itself is the line end erased.
    auto const caret = Selected().caret, begin = LineAround(caret).Begin();
    Delete(!Selected().IsEmpty()                  ? Selected().anchor
            : IsDown(VK_CONTROL) && caret > begin ? std::max(Lines().WordBefore(caret), begin)
                                                  : Lines().Before(caret));
}

void TextWindow::EraseBehind(bool word)
{
    // The mirror image of EraseBefore(): a word stops at the end of its line, and only from there
    // does the line end go, CR LF in one step.
    auto const caret = Selected().caret, end = LineAround(caret).End();
    Delete(!Selected().IsEmpty()  ? Selected().anchor
            : word && caret < end ? std::min(Lines().WordAfter(caret), end)
                                  : Lines().After(caret));
}

void TextWindow::Delete(std::size_t to, Change change)
{
    // At either end of the text there is nothing to erase, and OnChanged() is not called.
    if (IsReadOnly() || to == Selected().caret)
        return;
    // Sets the selection without drawing it, as ReplaceSelected() redraws anyway.
    text.Select({ to, Selected().caret });
    ReplaceSelected({}, change);
}

bool TextWindow::Copy() const
{
    // The clipboard is opened last, so that no early return leaves it open.
    if (Selected().IsEmpty() || !CanCopy() || !OpenClipboard(window))
        return false;
    EmptyClipboard();
    bool const copied = SetClipboardData(CF_TEXT, text.SelectedText());
    CloseClipboard();
    return copied;
}

void TextWindow::Cut()
{
    // Erases only what has reached the clipboard; a read-only text is still copied.
    if (Copy() && !IsReadOnly())
        ReplaceSelected({}, Change::whole);
}

void TextWindow::Paste()
{
    if (!OpenClipboard(window))
        return;
    auto const pasted = GetClipboardData(CF_TEXT);
    // Closed before the text is entered, so that OnChanged() does not run with the clipboard held
    // open.
    CloseClipboard();
    // The block may be larger than its text, which ends at the first zero byte.
    if (pasted)
        Enter(pasted->substr(0, pasted->find('\0')), Change::whole);
}

// --- Mouse

void TextWindow::Press(Point at, bool extend)
{
    SetFocus(window);
    if (!extend && IsThirdPress(at)) {
        // PullOn() comes before Select(): once the mouse is captured, Select() does not scroll,
        // and the text stays still below the mouse.
        PullOn(LineAround(PositionAt(at)));
        return Select(pressed);
    }
    auto const position = PositionAt(at), anchor = extend ? Selected().anchor : position;
    PullOn({ anchor, anchor });
    Select({ anchor, position });
}

void TextWindow::PressTwice(Point at)
{
    if (IsThirdPress(at)) // the first one opened the field
        return Press(at, false);
    SetFocus(window);
    lastDouble = { at, GetMessageTime() };
    auto const word = Lines().WordAt(PositionAt(at));
    PullOn({ word.begin, word.end });
    Select(pressed);
}

// However often it is wrapped, without its end.
TextWindow::Selection TextWindow::LineAround(std::size_t position) const
{
    auto const& all = Lines().Text();
    if (!HasLines())
        return { 0, all.size() };
    // In "ab\r\ncd", position 5 finds the line feed at 3 and gives 4 to 6. At position 0 there is
    // nothing to search, and subtracting one would wrap round.
    auto const before = position > 0 ? all.rfind('\n', position - 1) : std::string::npos;
    return { before == std::string::npos ? 0 : before + 1,
        std::min(all.find_first_of("\r\n", position), all.size()) };
}

bool TextWindow::IsThirdPress(Point at) const
{
    return IsRepeatedPress(GetMessageTime() - lastDouble.time, at - lastDouble.at);
}

void TextWindow::PullOn(Selection from)
{
    pressed = from;
    SetCapture(window);
    SetTimer(window, scrollTimer, scrollPause);
}

// The text follows a mouse outside, one line or a few characters at a time.
void TextWindow::Pull(Point at)
{
    pressed
        = { Lines().Border(pressed.anchor), Lines().Border(pressed.caret) }; // the text may be shorter now
    auto const area = TextArea();
    int const step = LineHeight();
    auto const position = PositionAt({ std::clamp(at.x, area.left - step, area.right + step),
        std::clamp(at.y, area.top - 1, area.bottom) });
    // After a single press `pressed` is empty and the selection follows characters; otherwise it
    // grows by whole words.
    auto const word = pressed.IsEmpty() ? TextLines::Span { position, position } : Lines().WordAt(position);
    // What was pressed first stays selected, and the anchor changes sides: with 4 to 8 pressed, a
    // word at 0 to 3 gives anchor 8 and caret 0, one at 9 to 12 gives anchor 4 and caret 12.
    auto const wanted = word.begin < pressed.Begin()
        ? Selection { pressed.End(), word.begin }
        : Selection { pressed.Begin(), std::max(word.end, pressed.End()) };
    if (wanted == Selected())
        return;
    Select(wanted);
    // Select() does not scroll while the mouse is captured, so it is done here, but only for a
    // mouse outside.
    if (!area.Contains(at))
        ScrollToCaret();
}

void TextWindow::Release()
{
    KillTimer(window, scrollTimer);
    // ReplaceSelected() may have let go of the mouse already; then only the timer had to be
    // stopped.
    if (GetCapture() != window)
        return;
    ReleaseCapture();
    if (Selected().IsEmpty()) // it may stand behind the end of a line that is scrolled out of sight
        ScrollToCaret();
}
