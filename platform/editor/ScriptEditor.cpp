#include "platform/editor/ScriptEditor.h"

#include "platform/editor/LineDifferences.h"
#include "platform/editor/SearchDialog.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/RowParts.h"

#include <algorithm>

namespace {

std::size_t BlanksBefore(std::string_view line)
{
    return std::min(line.find_first_not_of(" \t"), line.size());
}

// Texts from elsewhere may end their lines in other ways.
std::string WithLineEnds(std::string_view text)
{
    std::string result;
    for (std::size_t at = 0; at < text.size(); ++at) {
        bool const isLineEnd = text[at] == '\r' || text[at] == '\n';
        if (text.compare(at, 2, "\r\n") == 0)
            ++at;
        if (isLineEnd)
            result += "\r\n";
        else
            result += text[at];
    }
    return result;
}

ControlClass const editorClass { "KVScriptEditor", Control::Procedure<ScriptEditor>, CS_DBLCLKS, IDC_IBEAM };

}

Editor* scrCreateEditor(Window view)
{
    Window const made = CreateWindowEx(WS_EX_CLIENTEDGE, editorClass.name, {},
        WS_CHILD | WS_TABSTOP | WS_HSCROLL | WS_VSCROLL, 0, 0, 0, 0, view);
    return static_cast<ScriptEditor*>(RecordAt<Control>(GetWindowLong(made, GWL_CONTROL)));
}

ScriptEditor::ScriptEditor(Window owner, CreateStruct const&)
    : TextWindow(owner, TextLines::Kind::severalLines)
{
}

ScriptEditor::~ScriptEditor() { DeleteObject(ownFont); }

LRESULT ScriptEditor::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        SetLook({});
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTCHARS | DLGC_HASSETSEL | DLGC_WANTARROWS | DLGC_WANTTAB | DLGC_WANTALLKEYS;
    case WM_KEYDOWN:
    case WM_CHAR:
        if (sink && sink->OnEditorKey(message, static_cast<int>(wParam)))
            return 0;
        break;
    case WM_CAPTURECHANGED:
        drag.reset();
        break;
    case WM_RBUTTONDOWN: {
        SetFocus(window);
        auto const at = PositionAt(PointOf(lParam));
        if (at < Selected().Begin() || at > Selected().End())
            MoveCaret(at, false);
        return 0;
    }
    case WM_RBUTTONUP:
        if (sink)
            sink->OnEditorContextMenu(ClientToScreen(window, PointOf(lParam)));
        return 0;
    }
    return TextWindow::Handle(message, wParam, lParam);
}

// --- Text

void ScriptEditor::SetText(std::string_view script)
{
    ShowNewText(std::string(script));
    colours.Forget();
    marks.clear();
    modified = typing = false;
    TellPlace();
}

void ScriptEditor::Replace(TextRange range, std::string_view by)
{
    if (CaretMarksOtherLines()) // what is selected now is marked no longer
        Redraw();
    else
        RedrawSelection(Selected());
    text.Select({ Lines().Border(range.from), Lines().Border(range.to) });
    ReplaceSelected(by, Change::whole);
}

void ScriptEditor::ChangeTo(std::string_view wanted)
{
    auto const top = FirstVisibleLine();
    auto const caret = GetCaretLine();
    auto line = caret.line;
    auto const differences = FindDifferences(GetText(), wanted);
    for (auto const& each : differences) {
        Replace(each.place, each.text);
        if (line >= each.line + each.removed)
            line += each.inserted - each.removed;
        else if (line >= each.line + each.inserted)
            line = each.line;
    }
    if (differences.empty())
        return;
    line = std::min(line, Lines().Count() - 1);
    MoveCaret(Lines().Border(std::min(Lines().Begin(line) + caret.column, Lines().End(line))), false);
    ScrollTo(static_cast<std::intptr_t>(top), 0);
}

void ScriptEditor::TakeBack(TextChange const& change)
{
    auto const top = FirstVisibleLine();
    returningMarks = change.marks;
    Replace({ change.place, change.place + change.inserted.size() }, change.removed);
    returningMarks.clear();
    bool const isThere
        = change.selected.to >= change.place && change.selected.from <= change.place + change.removed.size();
    if (!isThere) // what has changed is in sight
        return;
    SetSelection(change.selected);
    ScrollTo(static_cast<std::intptr_t>(top), 0);
    ScrollToCaret();
}

