#include "platform/windows/Metrics.h"
#include "platform/windows/controls/ListBoxControl.h"

#include <algorithm>

static constexpr unsigned scrollPause = 50;
static constexpr std::uintptr_t scrollTimer = 1;

void ListBoxControl::OnKeyDown(int key)
{
    if (HasStyle(LBS_WANTKEYBOARDINPUT)) {
        auto const answer = SendMessage(Listener(), WM_VKEYTOITEM, MAKELONG(key, selection.Focus()), window);
        if (IsItem(answer))
            StepTo(static_cast<int>(answer));
        if (answer != -1)
            return;
    }
    int const page = std::max(VisibleFrom(Top()) - 1, 1);
    if (auto const target = RowForKey(key, selection.Focus(), page, Count()))
        return StepTo(*target);
    switch (key) {
    case VK_LEFT:
    case VK_RIGHT: {
        int const direction = key == VK_LEFT ? -1 : 1;
        if (extent == 0)
            return StepTo(selection.Focus() + direction);
        if (horizontal.ScrollTo(horizontal.Position() + direction * ScrollStep().width))
            Redraw();
        return;
    }
    case VK_SPACE:
        if (selection.TurnFocused(IsDown(VK_CONTROL)))
            Notify(LBN_SELCHANGE);
        return;
    case 'A':
        if (IsMultiple() && IsDown(VK_CONTROL)) {
            SelectRange(0, Count() - 1, true);
            Notify(LBN_SELCHANGE);
        }
    }
}

void ListBoxControl::OnCharacter(std::string_view character)
{
    // What is typed behind a choice is another word.
    RowWindow::OnCharacter(character == " " && IsMultiple() ? "\r" : character);
}

// By a letter, which Shift makes a capital and no range.
void ListBoxControl::GoTo(int item)
{
    if (selection.Step(item, false, false))
        Notify(LBN_SELCHANGE);
}

void ListBoxControl::StepTo(int item)
{
    if (selection.Step(item, IsDown(VK_SHIFT), IsDown(VK_CONTROL)))
        Notify(LBN_SELCHANGE);
}

void ListBoxControl::OnMouseDown(Point at, unsigned keys)
{
    if (!isPart)
        SetFocus(window);
    int const item = ItemAt(at);
    if (!IsItem(item) || at.y >= RectOf(item).bottom)
        return;
    SetCapture(window);
    SetTimer(window, scrollTimer, scrollPause);
    isPressed = true;
    ChooseByMouse([&] { selection.Press(item, (keys & MK_SHIFT) != 0, (keys & MK_CONTROL) != 0); });
}

void ListBoxControl::OnDoubleClick(Point at, unsigned keys)
{
    if (!selection.IsTurned()) { // or the second click would take back what the first one has chosen
        OnMouseDown(at, keys);
        Release(Chosen::no);
    }
    Notify(LBN_DBLCLK);
}

void ListBoxControl::OnMouseMove(Point at)
{
    if (isPressed)
        Pull(at);
}

void ListBoxControl::OnTimer(std::uintptr_t) { OnMouseMove(ScreenToClient(window, GetCursorPos())); }

void ListBoxControl::Pull(Point at)
{
    selection.Pull(at.y < 0                        ? std::max(Top() - 1, 0)
            : at.y >= GetClientRect(window).bottom ? std::min(Top() + VisibleFrom(Top()), Count() - 1)
                                                   : ItemAt(at));
}

void ListBoxControl::Release(Chosen chosen)
{
    if (!std::exchange(isPressed, false))
        return;
    KillTimer(window, scrollTimer);
    if (GetCapture() == window)
        ReleaseCapture();
    if (chosen == Chosen::yes)
        Notify(LBN_SELCHANGE);
}
