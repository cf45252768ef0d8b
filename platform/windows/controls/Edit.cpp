/*
 * Implements the edit control: it answers the text messages, filters what is entered, draws the
 * lines and notifies the parent. A message passes from Handle to HandleText, HandleLines and at
 * last TextWindow, until one of them knows it. Enter converts, filters and shortens its text
 * before it replaces the selection, while text that comes by WM_SETTEXT or EM_REPLACESEL is only
 * converted. Most settings are read from the window style each time they are needed, so a changed
 * style bit works at once.
 */
#include "platform/CodePage.h"
#include "platform/windows/OwnStyles.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/TextWindow.h"

#include <algorithm>

namespace {

class Edit final : public TextWindow {
public:
    Edit(Window, CreateStruct const&);

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;

    bool IsWrapping() const override { return HasLines() && !HasStyle(ES_AUTOHSCROLL | WS_HSCROLL); }
    bool IsReadOnly() const override { return HasStyle(ES_READONLY); }
    bool CanCopy() const override { return !passwordMark; }
    void Enter(std::string_view, Change) override; // converted and no longer than allowed
    void OnChanged() override;
    bool OnKey(int key, bool shift, bool control) override;
    void OnFocus(bool) override;
    void OnScrolled(bool down) override;
    std::string_view ShownLine(std::size_t line) const override;
    int LineLeft(std::size_t line) const override;
    void DrawLine(DeviceContext&, Point, std::size_t line) const override;

private:
    LRESULT HandleText(unsigned message, WPARAM, LPARAM);
    LRESULT HandleLines(unsigned message, WPARAM, LPARAM);
    void SetText(std::string_view);
    void Choose(std::string_view);
    std::string Converted(std::string_view) const; // as the styles want it
    std::string_view Fitting(std::string_view typed) const;

    char const passwordMark; // 0: letters are seen
    unsigned shownMarks = 0; // EditMark
    std::size_t limit = 0; // of characters; 0: none
    mutable std::string marks; // shown in place of a password
};

// These two styles are read only here; changing them later has no effect on the kind of lines or
// the password mark.
Edit::Edit(Window owner, CreateStruct const& create)
    : TextWindow(
        owner, create.style & ES_MULTILINE ? TextLines::Kind::severalLines : TextLines::Kind::oneLine)
    , passwordMark(create.style & ES_PASSWORD ? '*' : 0)
{
}

LRESULT Edit::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        // Goes straight into `text`, without the notices to the parent that SetText sends.
        text.SetText(Converted(TextAt(reinterpret_cast<LPARAM>(RecordAt<CreateStruct>(lParam)->name))));
        Arrange();
        return 0;
    case WM_GETDLGCODE: {
        // Return is claimed only in a field with several lines, and there only with ES_WANTRETURN
        // or Ctrl held. Otherwise the dialog gets it for its default button.
        bool const wantsReturn
            = HasLines() && wParam == VK_RETURN && (HasStyle(ES_WANTRETURN) || IsDown(VK_CONTROL));
        return DLGC_WANTCHARS | DLGC_HASSETSEL | DLGC_WANTARROWS | (wantsReturn ? DLGC_WANTALLKEYS : 0);
    }
    case EM_SETUNDOLIMIT:
        text.KeepChanges(wParam);
        return 0;
    default:
        return HandleText(message, wParam, lParam);
    }
}

