#include "platform/windows/controls/ListViewControl.h"

#include <algorithm>
#include <utility>

// Mouse

void ListViewControl::Press(unsigned message, Point at, unsigned keys)
{
    bool const isRight = message == WM_RBUTTONDOWN, hadFocus = GetFocus() == window;
    KillTimer(window, editTimer);
    editor.End(true);
    SetFocus(window);
    choosesOnRelease = editsOnRelease = false;
    pressed = -1;
    if (at.y < HeaderHeight()) {
        if (!isRight && header.Press(at.x - Origin().x, !HasStyle(LVS_NOSORTHEADER)))
            SetCapture(window);
        return Redraw();
    }
    auto const hit = Hit(at);
    if (hit.flags == LVHT_ONITEMSTATEICON && HasExtended(LVS_EX_CHECKBOXES) && !isRight)
        return Turn(hit.item);
    bool const shift = (keys & MK_SHIFT) != 0, control = (keys & MK_CONTROL) != 0, plain = !shift && !control;
    if (hit.item < 0) {
        if (plain)
            selection.Select(0, Count() - 1, false);
    } else if (plain && IsSelected(hit.item)) {
        choosesOnRelease = !isRight && !HasStyle(LVS_SINGLESEL);
        editsOnRelease
            = !isRight && hadFocus && hit.flags == LVHT_ONITEMLABEL && selection.Focus() == hit.item;
        selection.SetAnchor(hit.item);
        GiveFocus(hit.item);
    } else if (isRight) {
        selection.Choose(hit.item);
    } else {
        selection.Press(hit.item, shift, control);
    }
    pressed = hit.item;
    press.Begin(window, at, isRight);
}

void ListViewControl::Pull(Point at)
{
    if (header.IsPressed()) {
        if (header.Pull(at.x - Origin().x, HasExtended(LVS_EX_HEADERDRAGDROP))) {
            Arrange();
            Redraw();
        }
        return;
    }
    if (!press.IsDown())
        return Hover(at);
    bool const isRight = press.IsRight();
    if (auto const from = press.Drag(at); from && IsItem(pressed))
        Tell(isRight ? LVN_BEGINRDRAG : LVN_BEGINDRAG, pressed, *from);
}

void ListViewControl::Release(Point at)
{
    if (header.IsPressed()) {
        auto const clicked = header.Release();
        ReleaseCapture();
        Redraw();
        if (clicked) {
            ListViewNotify note { .column = *clicked, .at = at };
            Notify(LVN_COLUMNCLICK, note);
        }
        return;
    }
    bool const isRight = press.IsRight();
    if (!press.End())
        return;
    int const item = std::exchange(pressed, -1);
    if (choosesOnRelease && IsItem(item))
        selection.Choose(item);
    if (editsOnRelease && HasStyle(LVS_EDITLABELS)) // unless it becomes a double click
        SetTimer(window, editTimer, static_cast<unsigned>(GetDoubleClickTime()));
    Tell(isRight ? NM_RCLICK : NM_CLICK, item, at);
    if (!isRight && HasExtended(LVS_EX_ONECLICKACTIVATE) && IsItem(item))
        Tell(LVN_ITEMACTIVATE, item, at);
}

void ListViewControl::DoubleClick(Point at, unsigned keys)
{
    if (at.y < HeaderHeight()) {
        if (int const divider = header.DividerAt(at.x - Origin().x); divider >= 0)
            return SetColumnWidth(divider, LVSCW_AUTOSIZE);
        return Press(WM_LBUTTONDOWN, at, keys);
    }
    Press(WM_LBUTTONDOWN, at, keys);
    press.End();
    int const item = std::exchange(pressed, -1);
    Tell(NM_DBLCLK, item, at);
    if (!HasExtended(LVS_EX_ONECLICKACTIVATE) && IsItem(item))
        Tell(LVN_ITEMACTIVATE, item, at);
}

void ListViewControl::Hover(Point at)
{
    if (!HasExtended(LVS_EX_TRACKSELECT | LVS_EX_ONECLICKACTIVATE | LVS_EX_TWOCLICKACTIVATE))
        return;
    int const before = std::exchange(hot, Hit(at).item);
    if (hot == before)
        return;
    RedrawItem(before);
    RedrawItem(hot);
    if (!IsItem(hot))
        return;
    TrackMouseLeave(window);
    if (HasExtended(LVS_EX_TRACKSELECT))
        SetTimer(window, hoverTimer, hoverPause);
}

bool ListViewControl::SetCursorHere() const
{
    auto const at = ScreenToClient(window, GetCursorPos());
    bool const onDivider = at.y < HeaderHeight() && header.DividerAt(at.x - Origin().x) >= 0;
    if (onDivider)
        SetCursor(LoadCursor(IDC_SIZEWE));
    else if (HasExtended(LVS_EX_ONECLICKACTIVATE) && Hit(at).item >= 0)
        SetCursor(LoadCursor(IDC_HAND));
    else
        return false;
    return true;
}

// Keys

void ListViewControl::OnKey(int key)
{
    KeyNotify note { .key = key };
    if (Notify(LVN_KEYDOWN, note) != 0)
        return;
    bool const shift = IsDown(VK_SHIFT), control = IsDown(VK_CONTROL);
    if (auto const target = TargetOf(key)) {
        selection.Step(*target, shift, control);
        return;
    }
    int const focus = selection.Focus();
    switch (key) {
    case VK_LEFT:
    case VK_RIGHT:
        Scroll(WM_HSCROLL, key == VK_LEFT ? SB_LINELEFT : SB_LINERIGHT);
        return;
    case VK_SPACE:
        if (HasExtended(LVS_EX_CHECKBOXES) && IsItem(focus))
            Turn(focus);
        else
            selection.TurnFocused(control);
        return;
    case VK_F2:
        EditLabel(focus);
        return;
    case VK_RETURN:
        Tell(NM_RETURN, focus);
        if (IsItem(focus))
            Tell(LVN_ITEMACTIVATE, focus);
    }
}

void ListViewControl::OnChar(char character)
{
    int const found = search.Type(character, selection.Focus(), [this](int after, std::string_view typed) {
        return Find(after, { .text = typed, .partial = true });
    });
    if (found >= 0)
        selection.Step(found, false, false);
}

// Where an arrow key leads: along the lines of cells, or from one to the next.
std::optional<int> ListViewControl::TargetOf(int key) const
{
    int const focus = selection.Focus();
    auto const client = GetClientRect(window);
    int const lines = flow.runsDown ? client.Width() / flow.cell.width
                                    : (client.Height() - HeaderHeight()) / flow.cell.height;
    int const page = std::max(lines - (IsReport() ? 1 : 0), 1) * flow.perLine;
    if (!IsReport() && focus < 0 && key >= VK_LEFT && key <= VK_DOWN)
        return 0;
    if (IsReport())
        return RowForKey(key, focus, page, Count());
    int const next = flow.runsDown ? VK_DOWN : VK_RIGHT, previous = flow.runsDown ? VK_UP : VK_LEFT;
    int const nextLine = flow.runsDown ? VK_RIGHT : VK_DOWN, previousLine = flow.runsDown ? VK_LEFT : VK_UP;
    if (key == next || key == previous)
        return focus + (key == next ? 1 : -1);
    if (key == nextLine || key == previousLine) {
        int const target = focus + (key == nextLine ? flow.perLine : -flow.perLine);
        return IsItem(target) ? target : focus;
    }
    return RowForKey(key, focus, page, Count());
}
