#pragma once

#include "platform/drawing/Drawing.h"
#include "platform/drawing/Region.h"

struct PaintStruct {
    DeviceContext* context = nullptr;
    bool erase = false; // the background still has to be drawn
    Rect paint;
};

// What has to be drawn again is gathered and drawn when the queue is empty, or by UpdateWindow.
bool InvalidateRect(Window, Rect const* client = nullptr, bool erase = true);
bool UpdateWindow(Window); // with its children
enum : unsigned {
    RDW_INVALIDATE = 0x0001,
    RDW_ERASE = 0x0004,
    RDW_NOCHILDREN = 0x0040,
    RDW_ALLCHILDREN = 0x0080,
    RDW_UPDATENOW = 0x0100,
    RDW_ERASENOW = 0x0200,
    RDW_FRAME = 0x0400,
};
bool RedrawWindow(Window, Rect const* client, unsigned flags);
std::optional<Rect> GetUpdateRect(Window); // nothing to draw: none
bool LockWindowUpdate(Window); // the null window unlocks

// True: WM_SETREDRAW is off, and the whole window will be drawn once it is on again.
bool PutOffRedraw(Window);

// While it exists, a window is not drawn; then it is, as a whole, when something in it has changed.
class DrawnTogether {
public:
    explicit DrawnTogether(Window);
    ~DrawnTogether();
    DrawnTogether(DrawnTogether const&) = delete;
    DrawnTogether& operator=(DrawnTogether const&) = delete;

private:
    Window const window;
};

// Contexts draw nothing outside the window, over windows above it, or over its children when it clips them.
// One of a window that is gone draws nothing at all.
DeviceContext& BeginPaint(Window, PaintStruct&);
void EndPaint(Window, PaintStruct const&);
DeviceContext& GetDC(Window); // the null window: the whole screen
DeviceContext& GetWindowDC(Window); // from the window's own corner, over its children
void ReleaseDC(Window, DeviceContext&);

// The context of a window for as long as the object lives.
class WindowContext {
public:
    explicit WindowContext(Window owner)
        : window(owner)
        , context(GetDC(owner))
    {
    }
    ~WindowContext() { ReleaseDC(window, context); }
    WindowContext(WindowContext const&) = delete;
    WindowContext& operator=(WindowContext const&) = delete;
    operator DeviceContext&() { return context; }

private:
    Window window;
    DeviceContext& context;
};