LRESULT Edit::HandleText(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETTEXT:
        SetText(TextAt(lParam));
        return 1;
    case EM_CHOOSETEXT:
        Choose(TextAt(lParam));
        return 1;
    case WM_GETTEXT:
        return CopyText(Lines().Text(), wParam, lParam);
    case WM_GETTEXTLENGTH:
        return static_cast<LRESULT>(Lines().Text().size());
    case EM_GETSEL:
        // Either pointer may be null. The packed result has 16 bits for each end, so positions
        // above 65535 come out right only through the pointers.
        if (wParam)
            *RecordAt<unsigned>(wParam) = static_cast<unsigned>(Selected().Begin());
        if (lParam)
            *RecordAt<unsigned>(lParam) = static_cast<unsigned>(Selected().End());
        return MAKELONG(static_cast<int>(Selected().Begin()), static_cast<int>(Selected().End()));
    case EM_SETSEL:
        // The casts turn 0xFFFFFFFF into -1 also where a WPARAM has 64 bits; 0 and -1 select
        // everything, as in Choose.
        SelectFrom(static_cast<std::int32_t>(wParam), static_cast<std::int32_t>(lParam));
        return 0;
    case EM_REPLACESEL:
        // With wParam 0 the change cannot be taken back, and the earlier ones are forgotten too.
        ReplaceSelected(Converted(TextAt(lParam)), wParam ? Change::whole : Change::final);
        return 0;
    case EM_LIMITTEXT:
        limit = wParam;
        return 0;
    case EM_SETREADONLY:
        SetWindowLong(window, GWL_STYLE, wParam ? GetStyle() | ES_READONLY : GetStyle() & ~ES_READONLY);
        Redraw();
        return 1;
    default:
        return HandleLines(message, wParam, lParam);
    }
}

LRESULT Edit::HandleLines(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case EM_SETTABSTOPS: {
        auto const* const stops = RecordAt<int const>(lParam);
        // For a null pointer the count is ignored, so nothing is read and the list is empty.
        SetTabStops(std::vector<int>(stops, stops + (stops ? wParam : 0)));
        return 1;
    }
    case EM_GETLINECOUNT:
        return static_cast<LRESULT>(Lines().Count());
    case EM_LINEFROMCHAR:
        // -1 asks for the line in which the selection begins.
        return static_cast<LRESULT>(
            Lines().LineOf(static_cast<std::intptr_t>(wParam) == -1 ? Selected().Begin() : wParam));
    case EM_GETFIRSTVISIBLELINE:
        return static_cast<LRESULT>(FirstVisibleLine());
    case EM_GETRECT:
        *RecordAt<Rect>(lParam) = TextArea();
        return 0;
    case EM_SETRECT:
        SetTextArea(*RecordAt<Rect>(lParam));
        return 0;
    case EM_SHOWMARKS:
        shownMarks = static_cast<unsigned>(wParam);
        Redraw();
        return 0;
    case EM_POSFROMCHAR:
        // The position just behind the last character is valid too, since the caret can stand
        // there.
        return wParam <= Lines().Text().size() ? MAKELPARAM(PlaceOf(wParam)) : -1;
    default:
        return TextWindow::Handle(message, wParam, lParam);
    }
}

void Edit::SetText(std::string_view wanted)
{
    ShowNewText(Converted(wanted));
    // As with the Windows edit control, a field with several lines does not report a text set by
    // WM_SETTEXT.
    if (HasLines())
        return;
    NotifyParent(EN_UPDATE);
    NotifyParent(EN_CHANGE);
}

void Edit::Choose(std::string_view wanted)
{
    SelectFrom(0, -1);
    ReplaceSelected(Converted(wanted), Change::chosen);
    // Comes last, because replacing leaves the caret at the end, and a long text would show its
    // end instead of its beginning.
    ScrollTo(0, 0);
}

std::string Edit::Converted(std::string_view given) const
{
    return HasStyle(ES_UPPERCASE) ? UpperText(given)
        : HasStyle(ES_LOWERCASE)  ? LowerText(given)
                                  : std::string(given);
}

// A line break is taken whole or not at all.
static std::string_view Beginning(std::string_view typed, std::size_t length)
{
    auto const beginning = CutAtCharacter(typed, length);
    // In "ab\r\ncd" a length of 3 would cut between \r and \n, so the \r goes too and "ab" is
    // left. A length of 4 keeps the whole break.
    bool const endsInBreak = beginning.ends_with('\r') && typed.substr(beginning.size()).starts_with('\n');
    return beginning.substr(0, beginning.size() - endsInBreak);
}

