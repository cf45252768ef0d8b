/*
 * Ties a window to a C++ object: the constructor makes the window and stores the object's address
 * in it, and Procedure sends each message to that object's OnMessage.
 */
#include "platform/system/ShellWindow.h"

#include "platform/drawing/Drawing.h"
#include "platform/windows/Input.h"

ShellWindow::ShellWindow(Place const& place)
    : window(Create(place))
{
    // Until here messages get the default handling, since the derived object isn't built yet.
    SetWindowLong(window, GWL_USERDATA, this);
}

ShellWindow::~ShellWindow()
{
    // The window may be gone already, for example with its parent.
    if (!IsWindow(window))
        return;
    // Cleared first: destroying sends messages, and the derived part of the object no longer
    // exists.
    SetWindowLong(window, GWL_USERDATA, nullptr);
    DestroyWindow(window);
}

Window ShellWindow::Create(Place const& place)
{
    // A class is registered with the first window that uses it.
    if (!GetClassInfo(place.className)) {
        RegisterClass({ .name = place.className,
            .procedure = Procedure,
            .cursor = LoadCursor(IDC_ARROW),
            .background = GetSysColorBrush(COLOR_BTNFACE) });
    }
    if (!place.rect)
        return CreateWindowEx(place.exStyle, place.className, place.name, place.style, CW_USEDEFAULT,
            CW_USEDEFAULT, CW_USEDEFAULT, CW_USEDEFAULT, place.parent, place.menuOrId);
    return CreateWindowEx(place.exStyle, place.className, place.name, place.style, place.rect->left,
        place.rect->top, place.rect->Width(), place.rect->Height(), place.parent, place.menuOrId);
}

LRESULT ShellWindow::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    return DefWindowProc(window, message, wParam, lParam);
}

LRESULT ShellWindow::Procedure(Window receiver, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto* const object = RecordAt<ShellWindow>(GetWindowLong(receiver, GWL_USERDATA));
    return object ? object->OnMessage(message, wParam, lParam)
                  : DefWindowProc(receiver, message, wParam, lParam);
}