void ScriptEditor::ReplaceSelected(std::string_view by, Change change)
{
    bool const isTyped = change == Change::typed;
    TextChange made { .place = Selected().Begin(),
        .removed = text.SelectedText(),
        .inserted = std::string(by),
        .goesOn = isTyped && typing,
        .selected = lastSelection };
    if (made.removed == by) // nothing to tell
        return Select({ made.place + by.size(), made.place + by.size() });
    auto const formerCount = Lines().Count(), formerLast = Lines().LineOf(Selected().End());
    bool const wasAtBracket = CaretMarksOtherLines();
    TextWindow::ReplaceSelected(by, Change::final);
    MoveMarks(made, formerLast);
    bool const looksSameBelow
        = colours.Follow(Lines().LineOf(made.place), Lines().LineOf(made.place + by.size()), formerCount);
    if (!looksSameBelow || wasAtBracket || CaretMarksOtherLines())
        Redraw();
    typing = isTyped;
    modified = true;
    if (sink)
        sink->OnTextChanged(made);
    TellPlace();
}

// A mark belongs to the text of its line: it goes on with what is left of it.
void ScriptEditor::MoveMarks(TextChange& change, std::size_t formerLast)
{
    auto const first = Lines().LineOf(change.place);
    auto const last = Lines().LineOf(change.place + change.inserted.size());
    bool const keepsFirst = change.place > Lines().Begin(first);
    for (auto const mark : last == formerLast ? std::vector<MarkedLine>() : std::exchange(marks, {})) {
        bool const isBehind
            = mark.line > formerLast || (mark.line == formerLast && (mark.line > first || !keepsFirst));
        bool const isGone = !isBehind && (mark.line > first || (mark.line == first && !keepsFirst));
        if (!isGone)
            marks.push_back({ isBehind ? mark.line + last - formerLast : mark.line, mark.isOn });
        if (mark.line >= first && mark.line <= formerLast && formerLast > last)
            change.marks.push_back(mark);
    }
    if (!returningMarks.empty())
        std::erase_if(marks, [&](MarkedLine const& mark) { return mark.line >= first && mark.line <= last; });
    marks.insert(marks.end(), returningMarks.begin(), returningMarks.end());
    std::ranges::stable_sort(marks, {}, &MarkedLine::line);
    marks.erase(std::ranges::unique(marks, {}, &MarkedLine::line).begin(), marks.end());
}

void ScriptEditor::SetMarks(std::vector<MarkedLine> next)
{
    marks = std::move(next);
    std::erase_if(marks, [&](MarkedLine const& mark) { return mark.line >= Lines().Count(); });
    Redraw();
}

void ScriptEditor::Enter(std::string_view typed, Change change)
{
    if (!IsReadOnly())
        ReplaceSelected(change == Change::typed ? std::string(typed) : WithLineEnds(typed), change);
}

void ScriptEditor::BreakLine()
{
    auto const begin = Selected().Begin();
    auto const line = Lines().LineOf(begin);
    auto const before = Lines().Shown(line).substr(0, begin - Lines().Begin(line));
    auto const blanks = look.keepsIndentation ? BlanksBefore(before) : 0;
    Enter("\r\n" + std::string(before.substr(0, blanks)), Change::whole);
}

// Letters taken back belong to the typing.
void ScriptEditor::EraseBefore()
{
    if (Selected().IsEmpty() && !IsDown(VK_CONTROL))
        Delete(Lines().Before(Selected().caret), Change::typed);
    else
        TextWindow::EraseBefore();
}

void ScriptEditor::TypeTab()
{
    bool const spansLines = Lines().LineOf(Selected().Begin()) != Lines().LineOf(Selected().End());
    if (IsDown(VK_SHIFT))
        ChangeLines([](std::string& line) {
            line.erase(0, line.starts_with('\t') ? 1 : std::min<std::size_t>(BlanksBefore(line), 4));
        });
    else if (spansLines)
        ChangeLines([](std::string& line) { line.insert(0, line.empty() ? 0 : 1, '\t'); });
    else
        Enter("\t", Change::typed);
}

void ScriptEditor::CommentLines(bool on)
{
    ChangeLines([on](std::string& line) {
        if (on)
            line.insert(0, "//");
        else if (auto const mark = BlanksBefore(line); line.compare(mark, 2, "//") == 0)
            line.erase(mark, 2);
    });
}

template<class Each>
void ScriptEditor::ChangeLines(Each change)
{
    if (IsReadOnly())
        return;
    auto const before = Selected();
    auto const first = Lines().LineOf(before.Begin());
    auto last = Lines().LineOf(before.End());
    bool const isToNext = last > first && Lines().Begin(last) == before.End();
    if (isToNext)
        --last; // nothing of it is selected
    auto const from = Lines().Begin(first), to = Lines().End(last);
    std::string changed;
    for (auto line = first; line <= last; ++line) {
        std::string content(Lines().Shown(line));
        change(content);
        changed += content;
        if (line < last)
            changed.append(Lines().Text(), Lines().End(line), Lines().Begin(line + 1) - Lines().End(line));
    }
    if (changed == std::string_view(Lines().Text()).substr(from, to - from))
        return;
    auto const behind = to - before.caret; // the caret stays before the same text
    text.Select({ from, to });
    ReplaceSelected(changed, Change::whole);
    if (before.IsEmpty())
        MoveCaret(from + changed.size() - std::min(behind, changed.size()), false);
    else
        Select({ from, isToNext ? Lines().Begin(last + 1) : from + changed.size() });
}