// A copied line often has its end with it.
static std::string InOneLine(std::string_view typed)
{
    constexpr std::string_view breaks = "\r\n";
    std::string line;
    // Each round starts at a character that is no break, so `part` is never empty and the loop
    // ends. A run of breaks becomes one space: "ab\r\n\r\ncd\r\n" gives "ab cd".
    for (auto rest = Trimmed(typed, breaks); !rest.empty(); rest = Trimmed(rest, breaks)) {
        auto const part = rest.substr(0, rest.find_first_of(breaks));
        line.append(line.empty() ? "" : " ").append(part);
        rest.remove_prefix(part.size());
    }
    return line;
}

void Edit::Enter(std::string_view given, Change change)
{
    if (IsReadOnly())
        return;
    auto const wanted = Converted(HasLines() ? std::string(given) : InOneLine(given));
    auto typed = wanted;
    if (HasStyle(ES_NUMBER))
        std::erase_if(typed, [](char character) { return character < '0' || character > '9'; });
    // The selected characters will be replaced, so they do not count. With a limit of 10 and 9
    // characters, 2 of them selected, 7 are kept and 3 may be entered.
    auto const kept = limit > 0 ? CountCharacters(Lines().Text()) - CountCharacters(text.SelectedText()) : 0;
    if (limit > 0 && kept + CountCharacters(typed) > limit) {
        // The text may be over the limit already, as WM_SETTEXT does not check it. std::min then
        // makes the room 0, where a plain subtraction would wrap round to a huge number.
        typed = Beginning(typed, FirstCharacters(typed, limit - std::min(kept, limit)).size());
        NotifyParent(EN_MAXTEXT);
    }
    if (HasStyle(ES_FIXEDTEXT) && !HasStyle(WS_VSCROLL))
        typed = std::string(Fitting(typed));
    // `wanted` has its line breaks joined already, so that alone does not beep; characters dropped
    // by the number style, the limit or the lack of room do.
    if (typed.size() < wanted.size())
        MessageBeep();
    // When nothing is left, the selection must stay: otherwise a letter typed into a number field
    // would erase it.
    if (!typed.empty())
        ReplaceSelected(typed, change);
}

// As much of it as there is room for in the place of what is selected.
std::string_view Edit::Fitting(std::string_view typed) const
{
    auto const area = TextArea();
    // Tries the replacement on a copy of the lines, so wrapping and tabs are measured as they
    // would be, and the real text stays as it is.
    auto const fits = [&](std::size_t length) {
        auto lines = Lines();
        lines.Replace(Selected().Begin(), Selected().End(), Beginning(typed, length));
        if (HasLines())
            return static_cast<int>(lines.Count()) * LineHeight() <= area.Height();
        auto const& whole = lines.Text();
        return lines.Ruler().Width(passwordMark ? std::string(whole.size(), passwordMark) : whole)
            < area.Width();
    };
    // A binary search for the longest beginning that fits; it relies on a longer one never fitting
    // where a shorter one does not. `middle` is rounded up: with 3 and 4 left it is 4, so either
    // branch narrows the range, whereas 3 would repeat for ever. Length 0 is accepted untested.
    std::size_t least = 0, most = typed.size();
    while (least < most) {
        auto const middle = most - (most - least) / 2;
        if (fits(middle))
            least = middle;
        else
            most = middle - 1;
    }
    return Beginning(typed, least);
}

void Edit::OnChanged()
{
    NotifyParent(EN_UPDATE);
    NotifyParent(EN_CHANGE);
}

bool Edit::OnKey(int key, bool shift, bool control)
{
    // Shift makes no difference here, and the base class does not see the key.
    if (key != 'Z' || !control)
        return TextWindow::OnKey(key, shift, control);
    TakeBack();
    return true;
}

void Edit::OnFocus(bool gained)
{
    TextWindow::OnFocus(gained);
    NotifyParent(gained ? EN_SETFOCUS : EN_KILLFOCUS);
}

void Edit::OnScrolled(bool down)
{
    if (HasLines())
        NotifyParent(down ? EN_VSCROLL : EN_HSCROLL);
}

std::string_view Edit::ShownLine(std::size_t line) const
{
    auto const shown = Lines().Shown(line);
    if (!passwordMark)
        return shown;
    // One mark for each byte, so an index into the marks is also one into the text. The returned
    // view lasts only until the next call, which fills `marks` again.
    marks.assign(shown.size(), passwordMark);
    return marks;
}

