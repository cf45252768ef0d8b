/*
 * Turns focus, mouse and keys into a choice in the list and tells the parent of it. The selection
 * lives in the list window; toldItem remembers what the parent has heard, selectedBefore and
 * textBefore what a cancel brings back. Open saves these and grabs the input, and the list stays
 * up until Close. Leave and GiveWay first settle which entry counts, then call Close, which sends
 * the closing notifications.
 */
#include "platform/CodePage.h"
#include "platform/windows/controls/ComboBoxControl.h"
#include "platform/windows/controls/ScrollBars.h"

#include <algorithm>

static constexpr int usualRows = 8; // of a list that was given no height

void ComboBoxControl::OnFocusChanged(bool gained, Window)
{
    if (edit && gained) {
        SetFocus(edit);
        SendMessage(edit, EM_SETSEL, 0, -1);
    }
    if (edit)
        return;
    // Closes first, so that the parent hears of the cancelled list before CBN_KILLFOCUS.
    if (!gained)
        Close(Outcome::cancel);
    Redraw();
    NotifyParent(gained ? CBN_SETFOCUS : CBN_KILLFOCUS);
}

void ComboBoxControl::OnMouseDown(Point, unsigned)
{
    if (!HasFocus())
        SetFocus(window);
    if (!IsSimple())
        Open();
}

bool ComboBoxControl::OnMouseWheel(int lines)
{
    bool const isMeant = HasFocus();
    if (isMeant)
        OnKey(lines > 0 ? VK_UP : VK_DOWN, false);
    return isMeant;
}

void ComboBoxControl::OnCharacter(std::string_view character)
{
    SendMessage(list, WM_CHAR, CharacterCode(character));
}

// --- Choice

void ComboBoxControl::Select(int item)
{
    SendMessage(list, LB_SETCURSEL, item);
    // Read back from the list and noted as told, so that a later TellSelection does not report the
    // program's own choice.
    toldItem = Selected();
    ShowSelectedText(By::program);
}

void ComboBoxControl::ShowSelectedText(By by) { ShowText(ListBox(list).TextOf(Selected()), by); }

void ComboBoxControl::ShowText(std::string const& text, By by)
{
    if (!edit)
        return Redraw();
    if (text == GetWindowText(edit))
        return;
    isFilling = true;
    SendMessage(edit, by == By::user ? unsigned { EM_CHOOSETEXT } : unsigned { WM_SETTEXT }, 0, text.c_str());
    SendMessage(edit, EM_SETSEL, 0, -1);
    isFilling = false;
    Redraw();
}

// The user went to another entry of the list by key, or in the list that stands open always.
void ComboBoxControl::Chosen()
{
    if (isOpen) {
        TellSelection();
    } else {
        NotifyParent(CBN_SELENDOK); // the field still shows the former text
        NotifyParent(CBN_SELCHANGE);
    }
    ShowSelectedText(By::user);
}

void ComboBoxControl::TellSelection()
{
    int const selected = Selected();
    // Stored before the parent is told, so that a handler that leads back here finds no
    // difference. With toldItem 2 and entry 4 selected, one CBN_SELCHANGE goes out and toldItem is
    // 4.
    if (std::exchange(toldItem, selected) != selected)
        NotifyParent(CBN_SELCHANGE);
}

bool ComboBoxControl::OnKey(int key, bool alt)
{
    bool const opens = alt ? key == VK_DOWN || key == VK_UP : key == VK_F4;
    if (opens && !IsSimple()) {
        if (isOpen)
            Leave();
        else
            Open();
        return true;
    }
    if (isOpen && (key == VK_RETURN || key == VK_ESCAPE)) {
        Close(key == VK_ESCAPE ? Outcome::cancel : Outcome::accept);
        return true;
    }
    // Tab is not used up: it falls through to false and can still move the focus.
    if (isOpen && key == VK_TAB)
        Leave();
    bool const moves = key == VK_UP || key == VK_DOWN || key == VK_PRIOR || key == VK_NEXT
        || (!edit && (key == VK_HOME || key == VK_END || key == VK_LEFT || key == VK_RIGHT));
    if (!moves || alt)
        return false;
    bool const isMarked = Selected() != LB_ERR;
    bool const isFound = !edit || isOpen || SelectTypedText();
    // With berry as entry 1, nothing selected and "be" typed, SelectTypedText marks 1; stepping
    // back to 0 lets the Down key land on 1 instead of 2.
    if (!isFound && !isMarked && key == VK_DOWN) // the entry that begins with the text comes next
        SendMessage(list, LB_SETCURSEL, Selected() - 1);
    SendMessage(list, WM_KEYDOWN, key);
    return true;
}

// --- The open list

void ComboBoxControl::Open()
{
    if (isOpen || IsSimple())
        return;
    NotifyParent(CBN_DROPDOWN); // may fill the list
    if (edit)
        SelectTypedText();
    selectedBefore = toldItem = Selected();
    textBefore = GetWindowText(window);
    if (edit && textBefore == ListBox(list).TextOf(selectedBefore)) // the next letters choose another one
        SendMessage(edit, EM_SETSEL, 0, -1);
    isOpen = true;
    auto const place = DroppedRect();
    SetWindowPos(list, HWND_TOPMOST, place.left, place.top, place.Width(), place.Height(),
        SWP_NOACTIVATE | SWP_SHOWWINDOW);
    SendMessage(list, LB_SETCARETINDEX, selectedBefore); // now that its height is known
    GrabInput(window, *this);
    Redraw();
}