// --- Selection and keys

void ScriptEditor::SetSelection(TextRange range)
{
    Select({ Lines().Border(range.from), Lines().Border(range.to) });
}

void ScriptEditor::GoTo(std::size_t line)
{
    auto const target = std::min(line, Lines().Count() - 1);
    auto const visible = VisibleLines();
    if (target < FirstVisibleLine() || target >= FirstVisibleLine() + visible)
        ScrollTo(static_cast<std::intptr_t>(target) - static_cast<std::intptr_t>(visible / 2), 0);
    MoveCaret(Lines().Begin(target), false);
}

void ScriptEditor::ShowBeside(Rect covered)
{
    auto const line = static_cast<std::intptr_t>(Lines().LineOf(Selected().Begin()));
    Rect const area = TextArea(), over = MapWindowPoints({}, window, covered);
    Rect const selected { PlaceOf(Selected().Begin()).x, PlaceOf(Selected().Begin()).y,
        PlaceOf(Selected().End()).x, PlaceOf(Selected().End()).y + LineHeight() };
    if (selected.Intersected(over).IsEmpty())
        return;
    int const above = over.top - area.top, below = area.bottom - over.bottom;
    int const middle = above >= below ? above / 2 : over.bottom - area.top + below / 2;
    ScrollTo(line - std::max(middle - LineHeight() / 2, 0) / LineHeight(), 0);
}

Rect ScriptEditor::GetCaretRect(std::size_t offset) const
{
    return RectAt(ClientToScreen(window, PlaceOf(offset)), { 1, LineHeight() });
}

CaretLine ScriptEditor::GetCaretLine() const
{
    auto const line = Lines().LineOf(Selected().caret);
    return { std::string(Lines().Shown(line)), line, Selected().caret - Lines().Begin(line) };
}

bool ScriptEditor::OnKey(int key, bool shift, bool control)
{
    if (key == VK_ESCAPE && drag) {
        drag.reset();
        TextWindow::Release();
        ScrollToCaret();
        return true;
    }
    if (key == VK_APPS && sink) {
        ScrollToCaret();
        sink->OnEditorContextMenu(BelowText(GetCaretRect(Selected().caret)));
        return true;
    }
    return TextWindow::OnKey(key, shift, control);
}

// Home goes to the first word of the line, and from there to its beginning.
std::optional<std::size_t> ScriptEditor::Target(int key, bool control) const
{
    if (key != VK_HOME || control)
        return TextWindow::Target(key, control);
    auto const line = Lines().LineOf(Selected().caret);
    auto const begin = Lines().Begin(line), word = begin + BlanksBefore(Lines().Shown(line));
    return Selected().caret == word ? begin : word;
}

void ScriptEditor::OnCaretMoved()
{
    typing = false;
    TellPlace();
}

void ScriptEditor::OnFocus(bool gained)
{
    typing = false;
    drag.reset();
    TextWindow::OnFocus(gained);
    if (sink && gained)
        sink->OnEditorActivated();
    else if (sink)
        sink->OnEditorKillFocus();
    if (gained)
        TellPlace();
}

void ScriptEditor::TellPlace()
{
    auto const former = std::exchange(lastSelection, GetSelection());
    if (!sink)
        return;
    auto const line = Lines().LineOf(Selected().caret);
    sink->OnEditorStatusText("Line " + std::to_string(line + 1) + ", column "
        + std::to_string(Selected().caret - Lines().Begin(line) + 1));
    if (former.IsEmpty() != Selected().IsEmpty())
        sink->OnSelectionChanged();
}

void ScriptEditor::EnableEditing(bool on)
{
    enabled = on;
    Redraw();
}

void ScriptEditor::SetReadOnly(bool on)
{
    readOnly = on;
    Redraw();
}

// --- Search

void ScriptEditor::Find() { SearchDialog(*this, search).Run(SearchDialog::Kind::find); }

void ScriptEditor::FindAndReplace() { SearchDialog(*this, search).Run(SearchDialog::Kind::replace); }

bool ScriptEditor::FindNext()
{
    auto const found = search.FindIn(GetText(), Selected().End());
    if (found)
        SetSelection(*found);
    return found.has_value();
}

void ScriptEditor::GoToLineDialog() { ::GoToLineDialog(*this).Run(); }