int Edit::LineLeft(std::size_t line) const
{
    int const left = TextWindow::LineLeft(line);
    bool const isCentred = HasStyle(ES_CENTER);
    bool const isRight = HasStyle(ES_RIGHT) || ExStyleOf(window) & WS_EX_RIGHT;
    auto const area = TextArea();
    // In an area 101 wide, a line of 40 leaves 60: centred it moves by 30, on the right by 60. A
    // line without room to spare keeps the place the base class gives it. Centring wins if both
    // styles are set.
    int const room = isCentred || isRight ? area.Width() - 1 - Lines().Ruler().Width(ShownLine(line)) : 0;
    return room <= 0 ? left : area.left + (isCentred ? room / 2 : room);
}

// Signs for what nobody sees otherwise. They are drawn, since not every code page has them.
void Edit::DrawLine(DeviceContext& context, Point at, std::size_t line) const
{
    TextWindow::DrawLine(context, at, line);
    if (shownMarks == 0)
        return;
    Brush const ink = GetSysColorBrush(COLOR_GRAYTEXT);
    int const middle = at.y + LineHeight() / 2;
    auto const fill = [&](int left, int top, int width, int height) {
        FillRect(context, RectAt({ left, top }, { width, height }), ink);
    };
    auto const arrow = [&](int from, int to) { // its point at `to`
        fill(std::min(from, to), middle, std::abs(to - from) + 1, 1);
        // The head is two columns behind the point, 3 and 5 pixels high. For an arrow from 10 to
        // 20 they stand at 19 and 18.
        for (int i = 1; i <= 2; ++i)
            fill(to < from ? to + i : to - i, middle - i, 1, 2 * i + 1);
    };
    auto const content = ShownLine(line);
    auto const& ruler = Lines().Ruler();
    auto const area = TextArea();
    // Only the characters inside the text area are looked at, so a long line scrolled sideways
    // costs no more than its visible part.
    auto const last = ruler.Index(content, area.right - at.x);
    for (auto i = ruler.Index(content, area.left - at.x); i < last; ++i) {
        bool const isTab = content[i] == '\t';
        if (!(isTab ? shownMarks & EditMark::tabs : content[i] == ' ' && shownMarks & EditMark::spaces))
            continue;
        int const left = at.x + ruler.Offset(content, i), right = at.x + ruler.Offset(content, i + 1);
        if (isTab)
            arrow(left + 1, right - 2);
        else
            fill((left + right) / 2, middle, 1, 2);
    }
    auto const end = Lines().Begin(line) + content.size();
    // Tells a real line end from a wrapped one: only the former has a break right behind the shown
    // text. The size is compared first, as nothing follows the last line.
    bool const isBroken
        = end < Lines().Text().size() && (Lines().Text()[end] == '\r' || Lines().Text()[end] == '\n');
    if (isBroken && shownMarks & EditMark::returns) {
        int const right = at.x + ruler.Width(content) + 9;
        arrow(right, right - 7);
        fill(right, middle - 4, 1, 5);
    }
}

void Edit::Paint(DeviceContext& context)
{
    bool const fixed = IsReadOnly() || !IsWindowEnabled(window);
    FillRect(
        context, GetClientRect(window), AskForColours(context, fixed ? WM_CTLCOLORSTATIC : WM_CTLCOLOREDIT));
    SetBkMode(context, TRANSPARENT);
    // Set after the parent was asked for colours, so grey wins over the text colour it chose.
    if (!IsWindowEnabled(window))
        SetTextColor(context, GetSysColor(COLOR_GRAYTEXT));
    // Without the focus an empty selection is drawn, but the real one is kept and shows again
    // later.
    PaintLines(context, GetFocus() == window || HasStyle(ES_NOHIDESEL) ? Selected() : Selection {});
}

ControlClass const editClass { "Edit", Control::Procedure<Edit>, CS_DBLCLKS, IDC_IBEAM };

}
