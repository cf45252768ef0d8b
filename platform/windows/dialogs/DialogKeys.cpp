/*
 * Gives dialogs their keyboard: Tab, arrows, Enter, Escape and the letters marked in labels.
 * IsDialogMessage sees each message before its control does, and true means that the control is
 * not to get it. It first updates the DialogState through FollowFocus, then lets the dialog's own
 * shortcuts go before HandleKey or HandleLetter. These ask each control with WM_GETDLGCODE what it
 * is and which keys it wants for itself, and search the list that Collect makes, so controls on
 * pages take part like those directly in the dialog.
 */
#include "platform/CodePage.h"
#include "platform/drawing/Labels.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "platform/windows/menus/MenuEntries.h"

#include <algorithm>
#include <utility>

namespace {

bool HasStyle(Window window, Style style) { return StyleOf(window) & style; }

bool CanTakeKeys(Window window) { return HasStyle(window, WS_VISIBLE) && !HasStyle(window, WS_DISABLED); }

// With a key, the control can answer for just this message; without one, it tells what it is in
// general.
LRESULT DialogCode(Window control, Message const* key = nullptr)
{
    return SendMessage(control, WM_GETDLGCODE, key ? key->wParam : 0, key);
}

constexpr LRESULT pushButton = DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON;

// A container leaves them to what lies in it, unless it is a tab.
bool HasOwnKeys(Window window)
{
    return !(ExStyleOf(window) & WS_EX_CONTROLPARENT) || HasStyle(window, WS_TABSTOP);
}

// The controls in their order, those of pages included.
void Collect(Window parent, std::vector<Window>& controls)
{
    for (Window const child : InKeyboardOrder(parent)) {
        // Hidden and disabled controls are listed too, so a search can begin at them; whoever
        // searches checks CanTakeKeys. What lies in a hidden or disabled page is left out.
        if (HasOwnKeys(child))
            controls.push_back(child);
        if (ExStyleOf(child) & WS_EX_CONTROLPARENT && CanTakeKeys(child))
            Collect(child, controls);
    }
}

// The first control after `from` that fits, round the whole dialog; `from` may be part of a control.
template<class Fits>
Window FindControl(std::vector<Window> const& controls, Window from, bool previous, Fits fits)
{
    auto const count = controls.size();
    auto at = std::ranges::find(controls, from);
    // Climbs from a part, such as a field within a larger control, to the control that is in the
    // list.
    while (at == controls.end() && from) {
        from = GetParent(from);
        at = std::ranges::find(controls, from);
    }
    // When nothing is found, the start is chosen so that the first step reaches the first control,
    // or the last one when going back.
    std::size_t const start = at != controls.end() ? static_cast<std::size_t>(at - controls.begin())
        : previous                                 ? 0
                                                   : count - 1;
    for (std::size_t step = 1; step <= count; ++step) {
        // Adding count - step goes back without falling below 0: with 4 controls and start 1, step
        // 1 gives (1 + 3) % 4 = 0. The last step returns to the start, so a lone control that fits
        // is found again. With an empty list the loop does not run.
        Window const control = controls[(start + (previous ? count - step : step)) % count];
        if (fits(control))
            return control;
    }
    return {};
}

void MoveFocus(Window dialog, Window to)
{
    if (to)
        FocusControl(to);
    FollowFocus(dialog);
}

void MoveInGroup(Window dialog, Window from, bool previous)
{
    Window const next = GetNextDlgGroupItem(dialog, from, previous);
    MoveFocus(dialog, next);
    // An arrow key also chooses the radio button it reaches, but a lone one, which leads back to
    // itself, is not clicked again.
    if (next && next != from && DialogCode(next) & DLGC_RADIOBUTTON)
        SendMessage(next, BM_CLICK);
}

void PressDefaultButton(Window dialog)
{
    DialogState const* const state = FindDialogState(dialog);
    Window const button = state ? state->shownDefault : Window {};
    std::vector<Window> within; // what can be reached
    Collect(dialog, within);
    // Without a default button the dialog gets IDOK. With one that is disabled or on a hidden page
    // nothing happens, rather than pressing something that cannot be reached.
    if (!button)
        SendMessage(dialog, WM_COMMAND, IDOK);
    else if (CanTakeKeys(button) && std::ranges::find(within, button) != within.end())
        SendMessage(GetParent(button), WM_COMMAND, MAKELONG(GetDlgCtrlID(button), BN_CLICKED), button);
}

bool IsGroupBox(Window control)
{
    return GetClassName(control) == "Button" && (StyleOf(control) & BS_TYPEMASK) == BS_GROUPBOX;
}

// Where a letter leads: from a group box to the first control in it, from another label to the one behind it.
// None: that cannot be used now, or lies outside the label's page.
Window ChosenBy(std::vector<Window> const& controls, Window labelled)
{
    if (!(DialogCode(labelled) & DLGC_STATIC))
        return labelled;
    auto const isLabel = [](Window control) { return DialogCode(control) & DLGC_STATIC; };
    auto found = std::ranges::find(controls, labelled);
    if (IsGroupBox(labelled))
        found = std::ranges::find_if(controls, [&, box = GetWindowRect(labelled)](Window control) {
            // The centre decides, so a control that juts out of the box a little still belongs to
            // it.
            return CanTakeKeys(control) && HasStyle(control, WS_TABSTOP)
                && box.Contains(GetWindowRect(control).Centre());
        });
    else
        found = std::find_if_not(found, controls.end(), isLabel);
    bool const isUsable
        = found != controls.end() && CanTakeKeys(*found) && IsChild(GetParent(labelled), *found);
    return isUsable ? *found : Window {};
}

bool HandleLetter(Window dialog, Window from, int letter)
{
    std::vector<Window> controls;
    Collect(dialog, controls);
    DialogState const* const state = FindDialogState(dialog);
    auto const hasLetter = [&, key = UpperLetter(letter)](Window control) {
        auto const own = state ? state->letters.find(control) : decltype(state->letters)::const_iterator();
        // A letter given in the dialog's state counts for any kind of control, while one in the
        // text counts only for labels and buttons. The text of an edit field must not act as a
        // label.
        if (state && own != state->letters.end() && own->second == key && CanTakeKeys(control))
            return true;
        return CanTakeKeys(control) && DialogCode(control) & (DLGC_STATIC | DLGC_BUTTON | pushButton)
            && !(DialogCode(control) & DLGC_STATIC && HasStyle(control, SS_NOPREFIX))
            && Label(GetWindowText(control)).Key() == key;
    };
    // Begins behind the control with the focus, so pressing a letter again goes on to the next
    // control that shares it. A label that leads nowhere now is passed over, and does not block
    // another with the same letter.
    Window const labelled = FindControl(controls, from, false,
        [&](Window control) { return hasLetter(control) && ChosenBy(controls, control); });
    if (!labelled)
        return false;
    MoveFocus(dialog, ChosenBy(controls, labelled));
    // A button is pressed as well, while a label only leads to its control.
    if (DialogCode(labelled) & (DLGC_BUTTON | pushButton))
        SendMessage(labelled, BM_CLICK);
    return true;
}

bool HandleKey(Window dialog, Message const& message)
{
    // Asked with the message itself, so a control may claim single keys, such as Enter or Escape.
    LRESULT const code = DialogCode(message.window, &message);
    if (code & DLGC_WANTALLKEYS)
        return false;
    int const key = static_cast<int>(message.wParam);
    switch (key) {
    case VK_TAB:
        // The dialog does not get its own key a second time. Elsewhere its answer decides whether
        // the key is used up.
        if (IsDown(VK_CONTROL))
            return message.window != dialog && SendMessage(dialog, WM_KEYDOWN, VK_TAB); // it may have pages
        if (code & DLGC_WANTTAB)
            return false;
        MoveFocus(dialog, GetNextDlgTabItem(dialog, message.window, IsDown(VK_SHIFT)));
        return true;
    case VK_LEFT:
    case VK_UP:
    case VK_RIGHT:
    case VK_DOWN:
        if (code & DLGC_WANTARROWS)
            return false;
        MoveInGroup(dialog, message.window, key == VK_LEFT || key == VK_UP);
        return true;
    case VK_RETURN:
        // Only an edit field of several lines, in a dialog that shows no default button, keeps
        // Enter.
        if (DialogState const* const state = FindDialogState(dialog);
            state && !state->shownDefault && code & DLGC_HASSETSEL && HasStyle(message.window, ES_MULTILINE))
            return false; // with no button to press it begins a line
        PressDefaultButton(dialog);
        return true;
    case VK_ESCAPE:
        CancelDialog(dialog);
        return true;
    }
    return false;
}

bool IsPress(unsigned message)
{
    constexpr unsigned presses[] = { WM_KEYDOWN, WM_SYSKEYDOWN, WM_LBUTTONDOWN, WM_RBUTTONDOWN,
        WM_MBUTTONDOWN, WM_NCLBUTTONDOWN, WM_NCRBUTTONDOWN };
    return std::ranges::find(presses, message) != std::end(presses);
}

bool IsTyped(Message const& message)
{
    return message.message == WM_CHAR
        || (message.message == WM_KEYDOWN && !IsModifier(static_cast<int>(message.wParam)));
}

}

