/*
 * Runs a drag from mouse and key events while it holds the input grab. StartDrag, OnMouse and
 * OnKey lead to Follow, which finds the target under the mouse and keeps its answer in effect; a
 * button going up then either drops there or leaves. over is the window whose target still has to
 * hear of a drop or a leave.
 */
#include "platform/development/DragService.h"

#include "platform/windows/Input.h"

#include <utility>

static int PressedKeys()
{
    int const shift = IsDown(VK_SHIFT) ? MK_SHIFT : 0;
    int const control = IsDown(VK_CONTROL) ? MK_CONTROL : 0;
    return shift | control;
}

void DragService::RevokeDropTarget(Window window)
{
    targets.erase(window);
    // Otherwise Leave would look up a window that is no longer in targets, and at would throw.
    if (over == window)
        over = {};
}

void DragService::StartDrag(DragItem dragged, unsigned effects)
{
    if (!IsDown(VK_LBUTTON) && !IsDown(VK_RBUTTON))
        return; // the button has gone up before the drag was asked for
    item = std::move(dragged);
    allowed = effects;
    GrabInput(WindowFromPoint(GetCursorPos()), *this);
    Follow(GetCursorPos());
}

void DragService::OnMouse(unsigned message, Point screen)
{
    Follow(screen);
    if (message != WM_LBUTTONUP && message != WM_RBUTTONUP)
        return;
    ReleaseGrab(*this);
    SetCursor(LoadCursor(IDC_ARROW));
    if (!over || !effect)
        return Leave();
    // over is emptied before the call, so that a drag begun by the drop does not send this target
    // a DragLeave.
    DropTarget& target = *targets.at(std::exchange(over, {}));
    DragItem const dropped = std::exchange(item, {}); // dropping it may begin another drag
    target.Drop({ dropped, allowed, screen, PressedKeys() });
}

bool DragService::OnKey(Message const& key)
{
    if (key.message == WM_KEYDOWN && key.wParam == VK_ESCAPE) {
        ReleaseGrab(*this);
        Leave();
    } else {
        Follow(GetCursorPos()); // Shift and Control matter to targets
    }
    return true;
}

void DragService::Follow(Point screen)
{
    Window window = WindowFromPoint(screen);
    // The mouse over a button in a registered window thus reaches the target of that window.
    while (window && !targets.contains(window))
        window = GetParent(window);
    bool const enters = window != over;
    if (enters) {
        // Must come before over changes, as it tells the former target.
        Leave();
        over = window;
    }
    if (window) {
        DropTarget& target = *targets.at(window);
        Drag const drag { item, allowed, screen, PressedKeys() };
        effect = enters ? target.DragEnter(drag) : target.DragOver(drag);
    }
    SetCursor(LoadCursor(effect ? IDC_HAND : IDC_NO));
}

void DragService::Leave()
{
    effect = DropNone;
    if (over)
        targets.at(std::exchange(over, {}))->DragLeave();
}
