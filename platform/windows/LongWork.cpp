#include "platform/windows/LongWork.h"

#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/Painting.h"
#include "platform/windows/core/InputQueue.h"
#include "platform/windows/core/Screen.h"

#include <chrono>
#include <utility>

namespace {

constexpr unsigned patience = 1000;
constexpr std::string_view noticeText = "This takes long. Escape stops it.";

int atWork = 0;
bool isStopped = false;

void ListenAgain(Window, unsigned, std::uintptr_t timer, unsigned)
{
    KillTimer({}, timer);
    isStopped = false;
    RedrawWindow(GetDesktopWindow(), nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN); // values may be missing
}

}

void StopLongWork()
{
    if (atWork > 0 && !std::exchange(isStopped, true))
        SetTimer({}, 0, 0, ListenAgain);
}

bool IsWorkStopped() { return isStopped; }

LongWork::LongWork()
    : begin(GetTickCount())
{
    ++atWork;
}

LongWork::~LongWork()
{
    --atWork;
    if (notice)
        DestroyWindow(notice);
}

// Once the work takes long, Escape is for it. All other keys wait for the fields that they were meant for.
bool LongWork::IsStopped()
{
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds pause(20); // the desktop takes its time
    static Clock::time_point nextLook; // for all work: there may be one for each of a million rows
    auto const now = Clock::now();
    if (now < nextLook)
        return isStopped;
    nextLook = now + pause;
    if (TheFront())
        TheFront()->WaitForInput(0); // the session may end, too
    if (GetTickCount() - LastHandled() < patience)
        return isStopped;
    if (TakePress(VK_ESCAPE))
        StopLongWork();
    if (!notice && !isStopped && GetTickCount() - begin >= patience)
        ShowNotice();
    return isStopped;
}

// The keyboard stays where it is, or nobody would hear the key.
void LongWork::ShowNotice()
{
    constexpr int margin = 12;
    Rect text;
    {
        WindowContext screen { Window {} };
        SelectObject(screen, GetStockFont(DEFAULT_GUI_FONT));
        DrawText(screen, noticeText, text, DT_SINGLELINE | DT_CALCRECT);
    }
    Rect const place = text.Inflated(margin, margin);
    Point const corner = GetWindowRect(GetDesktopWindow()).Centre() - place.Centre();
    notice = CreateWindowEx(WS_EX_TOPMOST | WS_EX_TOOLWINDOW, "Static", noticeText,
        WS_POPUP | WS_DISABLED | WS_DLGFRAME | SS_CENTER | SS_CENTERIMAGE, corner.x, corner.y, place.Width(),
        place.Height(), {}, 0);
    SetFont(notice, GetStockFont(DEFAULT_GUI_FONT));
    SetWindowPos(notice, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    UpdateWindow(notice);
    ShowChanges();
}
