/*
 * Opens dialogs from layouts in pixels, keeps one DialogState for each in a map by window, and
 * runs the modal ones. A dialog is made hidden, entered in the map, filled with its controls and
 * sent WM_INITDIALOG before it is shown. Its messages go first to the program's procedure and,
 * unless that answers, to the default handling. A modal run ends when its ModalEnd says so, which
 * EndDialog or the end of the window brings about. WM_NCDESTROY erases the state, so look it up
 * again after calls that may run other code.
 */
#include "platform/windows/dialogs/DialogWindow.h"

#include "platform/CodePage.h"
#include "platform/Log.h"
#include "platform/drawing/Drawing.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"

#include <unordered_map>
#include <utility>

namespace {

constexpr std::string_view dialogClass = "#32770";

std::unordered_map<Window, DialogState>& Dialogs()
{
    static std::unordered_map<Window, DialogState> dialogs;
    return dialogs;
}

// The answers to these messages are values, not "done".
bool AnswersWithValue(unsigned message)
{
    return (message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC) || message == WM_INITDIALOG
        || message == WM_VKEYTOITEM || message == WM_CHARTOITEM || message == WM_COMPAREITEM;
}

void GiveFocusToControl(Window dialog)
{
    DialogState const* const state = FindDialogState(dialog);
    // The control that had the keyboard last may be gone or disabled by now; then the first Tab
    // stop gets it. SetFocus leaves the selection of a field as it was, while FocusControl selects
    // its text.
    if (state && IsChild(dialog, state->focus) && IsWindowEnabled(state->focus))
        SetFocus(state->focus);
    else if (Window const first = GetNextDlgTabItem(dialog, {}, false))
        FocusControl(first);
    FollowFocus(dialog);
}

LRESULT HandleByDefault(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    DialogState* const state = FindDialogState(dialog);
    switch (message) {
    case WM_SETFONT:
        if (state)
            state->font = Font(wParam);
        return 0;
    case WM_GETFONT:
        return state ? static_cast<LRESULT>(state->font.value) : 0;
    case WM_SETFOCUS:
        GiveFocusToControl(dialog);
        return 0;
    case WM_NEXTDLGCTL:
        // With lParam set, wParam is the control itself; without it, wParam only tells the
        // direction, and 0 means forward.
        FocusControl(lParam ? Window(wParam) : GetNextDlgTabItem(dialog, GetFocus(), wParam != 0));
        FollowFocus(dialog);
        return 0;
    case WM_CLOSE:
        CancelDialog(dialog);
        return 0;
    case WM_NCDESTROY:
        // A window destroyed without EndDialog must end the modal loop too; the result stays -1
        // then. After the erase below, `state` points to nothing.
        if (state && state->end)
            state->end->isOver = true;
        Dialogs().erase(dialog);
        break;
    }
    return DefWindowProc(dialog, message, wParam, lParam);
}

LRESULT DialogProcedure(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const procedure = reinterpret_cast<DLGPROC>(GetWindowLong(dialog, DWL_DLGPROC));
    if (procedure) {
        // Cleared each time, so that a procedure that only says it is done gives 0 and not the
        // result of an earlier message.
        SetWindowLong(dialog, DWL_MSGRESULT, 0);
        std::intptr_t const answer = procedure(dialog, message, wParam, lParam);
        if (AnswersWithValue(message) && answer)
            return answer;
        // WM_NCDESTROY goes on to the default handling whatever the procedure answers, because the
        // state is erased there.
        if (answer && message != WM_NCDESTROY)
            return GetWindowLong(dialog, DWL_MSGRESULT);
    }
    return HandleByDefault(dialog, message, wParam, lParam);
}

Rect PlaceOf(DialogLayout const& layout, Window owner)
{
    Rect const whole = AdjustWindowRect(
        { 0, 0, layout.client.width, layout.client.height }, layout.style, layout.exStyle, false);
    Size const size = whole.GetSize();
    if (layout.style & WS_CHILD)
        return RectAt(layout.corner, size);
    Rect const screen = GetWindowRect(GetDesktopWindow());
    // A window 300 wide whose owner has its centre at x = 400 begins at 250. A hidden owner does
    // not count, and the screen takes its place.
    Point const middle = (owner && IsWindowVisible(owner) ? GetWindowRect(owner) : screen).Centre();
    return Inside(RectAt({ middle.x - size.width / 2, middle.y - size.height / 2 }, size), screen.GetSize());
}

// What lies in a group box is seen, whether it was made before it or after.
Style SeeThroughGroup(DialogControl const& control)
{
    // The kinds of button are numbers and not single bits: BS_AUTOCHECKBOX is 3 and BS_GROUPBOX 7,
    // so the masked value has to be compared whole.
    bool const isGroup = control.className == "Button" && (control.style & BS_TYPEMASK) == BS_GROUPBOX;
    return isGroup ? WS_EX_TRANSPARENT : Style { 0 };
}

bool CreateControls(Window dialog, std::vector<DialogControl> const& controls)
{
    for (DialogControl const& control : controls) {
        Window const window
            = CreateWindowEx(control.exStyle | SeeThroughGroup(control) | WS_EX_NOPARENTNOTIFY,
                control.className, control.text, control.style | WS_CHILD | WS_VISIBLE, control.place.left,
                control.place.top, control.place.Width(), control.place.Height(), dialog, control.id);
        // Looked up anew for each control, since making one sends messages whose handlers may
        // destroy the dialog.
        DialogState const* const state = FindDialogState(dialog);
        if (!window || !state)
            return false;
        SetFont(window, state->font);
        NoteDefaultButton(dialog, window);
    }
    return true;
}

// The top-level window round the owner stays disabled while the object lives. Then whoever had the keyboard
// has it back.
class DisabledOwner {
public:
    explicit DisabledOwner(Window window)
        : owner(window)
        , focus(GetFocus())
    {
        while (StyleOf(owner) & WS_CHILD)
            owner = GetParent(owner);
        if (auto const* const open = CurrentModalWait();
            open && open->kind != ModalWait::Kind::menu && owner && !IsWindowEnabled(owner))
            owner = open->window; // what it is at asks something
        // EnableWindow tells whether the window was disabled before. If so, it is for somebody
        // else to enable it, and the destructor leaves it and the focus alone.
        wasDisabled = owner && EnableWindow(owner, false);
    }
    ~DisabledOwner()
    {
        if (!IsWindow(owner) || wasDisabled)
            return;
        EnableWindow(owner, true);
        SetActiveWindow(owner);
        if (IsWindow(focus))
            SetFocus(focus);
        FollowFocus(owner);
    }
    DisabledOwner(DisabledOwner const&) = delete;
    DisabledOwner& operator=(DisabledOwner const&) = delete;

