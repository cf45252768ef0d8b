/*
 * Lets the developer stop a long print run. The run has to ask WasPressed again and again, because
 * only there does the window open and get its messages. A press sets a flag that the window
 * procedure shares with the object, and WasPressed reports it.
 */
#include "print/CancelWindow.h"

#include "KVUDO90.h"
#include "platform/drawing/Drawing.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/core/InputQueue.h"
#include "platform/windows/core/Screen.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"

static constexpr std::string_view className = "WPrtQuit";
static bool isCancelled = false; // there is one run at a time

LRESULT PW_PrtQuitProc(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // The whole wParam is compared, so only notification code 0 matches, which is BN_CLICKED.
    bool const isButton = message == WM_COMMAND && wParam == IDCANCEL;
    bool const isKey = message == WM_KEYDOWN && wParam == VK_ESCAPE;
    if (message == WM_CREATE)
        isCancelled = false;
    if (isButton || isKey || message == WM_CLOSE) {
        isCancelled = true;
        DestroyWindow(window);
        return 0;
    }
    return DefWindowProc(window, message, wParam, lParam);
}

CancelWindow::CancelWindow(Window runOwner)
    : owner(runOwner)
    , begin(GetTickCount())
{
    isCancelled = false;
    RegisterClass({ .name = std::string(className),
        .procedure = PW_PrtQuitProc,
        .background = GetSysColorBrush(COLOR_BTNFACE) });
}

CancelWindow::~CancelWindow()
{
    // The window procedure may have destroyed the window already, and a class can be unregistered
    // only when no window of it is left.
    if (IsWindow(window))
        DestroyWindow(window);
    UnregisterClass(className);
}

void CancelWindow::Tell(std::string_view title)
{
    // Kept as well as shown, because the title may be told before the window exists.
    caption = FormatText(LoadString(TextId::PrintingTitle), title);
    if (IsWindow(window))
        SetWindowText(window, caption);
}

// The keyboard stays where it is: what somebody types on waits there until the report is ready.
void CancelWindow::Show()
{
    window = CreateWindowEx(WS_EX_DLGMODALFRAME, className, caption, WS_POPUP | WS_CAPTION | WS_SYSMENU, 100,
        120, 400, 92, owner);
    Window const button = CreateWindowEx(
        0, "Button", "Cancel", WS_CHILD | WS_VISIBLE | BS_DEFPUSHBUTTON, 155, 18, 90, 28, window, IDCANCEL);
    SetFont(button, GetStockFont(DEFAULT_GUI_FONT));
    SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
}

bool CancelWindow::WasPressed()
{
    constexpr unsigned soon = 500; // milliseconds; most reports are ready by then
    if (isCancelled || IsWorkStopped())
        return true;
    // With begin at 1000, a call at 1400 gives up here and one at 1500 opens the window. Unsigned
    // subtraction stays right when the tick count wraps.
    if (!window && GetTickCount() - begin < soon)
        return false;
    if (!window)
        Show();
    Message message;
    // A dispatched message may destroy the window, so it is tested before each look at the queue.
    while (IsWindow(window) && PeekMessage(message, window))
        DispatchMessage(message);
    ShowChanges();
    // The window is shown without being activated, so Escape may go to another window and is asked
    // for separately.
    isCancelled = isCancelled || TakePress(VK_ESCAPE);
    return isCancelled || IsWorkStopped();
}
