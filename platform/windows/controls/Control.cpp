/*
 * Gives the controls their common message handling. Dispatch passes a message to the virtual
 * Handle, which answers painting and font matters itself, keeps the tip up to date, offers the
 * rest to HandOut and leaves what that does not answer to DefWindowProc. Other methods send the
 * parent notifications and requests for colours or drawing, and two functions carry text through
 * buffers.
 */
#include "platform/windows/controls/Control.h"

#include "platform/CodePage.h"
#include "platform/windows/controls/ToolTip.h"

#include <algorithm>

Control::Control(Window owner, CreateStruct const&)
    : window(owner)
{
}

Control::~Control() = default;

LRESULT Control::Dispatch(Control& control, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Handle may destroy the window, and the nested WM_NCDESTROY drops self; this reference keeps
    // the object until the outer message is done.
    auto const hold = control.shared_from_this();
    LRESULT const result = control.Handle(message, wParam, lParam);
    if (message == WM_NCDESTROY) {
        // From here on Procedure finds no control and uses DefWindowProc.
        SetWindowLong(control.window, GWL_CONTROL, nullptr);
        control.self.reset();
    }
    return result;
}

LRESULT Control::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT: {
        PaintStruct paint;
        Paint(BeginPaint(window, paint));
        EndPaint(window, paint);
        return 0;
    }
    case WM_ERASEBKGND:
        return 1; // painting covers all of it
    case WM_ENABLE:
        Redraw();
        return 0;
    case WM_GETFONT:
        return static_cast<LRESULT>(font.value);
    case WM_SETFONT:
        font = wParam ? Font(wParam) : GetStockFont(SYSTEM_FONT);
        FontChanged();
        if (lParam)
            Redraw();
        return 0;
    case WM_MOUSEMOVE:
        ShowWhole(CutTextAt(PointOf(lParam)));
        break;
    case WM_MOUSELEAVE:
    case WM_MOUSEWHEEL:
    case WM_LBUTTONDOWN:
        ShowWhole({});
        break;
    }
    if (auto const answer = HandOut(message, wParam, lParam))
        return *answer;
    return DefWindowProc(window, message, wParam, lParam);
}

void Control::ShowWhole(std::string const& cutText)
{
    if (!cutText.empty()) {
        if (!tip)
            tip = std::make_unique<ToolTip>(window);
        // So that WM_MOUSELEAVE comes and empties the tip.
        TrackMouseLeave(window);
    }
    if (tip)
        tip->Name(cutText);
}

void Control::Redraw() const
{
    InvalidateRect(window);
    Window const parent = GetParent(window);
    // A transparent window shows its parent's face, which must be drawn anew beneath it.
    if (!(ExStyleOf(window) & WS_EX_TRANSPARENT) || !parent)
        return;
    // From screen to parent coordinates: a window at 110, 70 in a parent whose client area begins
    // at 100, 50 gives 10, 20.
    Rect const place = GetWindowRect(window).Offset(Point {} - ClientToScreen(parent, {}));
    RedrawWindow(parent, &place, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

LRESULT Control::NotifyParent(int code) const
{
    return SendMessage(Listener(), WM_COMMAND, MAKELONG(GetDlgCtrlID(window), code), window);
}

Brush Control::AskForColours(DeviceContext& context, unsigned message) const
{
    bool const field = message == WM_CTLCOLOREDIT || message == WM_CTLCOLORLISTBOX;
    int const back = field ? COLOR_WINDOW : COLOR_BTNFACE;
    // Set before asking, so that the parent can replace them.
    SetTextColor(context, GetSysColor(field ? COLOR_WINDOWTEXT : COLOR_BTNTEXT));
    SetBkColor(context, GetSysColor(back));
    LRESULT const brush = SendMessage(Listener(), message, &context, window);
    return brush ? Brush(brush) : GetSysColorBrush(back);
}

void Control::AskParentToPaint(DeviceContext& context, DrawnItem const& drawn) const
{
    int const id = GetDlgCtrlID(window);
    unsigned state = drawn.state;
    state |= drawn.selected ? unsigned { ODS_SELECTED } : 0;
    state |= drawn.focused ? unsigned { ODS_FOCUS } : 0;
    state |= IsWindowEnabled(window) ? 0 : unsigned { ODS_DISABLED };
    DrawItemStruct item { .controlType = drawn.controlType,
        .controlId = id,
        .itemId = drawn.index,
        .itemAction = ODA_DRAWENTIRE,
        .itemState = state,
        .window = window,
        .context = &context,
        .rect = drawn.rect,
        .itemData = drawn.data };
    // The parent draws into this context, and what it selects or sets there must not outlast the
    // call.
    SavedContext const saved(context);
    SelectObject(context, font);
    SendMessage(Listener(), WM_DRAWITEM, id, &item);
}

LRESULT CopyText(std::string_view text, WPARAM size, LPARAM target)
{
    if (size == 0 || !target)
        return 0;
    // One byte is for the 0: a size of 5 leaves 4 of "Hello", and the answer is 4.
    auto const copied = CutAtCharacter(text, size - 1);
    auto* const bytes = RecordAt<char>(target);
    *std::copy(copied.begin(), copied.end(), bytes) = 0;
    return static_cast<LRESULT>(copied.size());
}

std::string TextOfEntry(Window list, int index, unsigned getLength, unsigned getText)
{
    // A failed request answers -1, which becomes an empty text.
    auto const length = std::max<LRESULT>(SendMessage(list, getLength, index), 0);
    std::string text(static_cast<std::size_t>(length), '\0');
    // The closing 0 lands on the string's own terminator, so the buffer needs no further byte.
    SendMessage(list, getText, index, text.data());
    return text;
}
