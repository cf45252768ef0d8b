#include <algorithm>
#include <optional>

#include "platform/windows/Clipboard.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/EditedText.h"
#include "platform/windows/controls/ScrollBars.h"

namespace {

constexpr Size margin { 2, 1 };
constexpr unsigned scrollPause = 50; // between two steps while the mouse is pulled outside
constexpr std::uintptr_t scrollTimer = 1;

using Selection = EditedText::Selection;
using Change = EditedText::Change;

// Letters with accents lie 32 apart in code page 1252, like those from A to Z.
char ChangedCase(unsigned char letter, bool upper)
{
    unsigned const as = upper ? letter : letter + 0x20u;
    bool const accented = GetACP() == 1252 && as >= 0xE0 && as < 0xFF && as != 0xF7;
    return static_cast<char>((as >= 'a' && as <= 'z') || accented ? letter ^ 0x20 : letter);
}

class Edit final : public Control {
public:
    Edit(Window, CreateStruct const&);

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override { Arrange(); }

private:
    TextLines const& Lines() const { return text.Lines(); }
    Selection const& Selected() const { return text.Selected(); }
    bool HasLines() const { return HasStyle(ES_MULTILINE); }
    bool IsWrapping() const { return HasLines() && !HasStyle(ES_AUTOHSCROLL | WS_HSCROLL); }
    bool IsReadOnly() const { return HasStyle(ES_READONLY); }

    // Text
    LRESULT HandleText(unsigned message, WPARAM, LPARAM);
    LRESULT HandleChange(unsigned message, WPARAM, LPARAM);
    LRESULT HandleLines(unsigned message, WPARAM, LPARAM);
    void SetText(std::string_view);
    std::string Converted(std::string_view) const; // as the styles want it
    void ReplaceSelected(std::string_view, Change);
    void TakeBack();
    void ShowChange();
    void Enter(std::string_view, Change); // by hand: converted and no longer than allowed
    void OnChar(char);

    // Selection
    void Select(Selection);
    void MoveCaret(std::size_t to, bool extend);
    void SelectFrom(std::intptr_t begin, std::intptr_t end);
    bool OnKey(int key, bool control, bool shift);
    std::optional<std::size_t> Target(int key, bool control) const;
    std::size_t Vertically(std::intptr_t lines) const;
    void Delete(std::size_t to);
    bool Copy() const;
    void Cut();
    void Paste();

    // Mouse
    void Press(Point, bool extend);
    void SelectWord(Point);
    void Pull(Point);
    void Release();

    // Place on the screen
    Rect TextArea() const;
    int LineHeight() const { return GetTextMetrics(font).height; }
    std::size_t VisibleLines() const;
    std::string_view ShownLine(std::size_t line) const;
    int TextWidth() const { return HasLines() ? Lines().WidestLine() : Lines().Ruler().Width(ShownLine(0)); }
    int LineLeft(std::size_t line) const;
    Point PlaceOf(std::size_t position) const;
    std::size_t PositionAt(Point) const;
    void PaintLine(DeviceContext&, std::size_t line, Selection const& shown) const;
    void Arrange();
    void ScrollTo(std::intptr_t line, int x);
    void ScrollToCaret();
    void OnScroll(bool vertical, int code);
    void UpdateBars();
    void MakeCaret() const;
    void PlaceCaret() const;
    void OnFocus(bool);