bool IsDialogMessage(Window dialog, Message const& message)
{
    if (!IsWindow(dialog) || (message.window != dialog && !IsChild(dialog, message.window)))
        return false;
    if (IsIconic(dialog)) { // nobody would see what other keys do
        bool const isEscape = message.message == WM_KEYDOWN && message.wParam == VK_ESCAPE;
        if (isEscape)
            CancelDialog(dialog);
        return isEscape;
    }
    // The focus may have moved since the last message, by a click or by code. Enter must find the
    // right default button.
    FollowFocus(dialog);
    DialogState* const state = FindDialogState(dialog);
    if (state) {
        // Each other message sets it back to 0, so IsPressedWithSpace only holds while the release
        // of the space bar is being handled.
        state->releasedKey = message.message == WM_KEYUP ? static_cast<int>(message.wParam) : 0;
        bool const isSecondClick = message.message == WM_LBUTTONDBLCLK;
        // Stays until the next press, so that the release that ends a double click, when a button
        // usually acts, still finds it true.
        if (isSecondClick || IsPress(message.message))
            state->isClickedTwice = isSecondClick;
        state->isUsed |= IsPress(message.message);
        // Typing calls onFocus again although the focus has not moved; modifier keys alone do not.
        if (state->onFocus && IsTyped(message) && IsChild(dialog, state->focus))
            state->onFocus(state->focus);
    }
    switch (message.message) {
    case WM_KEYDOWN:
        return (state && state->onShortcut && state->onShortcut(message)) || HandleKey(dialog, message);
    case WM_SYSKEYDOWN:
        return state && state->onShortcut && state->onShortcut(message);
    case WM_CHAR:
        // Letters work without Alt only where the control does not take characters itself and the
        // dialog does not insist on Alt.
        return !(state && state->lettersNeedAlt)
            && !(DialogCode(message.window, &message) & (DLGC_WANTCHARS | DLGC_WANTALLKEYS))
            && HandleLetter(dialog, message.window, static_cast<int>(message.wParam));
    case WM_SYSCHAR: {
        if (message.lParam & repeatedKey) // or "Delete" takes row after row while it is held
            return true;
        auto const isTaken = [&](int letter) {
            return HandleLetter(dialog, message.window, letter)
                || (state && state->onLetter && state->onLetter(UpperLetter(letter)));
        };
        // The typed sign goes first. If nothing takes it, the letter from LatinLetterOf gets a
        // try, unless it is 0.
        int const latin = LatinLetterOf(message.lParam);
        return isTaken(static_cast<int>(message.wParam)) || (latin && isTaken(latin));
    }
    }
    return false;
}

