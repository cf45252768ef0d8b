#include "platform/windows/HeldWindow.h"

#include "platform/drawing/Drawing.h"
#include "platform/windows/Input.h"

HeldWindow::~HeldWindow()
{
    if (!window)
        return;
    SetWindowLong(window, GWL_CONTROL, nullptr);
    DestroyWindow(window);
}

bool HeldWindow::CreateHeld(Ref<void> const& owner, char const* className, Style style, Window parent)
{
    if (!GetClassInfo(className))
        RegisterClass({ .name = className,
            .procedure = Procedure,
            .style = CS_DBLCLKS,
            .cursor = LoadCursor(IDC_ARROW),
            .background = GetSysColorBrush(COLOR_WINDOW) });
    holder = owner;
    window = CreateWindowEx(0, className, {}, style | WS_CHILD | WS_CLIPCHILDREN, 0, 0, 0, 0, parent);
    SetWindowLong(window, GWL_CONTROL, this);
    return static_cast<bool>(window);
}

LRESULT HeldWindow::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    return DefWindowProc(window, message, wParam, lParam);
}

LRESULT HeldWindow::Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto* const object = RecordAt<HeldWindow>(GetWindowLong(window, GWL_CONTROL));
    if (!object)
        return DefWindowProc(window, message, wParam, lParam);
    auto const hold = object->Hold();
    LRESULT const result = object->OnMessage(message, wParam, lParam);
    if (message == WM_NCDESTROY)
        object->window = {};
    return result;
}
