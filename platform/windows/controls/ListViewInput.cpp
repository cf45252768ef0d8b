#include "platform/windows/controls/ListViewControl.h"
#include "platform/windows/controls/RowParts.h"

#include <algorithm>
#include <utility>

// Mouse

void ListViewControl::Press(Point at, unsigned keys, bool isRight)
{
    bool const hadFocus = GetFocus() == window;
    TakeKeyboard();
    choosesOnRelease = editsOnRelease = false;
    pressed = -1;
    if (at.y < Layout().HeaderHeight()) {
        if (!isRight && header.Press(at.x - Layout().Origin().x, !HasStyle(LVS_NOSORTHEADER)))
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
        ChooseByMouse([&] { GiveFocus(hit.item); });
    } else {
        ChooseByMouse(
            [&] { isRight ? selection.Choose(hit.item) : selection.Press(hit.item, shift, control); });
    }
    pressed = hit.item;
    press.Begin(window, at, isRight);
}

void ListViewControl::OnMouseMove(Point at)
{
    if (header.IsPressed()) {
        if (header.Pull(at.x - Layout().Origin().x, HasExtended(LVS_EX_HEADERDRAGDROP))) {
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
        ChooseByMouse([&] { selection.Choose(item); });
    if (editsOnRelease && HasStyle(LVS_EDITLABELS))
        secondClick.Wait(window);
    Tell(isRight ? NM_RCLICK : NM_CLICK, item, at);
    if (!isRight && HasExtended(LVS_EX_ONECLICKACTIVATE) && IsItem(item))
        Tell(LVN_ITEMACTIVATE, item, at);
}

void ListViewControl::OnDoubleClick(Point at, unsigned keys)
{
    if (at.y < Layout().HeaderHeight()) {
        if (int const divider = header.DividerAt(at.x - Layout().Origin().x); divider >= 0)
            return SetColumnWidth(divider, LVSCW_AUTOSIZE);
        return Press(at, keys, false);
    }
    Press(at, keys, false);
    press.End();
    int const item = std::exchange(pressed, -1);
    Tell(NM_DBLCLK, item, at);
    if (!HasExtended(LVS_EX_ONECLICKACTIVATE) && IsItem(item))
        Tell(LVN_ITEMACTIVATE, item, at);
}

void ListViewControl::OnMouseLost()
{
    ItemWindow::OnMouseLost();
    header.Release();
    Redraw();
}

void ListViewControl::OnTimer(std::uintptr_t id)
{
    KillTimer(window, id);
    if (IsItem(hot))
        selection.Choose(hot);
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

bool ListViewControl::OnCursor()
{
    auto const at = ScreenToClient(window, GetCursorPos());
    bool const onDivider
        = at.y < Layout().HeaderHeight() && header.DividerAt(at.x - Layout().Origin().x) >= 0;
    if (onDivider)
        SetCursor(LoadCursor(IDC_SIZEWE));
    else if (HasExtended(LVS_EX_ONECLICKACTIVATE) && Hit(at).item >= 0)
        SetCursor(LoadCursor(IDC_HAND));
    else
        return false;
    return true;
}

// Keys

void ListViewControl::OnKeyDown(int key)
{
    KeyNotify note { .key = key };
    if (Notify(LVN_KEYDOWN, note) != 0)
        return;
    bool const shift = IsDown(VK_SHIFT), control = IsDown(VK_CONTROL);
    if (auto const target = Layout().TargetOf(key, selection.Focus())) {
        selection.Step(*target, shift, control);
        return;
    }
    int const focus = selection.Focus();
    switch (key) {
    case VK_LEFT:
    case VK_RIGHT:
        OnScrollBar(SB_HORZ, key == VK_LEFT ? SB_LINELEFT : SB_LINERIGHT);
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
    case VK_APPS:
        Reveal(focus);
        Tell(NM_RCLICK, focus, IsItem(focus) ? BelowText(Layout().PartsOf(focus).label) : Point());
        return;
    case VK_RETURN:
        Tell(NM_RETURN, focus);
        if (IsItem(focus))
            Tell(LVN_ITEMACTIVATE, focus);
    }
}

int ListViewControl::FindRow(int after, std::string_view typed, Match match)
{
    return Find(after, { .text = typed, .partial = match == Match::prefix });
}

bool ListViewControl::OnMouseWheel(int lines)
{
    if (View() != LVS_LIST)
        return ItemWindow::OnMouseWheel(lines);
    editor.End(true);
    if (horizontal.ScrollTo(horizontal.Position() - lines))
        Redraw();
    return true;
}