    EditedText text;
    bool modified = false;
    char passwordMark = 0;
    char leadByte = 0; // first half of a character that is being typed
    std::size_t limit = 0; // none
    std::vector<int> tabStops;
    int textTop = 0; // what lies above it belongs to others
    std::size_t topLine = 0;
    int scrolled = 0; // pixels to the left
    std::optional<int> column; // where up and down began, whatever shorter lines they come through
    Selection pressed; // stays selected while the mouse is pulled; after a double click a whole word
    mutable std::string marks; // shown in place of a password
};

Edit::Edit(Window owner, CreateStruct const& create)
    : Control(owner)
    , text(create.style & ES_MULTILINE ? TextLines::Kind::severalLines : TextLines::Kind::oneLine)
    , passwordMark(create.style & ES_PASSWORD ? '*' : 0)
{
}

LRESULT Edit::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        text.SetText(Converted(TextAt(reinterpret_cast<LPARAM>(RecordAt<CreateStruct>(lParam)->name))));
        Arrange();
        return 0;
    case WM_SIZE:
        Arrange();
        Redraw();
        return 0;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        OnFocus(message == WM_SETFOCUS);
        return 0;
    case WM_KEYDOWN:
        if (OnKey(static_cast<int>(wParam), IsDown(VK_CONTROL) && !IsDown(VK_MENU), IsDown(VK_SHIFT)))
            return 0;
        break;
    case WM_CHAR:
        OnChar(static_cast<char>(wParam));
        return 0;
    case WM_LBUTTONDOWN:
        Press(PointOf(lParam), (wParam & MK_SHIFT) != 0);
        return 0;
    case WM_LBUTTONDBLCLK:
        SelectWord(PointOf(lParam));
        return 0;
    case WM_MOUSEMOVE:
        if (GetCapture() == window)
            Pull(PointOf(lParam));
        return 0;
    case WM_TIMER:
        if (wParam == scrollTimer)
            Pull(ScreenToClient(window, GetCursorPos()));
        return 0;
    case WM_LBUTTONUP:
        Release();
        return 0;
    case WM_CAPTURECHANGED:
        KillTimer(window, scrollTimer);
        return 0;
    case WM_VSCROLL:
    case WM_HSCROLL:
        OnScroll(message == WM_VSCROLL, LOWORD(wParam));
        return 0;
    case WM_MOUSEWHEEL:
        if (!HasLines())
            break;
        ScrollTo(static_cast<std::intptr_t>(topLine) - WheelLines(wParam), scrolled);
        return 0;
    case WM_GETDLGCODE: {
        bool const wantsReturn = HasLines() && HasStyle(ES_WANTRETURN) && wParam == VK_RETURN;
        return DLGC_WANTCHARS | DLGC_HASSETSEL | DLGC_WANTARROWS | (wantsReturn ? DLGC_WANTALLKEYS : 0);
    }
    }
    return HandleText(message, wParam, lParam);
}

LRESULT Edit::HandleText(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETTEXT:
        SetText(TextAt(lParam));
        return 1;
    case WM_GETTEXT:
        return CopyText(Lines().Text(), wParam, lParam);
    case WM_GETTEXTLENGTH:
        return static_cast<LRESULT>(Lines().Text().size());
    case EM_GETSEL:
        if (wParam)
            *RecordAt<unsigned>(wParam) = static_cast<unsigned>(Selected().Begin());
        if (lParam)
            *RecordAt<unsigned>(lParam) = static_cast<unsigned>(Selected().End());
        return MAKELONG(static_cast<int>(Selected().Begin()), static_cast<int>(Selected().End()));
    case EM_SETSEL:
        SelectFrom(static_cast<std::int32_t>(wParam), static_cast<std::int32_t>(lParam));
        return 0;
    case EM_REPLACESEL:
        ReplaceSelected(Converted(TextAt(lParam)), wParam ? Change::whole : Change::final);
        return 0;
    case EM_GETMODIFY:
        return modified;
    case EM_SETMODIFY:
        modified = wParam != 0;
        return 0;
    case EM_LIMITTEXT:
        limit = wParam;
        return 0;
    case EM_GETLIMITTEXT:
        return static_cast<LRESULT>(limit);
    case EM_SETREADONLY:
        SetWindowLong(window, GWL_STYLE, wParam ? GetStyle() | ES_READONLY : GetStyle() & ~ES_READONLY);
        Redraw();
        return 1;
    case EM_SETPASSWORDCHAR:
        passwordMark = static_cast<char>(wParam);
        Redraw();
        return 0;
    default:
        return HandleChange(message, wParam, lParam);
    }
}

LRESULT Edit::HandleChange(unsigned message, WPARAM wParam, LPARAM lParam)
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
    case WM_UNDO:
    case EM_UNDO:
        TakeBack();
        return 1;
    case EM_CANUNDO:
        return text.CanTakeBack();
    case EM_EMPTYUNDOBUFFER:
        text.ForgetChange();
        return 0;
    default:
        return HandleLines(message, wParam, lParam);
    }
}