Window GetNextDlgTabItem(Window dialog, Window control, bool previous)
{
    std::vector<Window> controls;
    Collect(dialog, controls);
    return FindControl(controls, control, previous,
        [](Window window) { return CanTakeKeys(window) && HasStyle(window, WS_TABSTOP); });
}

Window GetNextDlgGroupItem(Window, Window control, bool previous)
{
    // From a radio button the arrows reach only other radio buttons, and from another control only
    // those that are none.
    bool const isRadio = DialogCode(control) & DLGC_RADIOBUTTON;
    auto const canFollow = [isRadio](Window window) {
        LRESULT const code = DialogCode(window);
        return CanTakeKeys(window) && HasOwnKeys(window) && !(code & DLGC_STATIC)
            && bool(code & DLGC_RADIOBUTTON) == isRadio;
    };
    return FindControl(KeyboardGroupOf(control), control, previous, canFollow);
}

void FollowFocus(Window dialog)
{
    DialogState* const state = FindDialogState(dialog);
    Window const focus = GetFocus();
    if (!state || !IsChild(dialog, focus))
        return;
    // Stores the new focus before calling onFocus, so a nested call of FollowFocus does not report
    // the same control twice.
    if (std::exchange(state->focus, focus) != focus && state->onFocus)
        state->onFocus(focus);
    // A push button is the default while it has the focus; from any other control the default goes
    // back to the dialog's own. If that is OK, moving to Cancel makes Enter press Cancel, and
    // moving on to a text field makes it press OK again.
    Window const wanted = DialogCode(focus) & pushButton ? focus : state->defaultButton;
    if (wanted == state->shownDefault)
        return;
    SendMessage(state->shownDefault, BM_SETSTYLE, BS_PUSHBUTTON, true);
    SendMessage(wanted, BM_SETSTYLE, BS_DEFPUSHBUTTON, true);
    state->shownDefault = wanted;
}

bool UsesLetter(Window dialog, int letter)
{
    auto const* const state = FindDialogState(dialog);
    if (!state)
        return false;
    int const key = UpperLetter(letter);
    auto const hasKey = [key](std::string const& text) { return Label(text).Key() == key; };
    std::vector<Window> controls;
    Collect(dialog, controls);
    // Hidden and disabled controls count here too, unlike in HandleLetter, so a letter is also
    // taken if its control cannot be used just now.
    return std::ranges::any_of(controls, hasKey, GetWindowText)
        || std::ranges::any_of(ItemsOf(GetMenu(dialog)), hasKey, &MenuEntry::text)
        || std::ranges::any_of(state->letters, [key](auto const& own) { return own.second == key; });
}

// Null when no modal wait is going on; the two questions below then answer false.
static DialogState const* CurrentDialog()
{
    auto const* const wait = CurrentModalWait();
    return wait ? FindDialogState(wait->window) : nullptr;
}

bool IsPressedWithSpace()
{
    auto const* const dialog = CurrentDialog();
    return dialog && dialog->releasedKey == VK_SPACE;
}

bool IsClickedTwice()
{
    auto const* const dialog = CurrentDialog();
    return dialog && dialog->isClickedTwice;
}

void FocusControl(Window control)
{
    SetFocus(control);
    // Selects the whole text of an edit field, so that typing replaces it.
    if (DialogCode(control) & DLGC_HASSETSEL)
        SendMessage(control, EM_SETSEL, 0, -1);
}