// An exact match comes first, then an entry that begins with the text; LB_ERR clears the
// selection. For "Redd" among Red and Reddish it selects entry 1 and returns false.
bool ComboBoxControl::SelectTypedText() const
{
    auto const text = GetWindowText(edit);
    // Keeps the selected one of several equal entries, where a search from the top would give the
    // first.
    if (text == ListBox(list).TextOf(Selected()))
        return true;
    auto const whole = SendMessage(list, LB_FINDSTRINGEXACT, -1, text.c_str());
    SendMessage(list, LB_SETCURSEL,
        whole == LB_ERR && !text.empty() ? SendMessage(list, LB_FINDSTRING, -1, text.c_str()) : whole);
    return whole != LB_ERR;
}

void ComboBoxControl::Close(Outcome outcome)
{
    // Cleared first, so that a notification that leads back here ends at once.
    if (!std::exchange(isOpen, false))
        return;
    ReleaseGrab(*this);
    isScrolling = false;
    if (outcome == Outcome::cancel)
        SendMessage(list, LB_SETCURSEL, selectedBefore);
    NotifyParent(outcome == Outcome::accept ? CBN_SELENDOK : CBN_SELENDCANCEL);
    ShowWindow(list, SW_HIDE);
    Redraw();
    NotifyParent(CBN_CLOSEUP);
    // After a cancel this can tell of a second change: opened at 1 and moved by key to 3, which
    // was told, the list is back at 1 and the parent must learn it.
    TellSelection();
    if (outcome == Outcome::accept && Selected() != LB_ERR)
        ShowSelectedText(By::user);
    else
        ShowText(textBefore, By::user);
}

// By another key than Return: keys have chosen what they marked, the mouse has not.
void ComboBoxControl::Leave()
{
    // The mouse may have marked 5 after keys chose 2; the text of the edit, or else toldItem,
    // brings the selection back to 2.
    if (edit)
        SelectTypedText();
    else
        SendMessage(list, LB_SETCURSEL, toldItem);
    Close(Outcome::accept);
}

// To the mouse or another window. What keys have chosen stands in the field, and stays there.
void ComboBoxControl::GiveWay()
{
    // toldItem follows keys but not the mouse: opened at 1 and moved by key to 3, the list closes
    // with 3; after the mouse alone it goes back to 1.
    if (toldItem != selectedBefore)
        Leave();
    else
        Close(Outcome::cancel);
}

Rect ComboBoxControl::DroppedRect() const
{
    auto const field = Field().Offset(ClientToScreen(window, {}));
    // At least 1, because the row divides below; the count must be 1 too, as the upper bound of a
    // clamp that starts there.
    int const row = std::max(static_cast<int>(SendMessage(list, LB_GETITEMHEIGHT)), 1);
    int const count = std::max(static_cast<int>(SendMessage(list, LB_GETCOUNT)), 1);
    int height = droppedHeight > ClosedHeight() ? droppedHeight - ClosedHeight() : usualRows * row + 2;
    // Whole rows plus 2 for the edges: 100 high with rows of 16 gives 6 rows and 98, or 50 when
    // there are only 3 entries.
    if (!HasStyle(CBS_NOINTEGRALHEIGHT))
        height = std::clamp((height - 2) / row, 1, count) * row + 2;
    bool const fitsBelow = field.bottom + height <= GetClientRect(GetDesktopWindow()).bottom;
    int const top = fitsBelow || field.top < height ? field.bottom : field.top - height;
    // As wide as the widest entry, if the screen is.
    int widest = 0;
    for (int item = 0; item < count; ++item)
        widest = std::max(widest, WidthOf(item));
    constexpr int edges = 8;
    int const bar = count * row + 2 > height ? GetSystemMetrics(SM_CXVSCROLL) : 0;
    int const screen = GetClientRect(GetDesktopWindow()).right;
    int const width = std::min(std::max(field.Width(), widest + ImageWidth() + bar + edges), screen);
    int const left = std::max(std::min(field.left, screen - width), 0);
    return { left, top, left + width, top + height };
}

void ComboBoxControl::OnMouse(unsigned message, Point screen)
{
    auto const at = ScreenToClient(list, screen);
    bool const inside = GetClientRect(list).Contains(at);
    // LB_SETCURSEL sends no notification, so marking leaves toldItem alone.
    if (inside && message == WM_MOUSEMOVE)
        SendMessage(list, LB_SETCURSEL, LOWORD(SendMessage(list, LB_ITEMFROMPOINT, 0, MAKELPARAM(at))));
    else if (inside && message == WM_LBUTTONUP)
        Close(Outcome::accept);
    if (inside || message != WM_LBUTTONDOWN)
        return;
    if (ScrollBarRect(list, SB_VERT).Contains(screen) && (StyleOf(list) & WS_VSCROLL)) {
        // Set before the press, because the list may take the mouse during it, and OnLost must not
        // close the list then.
        isScrolling = true;
        PressScrollBar(list, SB_VERT, screen);
        isScrolling = GetCapture() == list; // not when there is nothing to scroll
    } else {
        GiveWay();
    }
}

void ComboBoxControl::OnWheel(int notches)
{
    SendMessage(list, WM_MOUSEWHEEL, MAKELONG(0, notches * WHEEL_DELTA));
    // The entries may have moved under a pointer that stands still, so the one below it is marked
    // anew.
    OnMouse(WM_MOUSEMOVE, GetCursorPos());
}

bool ComboBoxControl::OnKey(Message const& message)
{
    int const key = static_cast<int>(message.wParam);
    bool const alt = message.message == WM_SYSKEYDOWN;
    if (!alt && message.message != WM_KEYDOWN)
        return false;
    if (OnKey(key, alt))
        return true;
    if (alt && key != VK_MENU && isOpen) // the key presses a button, which wants to know what is marked
        Leave();
    return false;
}

void ComboBoxControl::OnLost()
{
    if (!isScrolling)
        GiveWay();
}
