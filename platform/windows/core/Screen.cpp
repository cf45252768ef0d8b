#include "platform/windows/core/Screen.h"

#include <chrono>

#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/core/Placement.h"
#include "platform/windows/core/Repainting.h"

namespace {

Front* front = nullptr;
Rect changed;

PixelBuffer& Pixels()
{
    static PixelBuffer pixels;
    return pixels;
}

void ShowTitle()
{
    static std::string shown;
    std::string title = GetWindowText(MainWindow());
    if (title != shown)
        front->ShowTitle(shown = std::move(title));
}

}

PixelBuffer& ScreenPixels()
{
    if (Pixels().GetSize() == Size {})
        InputScreenSize({ GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN) });
    return Pixels();
}

void InputScreenSize(Size size)
{
    LiftTrackingFrames();
    Pixels() = PixelBuffer(size);
    changed = {};
    WindowRecord& desktop = DesktopRecord();
    desktop.place = desktop.client = RectAt({}, size);
    RepaintArea(desktop, desktop.client);
    RefitChildren(desktop);
}

void SetFront(Front* next)
{
    front = next;
    changed = RectAt({}, ScreenPixels().GetSize());
}

Front* TheFront() { return front; }

Window MainWindow()
{
    WindowRecord const* window = DesktopRecord().lastChild;
    while (window && (window->owner || !window->Has(WS_VISIBLE)))
        window = window->above;
    return window ? window->handle : Window {};
}

void ReportDrawing(Rect rect) { changed = changed.United(rect); }

void ShowChanges()
{
    if (!front)
        return;
    ShowTitle();
    LayTrackingFrames();
    front->ShowCursor(static_cast<int>(GetCursor().value));
    if (Rect const shown = std::exchange(changed, {}); !shown.IsEmpty())
        front->ShowScreen(ScreenPixels(), shown);
}

void MessageBeep(unsigned)
{
    if (front)
        front->Beep();
}

unsigned GetTickCount()
{
    using namespace std::chrono;
    if (front)
        return front->TickCount();
    return static_cast<unsigned>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}