LRESULT Edit::HandleLines(unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const isAtCaret = static_cast<std::intptr_t>(wParam) == -1;
    switch (message) {
    case EM_SETTABSTOPS: {
        auto const* const stops = RecordAt<int const>(lParam);
        tabStops.assign(stops, stops + (stops ? wParam : 0));
        Arrange();
        Redraw();
        return 1;
    }
    case EM_GETLINECOUNT:
        return static_cast<LRESULT>(Lines().Count());
    case EM_LINEINDEX: {
        auto const line = isAtCaret ? Lines().LineOf(Selected().caret) : wParam;
        return line < Lines().Count() ? static_cast<LRESULT>(Lines().Begin(line)) : -1;
    }
    case EM_LINELENGTH: {
        auto const line = Lines().LineOf(isAtCaret ? Selected().caret : wParam);
        return static_cast<LRESULT>(Lines().Shown(line).size());
    }
    case EM_LINEFROMCHAR:
        return static_cast<LRESULT>(Lines().LineOf(isAtCaret ? Selected().Begin() : wParam));
    case EM_GETLINE: { // the buffer begins with its size, and gets no 0 at the end
        auto* const buffer = RecordAt<char>(lParam);
        auto const size = *RecordAt<std::uint16_t const>(lParam);
        return wParam < Lines().Count() ? static_cast<LRESULT>(Lines().Shown(wParam).copy(buffer, size)) : 0;
    }
    case EM_GETFIRSTVISIBLELINE:
        return static_cast<LRESULT>(topLine);
    case EM_LINESCROLL:
        ScrollTo(static_cast<std::intptr_t>(topLine) + lParam,
            scrolled + static_cast<int>(wParam) * GetTextMetrics(font).averageWidth);
        return HasLines();
    case EM_SCROLLCARET:
        ScrollToCaret();
        return 1;
    case EM_GETRECT:
        *RecordAt<Rect>(lParam) = TextArea();
        return 0;
    case EM_SETRECT:
        textTop = RecordAt<Rect>(lParam)->top;
        Arrange();
        Redraw();
        return 0;
    case EM_POSFROMCHAR:
        return wParam <= Lines().Text().size() ? MAKELPARAM(PlaceOf(wParam)) : -1;
    case EM_CHARFROMPOS: {
        auto const position = PositionAt(PointOf(lParam));
        return MAKELONG(static_cast<int>(position), static_cast<int>(Lines().LineOf(position)));
    }
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

// --- Text

void Edit::SetText(std::string_view wanted)
{
    text.SetText(Converted(wanted));
    modified = false;
    topLine = 0;
    scrolled = 0;
    UpdateBars();
    PlaceCaret();
    Redraw();
    if (HasLines())
        return;
    NotifyParent(EN_UPDATE);
    NotifyParent(EN_CHANGE);
}

std::string Edit::Converted(std::string_view given) const
{
    std::string converted(given);
    if (!HasStyle(ES_UPPERCASE | ES_LOWERCASE))
        return converted;
    for (std::size_t at = 0, length = 0; at < converted.size(); at += length) {
        length = CharacterLength(converted, at);
        if (length == 1)
            converted[at] = ChangedCase(static_cast<unsigned char>(converted[at]), HasStyle(ES_UPPERCASE));
    }
    return converted;
}

void Edit::ReplaceSelected(std::string_view by, Change change)
{
    text.ReplaceSelected(by, change);
    ShowChange();
}

void Edit::TakeBack()
{
    if (!text.CanTakeBack())
        return;
    text.TakeBack();
    ShowChange();
}

void Edit::ShowChange()
{
    modified = true;
    column.reset();
    UpdateBars();
    ScrollToCaret();
    Redraw();
    NotifyParent(EN_UPDATE);
    NotifyParent(EN_CHANGE);
}

void Edit::Enter(std::string_view given, Change change)
{
    if (IsReadOnly())
        return;
    auto typed = Converted(given);
    if (HasStyle(ES_NUMBER))
        std::erase_if(typed, [](char character) { return character < '0' || character > '9'; });
    if (!HasLines())
        typed.erase(std::min(typed.find_first_of("\r\n"), typed.size()));
    auto const kept = Lines().Text().size() - (Selected().End() - Selected().Begin());
    if (limit > 0 && kept + typed.size() > limit) {
        typed = CutAtCharacter(typed, limit - std::min(kept, limit));
        NotifyParent(EN_MAXTEXT);
    }
    if (typed.empty()) {
        if (!given.empty())
            MessageBeep();
        return;
    }
    ReplaceSelected(typed, change);
}

void Edit::OnChar(char character)
{
    if (leadByte) {
        char const whole[] = { std::exchange(leadByte, 0), character };
        return Enter({ whole, 2 }, Change::typed);
    }
    auto const byte = static_cast<unsigned char>(character);
    bool const control = IsDown(VK_CONTROL);
    if (character == '\b') {
        Delete(Selected().IsEmpty() ? Lines().Before(Selected().caret) : Selected().anchor);
    } else if (character == '\r') {
        if (HasLines())
            Enter("\r\n", Change::whole);
    } else if (IsDBCSLeadByte(byte)) {
        leadByte = character;
    } else if (byte >= ' ' || (character == '\t' && HasLines() && !control)) {
        Enter({ &character, 1 }, Change::typed);
    }
}

// --- Selection

void Edit::Select(Selection wanted)
{
    if (wanted == Selected())
        return;
    text.Select(wanted);
    column.reset();
    ScrollToCaret();
    Redraw();
}

void Edit::MoveCaret(std::size_t to, bool extend) { Select({ extend ? Selected().anchor : to, to }); }

// Does not scroll: a text that is selected whole still shows its beginning.
void Edit::SelectFrom(std::intptr_t begin, std::intptr_t end)
{
    auto const border = [&](std::intptr_t position) {
        return position < 0 ? Lines().Text().size() : Lines().Border(static_cast<std::size_t>(position));
    };
    text.Select(begin < 0 ? Selection { Selected().caret, Selected().caret }
                          : Selection { border(begin), border(end) });
    PlaceCaret();
    Redraw();
}

bool Edit::OnKey(int key, bool control, bool shift)
{
    if (auto const target = Target(key, control)) {
        bool const vertical = key == VK_UP || key == VK_DOWN || key == VK_PRIOR || key == VK_NEXT;
        int const from = column.value_or(PlaceOf(Selected().caret).x);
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
    if (key == VK_DELETE && shift)
        Cut();
    else if (key == VK_DELETE)
        Delete(!Selected().IsEmpty() ? Selected().anchor
                : control            ? Lines().End(Lines().LineOf(Selected().caret))
                                     : Lines().After(Selected().caret));
    else if ((key == VK_INSERT && control) || (key == 'C' && control))
        Copy();
    else if ((key == VK_INSERT && shift) || (key == 'V' && control))
        Paste();
    else if (key == 'X' && control)
        Cut();
    else if (key == 'Z' && control)
        TakeBack();
    else if (key == 'A' && control)
        SelectFrom(0, -1);
    else
        return false;
    return true;
}

std::optional<std::size_t> Edit::Target(int key, bool control) const
{
    auto const caret = Selected().caret;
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

std::size_t Edit::Vertically(std::intptr_t by) const
{
    auto const line = static_cast<std::intptr_t>(Lines().LineOf(Selected().caret));
    auto const last = static_cast<std::intptr_t>(Lines().Count()) - 1;
    auto const target = std::clamp<std::intptr_t>(line + by, 0, last);
    if (target == line)
        return Selected().caret;
    auto const place = PlaceOf(Selected().caret);
    return PositionAt({ column.value_or(place.x), place.y + static_cast<int>(target - line) * LineHeight() });
}

void Edit::Delete(std::size_t to)
{
    if (IsReadOnly() || to == Selected().caret)
        return;
    text.Select({ to, Selected().caret });
    ReplaceSelected({}, Change::whole);
}

bool Edit::Copy() const
{
    if (Selected().IsEmpty() || passwordMark || !OpenClipboard(window))
        return false;
    EmptyClipboard();
    bool const copied = SetClipboardData(CF_TEXT, text.SelectedText());
    CloseClipboard();
    return copied;
}

void Edit::Cut()
{
    if (Copy() && !IsReadOnly())
        ReplaceSelected({}, Change::whole);
}

void Edit::Paste()
{
    if (!OpenClipboard(window))
        return;
    auto const pasted = GetClipboardData(CF_TEXT);
    CloseClipboard();
    if (pasted)
        Enter(pasted->substr(0, pasted->find('\0')), Change::whole);
}

// --- Mouse

void Edit::Press(Point at, bool extend)
{
    SetFocus(window);
    SetCapture(window);
    MoveCaret(PositionAt(at), extend);
    pressed = { Selected().anchor, Selected().anchor };
    SetTimer(window, scrollTimer, scrollPause);
}

void Edit::SelectWord(Point at)
{
    Press(at, false);
    auto const word = Lines().WordAt(Selected().caret);
    pressed = { word.begin, word.end };
    Select(pressed);
}

// The text follows a mouse outside, one line or a few characters at a time.
void Edit::Pull(Point at)
{
    auto const area = TextArea();
    int const step = LineHeight();
    auto const position = PositionAt({ std::clamp(at.x, area.left - step, area.right + step),
        std::clamp(at.y, area.top - 1, area.bottom) });
    auto const word = pressed.IsEmpty() ? TextLines::Span { position, position } : Lines().WordAt(position);
    if (word.begin < pressed.Begin())
        Select({ pressed.End(), word.begin });
    else
        Select({ pressed.Begin(), std::max(word.end, pressed.End()) });
}

void Edit::Release()
{
    KillTimer(window, scrollTimer);
    if (GetCapture() == window)
        ReleaseCapture();
}

// --- Place on the screen

Rect Edit::TextArea() const
{
    auto const client = GetClientRect(window);
    int const top = textTop + std::clamp((client.Height() - textTop - LineHeight()) / 2, 0, margin.height);
    return { margin.width, top, std::max(client.right - margin.width, margin.width + 1), client.bottom };
}

std::size_t Edit::VisibleLines() const
{
    return static_cast<std::size_t>(std::max(TextArea().Height() / LineHeight(), 1));
}

std::string_view Edit::ShownLine(std::size_t line) const
{
    auto const shown = Lines().Shown(line);
    if (!passwordMark)
        return shown;
    marks.assign(shown.size(), passwordMark);
    return marks;
}

int Edit::LineLeft(std::size_t line) const
{
    auto const area = TextArea();
    bool const isCentred = HasStyle(ES_CENTER);
    bool const isRight = HasStyle(ES_RIGHT) || ExStyleOf(window) & WS_EX_RIGHT;
    int const room = isCentred || isRight ? area.Width() - 1 - Lines().Ruler().Width(ShownLine(line)) : 0;
    if (room <= 0)
        return area.left - scrolled;
    return area.left + (isCentred ? room / 2 : room);
}

Point Edit::PlaceOf(std::size_t position) const
{
    auto const line = Lines().LineOf(position);
    auto const down = static_cast<std::intptr_t>(line) - static_cast<std::intptr_t>(topLine);
    return { LineLeft(line) + Lines().Ruler().Offset(ShownLine(line), position - Lines().Begin(line)),
        TextArea().top + static_cast<int>(down) * LineHeight() };
}

std::size_t Edit::PositionAt(Point at) const
{
    int const height = LineHeight(), y = at.y - TextArea().top;
    auto const down = static_cast<std::intptr_t>(topLine) + (y < 0 ? y - height + 1 : y) / height;
    auto const last = static_cast<std::intptr_t>(Lines().Count()) - 1;
    auto const line = static_cast<std::size_t>(std::clamp<std::intptr_t>(down, 0, last));
    auto const index = Lines().Ruler().Index(ShownLine(line), at.x - LineLeft(line));
    return Lines().Border(std::min(Lines().Begin(line) + index, Lines().End(line)));
}

void Edit::Paint(DeviceContext& context)
{
    bool const fixed = IsReadOnly() || !IsWindowEnabled(window);
    FillRect(
        context, GetClientRect(window), AskForColours(context, fixed ? WM_CTLCOLORSTATIC : WM_CTLCOLOREDIT));
    SetBkMode(context, TRANSPARENT);
    if (!IsWindowEnabled(window))
        SetTextColor(context, GetSysColor(COLOR_GRAYTEXT));
    IntersectClipRect(context, TextArea().Inflated(1, 0));
    bool const shown = GetFocus() == window || HasStyle(ES_NOHIDESEL);
    auto const end = std::min(topLine + VisibleLines(), Lines().Count());
    for (auto line = topLine; line < end; ++line)
        PaintLine(context, line, shown ? Selected() : Selection {});
}

void Edit::PaintLine(DeviceContext& context, std::size_t line, Selection const& shown) const
{
    auto const content = ShownLine(line);
    auto const begin = Lines().Begin(line), end = begin + content.size();
    Point const at { LineLeft(line), PlaceOf(begin).y };
    Lines().Ruler().Draw(context, at, content);
    if (shown.End() <= begin || shown.Begin() > end || shown.IsEmpty())
        return;
    auto const offset = [&](std::size_t position) {
        return at.x + Lines().Ruler().Offset(content, std::clamp(position, begin, end) - begin);
    };
    bool const lineEnd = shown.End() > end && line + 1 < Lines().Count(); // shown as a narrow blank
    Rect const marked { offset(shown.Begin()), at.y, offset(shown.End()) + (lineEnd ? LineHeight() / 4 : 0),
        at.y + LineHeight() };
    SavedContext const saved(context);
    IntersectClipRect(context, marked);
    FillRect(context, marked, GetSysColorBrush(COLOR_HIGHLIGHT));
    SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    Lines().Ruler().Draw(context, at, content);
}

void Edit::Arrange()
{
    text.SetRuler(TabbedText(font, tabStops), IsWrapping() ? TextArea().Width() : 0);
    UpdateBars();
    ScrollTo(static_cast<std::intptr_t>(topLine), scrolled);
    MakeCaret();
}

void Edit::ScrollTo(std::intptr_t line, int x)
{
    auto const lastTop = static_cast<std::intptr_t>(Lines().Count())
        - static_cast<std::intptr_t>(std::min(VisibleLines(), Lines().Count()));
    auto const top = static_cast<std::size_t>(std::clamp<std::intptr_t>(line, 0, lastTop));
    int const left = std::clamp(x, 0, std::max(0, TextWidth() + 1 - TextArea().Width()));
    if (top == topLine && left == scrolled)
        return;
    bool const down = top != topLine;
    topLine = top;
    scrolled = left;
    UpdateBars();
    PlaceCaret();
    Redraw();
    if (HasLines())
        NotifyParent(down ? EN_VSCROLL : EN_HSCROLL);
}

void Edit::ScrollToCaret()
{
    auto const line = Lines().LineOf(Selected().caret);
    auto const visible = VisibleLines();
    auto const top = line < topLine ? line : line >= topLine + visible ? line - visible + 1 : topLine;

    auto const area = TextArea();
    int const x = PlaceOf(Selected().caret).x;
    int const chunk = area.Width() / 4; // so that some of what comes next is seen
    int left = scrolled;
    if (x < area.left)
        left -= area.left - x + chunk;
    else if (x >= area.right)
        left += x - area.right + 1 + chunk;
    ScrollTo(static_cast<std::intptr_t>(top), left);
    PlaceCaret();
}

void Edit::OnScroll(bool vertical, int code)
{
    auto const info = GetScrollInfo(window, vertical ? SB_VERT : SB_HORZ);
    int const line = vertical ? 1 : GetTextMetrics(font).averageWidth;
    int const position = ScrolledPosition(info, code, line);
    if (vertical)
        ScrollTo(position, scrolled);
    else
        ScrollTo(static_cast<std::intptr_t>(topLine), position);
}

void Edit::UpdateBars()
{
    if (HasLines() && HasStyle(WS_VSCROLL))
        SetScrollInfo(window, SB_VERT,
            { .min = 0,
                .max = static_cast<int>(Lines().Count()) - 1,
                .page = static_cast<int>(VisibleLines()),
                .position = static_cast<int>(topLine) });
    if (HasStyle(WS_HSCROLL))
        SetScrollInfo(window, SB_HORZ,
            { .min = 0, .max = TextWidth(), .page = TextArea().Width(), .position = scrolled });
}

void Edit::MakeCaret() const
{
    if (GetFocus() != window)
        return;
    CreateCaret(window, { 1, LineHeight() });
    PlaceCaret();
    ShowCaret(window);
}

void Edit::PlaceCaret() const
{
    if (GetFocus() != window)
        return;
    auto place = PlaceOf(Selected().caret);
    if (IsWrapping()) // blanks at the end of a line may go on outside
        place.x = std::min(place.x, TextArea().right);
    SetCaretPos(place);
}

void Edit::OnFocus(bool gained)
{
    if (gained) {
        MakeCaret();
    } else {
        DestroyCaret();
        Release();
    }
    Redraw();
    NotifyParent(gained ? EN_SETFOCUS : EN_KILLFOCUS);
}

ControlClass const editClass { "Edit", Control::Procedure<Edit>, CS_DBLCLKS, IDC_IBEAM };

}