    Window Get() const { return owner; }

private:
    Window owner, focus;
    bool wasDisabled = false;
};

}

void CancelDialog(Window dialog)
{
    Window const button = GetDlgItem(dialog, IDCANCEL);
    // A disabled Cancel button means that the dialog cannot be cancelled now; a missing one does
    // not, and the command is sent all the same.
    if (!button || IsWindowEnabled(button))
        SendMessage(dialog, WM_COMMAND, IDCANCEL, button);
}

void NoteDefaultButton(Window dialog, Window control)
{
    DialogState* const state = FindDialogState(dialog);
    if (state && SendMessage(control, WM_GETDLGCODE) & DLGC_DEFPUSHBUTTON)
        state->defaultButton = state->shownDefault = control;
}

DialogState* FindDialogState(Window dialog)
{
    auto const found = Dialogs().find(dialog);
    return found == Dialogs().end() ? nullptr : &found->second;
}

bool IsLeftForNext(Window field, Window next)
{
    Window const around = GetActiveWindow();
    auto const* const dialog = FindDialogState(around);
    return next && IsChild(around, field) && !(dialog && dialog->waysOut.contains(next));
}

// The dialog itself has chosen what is typed over, or where.
static bool HasSelection(Window control)
{
    unsigned end = 0;
    if (SendMessage(control, WM_GETDLGCODE) & DLGC_HASSETSEL)
        SendMessage(control, EM_GETSEL, {}, &end);
    // EM_GETSEL gives the end of the selection or the caret: a caret behind the third character
    // gives 3 and counts, one at the very start does not. Controls without a selection leave the
    // 0.
    return end > 0;
}

Window OpenDialog(
    DialogLayout const& layout, Window owner, DLGPROC procedure, Parameter parameter, ModalEnd* end)
{
    if (!GetClassInfo(dialogClass))
        RegisterClass({ .name = std::string(dialogClass),
            .procedure = DialogProcedure,
            .style = CS_DBLCLKS | CS_SAVEBITS,
            .cursor = LoadCursor(IDC_ARROW),
            .background = GetSysColorBrush(COLOR_BTNFACE) });
    Rect const place = PlaceOf(layout, owner);
    Window const dialog = CreateWindowEx(layout.exStyle | WS_EX_DLGMODALFRAME, dialogClass, layout.caption,
        layout.style & ~WS_VISIBLE, place.left, place.top, place.Width(), place.Height(), owner);
    if (!dialog)
        return {};
    // Must come before the font and the controls: WM_SETFONT keeps the font in the state, and
    // CreateControls gives up without one.
    Dialogs()[dialog] = { .end = end };
    // Set only now, so the messages of the creation itself go to the default handling.
    SetWindowLong(dialog, DWL_DLGPROC, procedure);
    SetFont(dialog, GetStockFont(DEFAULT_GUI_FONT));
    if (!CreateControls(dialog, layout.controls)) {
        DestroyWindow(dialog);
        return {};
    }
    SendMessage(dialog, WM_INITDIALOG, GetNextDlgTabItem(dialog, {}, false), parameter);
    if (Window const chosen = GetFocus();
        IsChild(dialog, chosen) && !HasSelection(chosen)) // else the first one gets it
        FocusControl(chosen); // its text may have come later
    FollowFocus(dialog);
    if (IsWindow(dialog) && layout.style & WS_VISIBLE)
        ShowWindow(dialog, SW_SHOW);
    return IsWindow(dialog) ? dialog : Window {};
}

std::intptr_t RunDialog(
    DialogLayout const& layout, Window owner, DLGPROC procedure, Parameter parameter, ModalWait wait)
{
    // The state of the dialog points to this until WM_NCDESTROY, so the window has to be destroyed
    // before the function returns.
    ModalEnd end;
    {
        DisabledOwner const disabled(owner);
        wait.window = OpenDialog(layout, disabled.Get(), procedure, parameter, &end);
        // WM_INITDIALOG may have ended the dialog already; then there is no loop to run.
        if (wait.window && !end.isOver) {
            ShowWindow(wait.window, SW_SHOW);
            if (!RunModalLoop(wait, end.isOver))
                LogLine("Nobody answered the dialog \"" + ToUtf8(layout.caption) + "\".");
        }
    }
    DestroyWindow(wait.window); // after its owner has the focus again, so that no other window gets it
    return end.result;
}
