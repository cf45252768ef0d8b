/*
 * Opens device contexts on the screen and keeps them in a list until they are closed, when the
 * area they could reach is reported as drawn. BeginPaint, GetDC and GetWindowDC work out a corner
 * and a clip, and leave the rest to Open. Each needs its EndPaint or ReleaseDC, or the entry
 * stays.
 */
#include "platform/windows/core/Contexts.h"

#include "platform/windows/Caret.h"
#include "platform/windows/Painting.h"
#include "platform/windows/core/Repainting.h"
#include "platform/windows/core/Screen.h"
#include "platform/windows/core/Visibility.h"

#include <algorithm>
#include <list>

namespace {

struct OpenContext {
    Window window;
    Rect reach;
    DeviceContext context;
};
// A list, because callers hold references into it, which must survive when other contexts open and
// close.
std::list<OpenContext> contexts;

DeviceContext& Open(Window window, Point corner, Region clip)
{
    LiftTrackingFrames();
    Rect const reach = clip.Bounds();
    return contexts.emplace_back(window, reach, DeviceContext(ScreenPixels(), corner, std::move(clip)))
        .context;
}

void Close(DeviceContext const& context)
{
    // Sought by address, since one window may have several contexts open.
    auto const found
        = std::ranges::find_if(contexts, [&](OpenContext const& open) { return &open.context == &context; });
    if (found == contexts.end())
        return;
    ReportDrawing(found->reach);
    contexts.erase(found);
}

Rect OnScreen(WindowRecord const& window) { return RectAt(window.Corner(), window.place.GetSize()); }
Rect ClientOnScreen(WindowRecord const& window) { return RectAt(window.ClientCorner(), window.ClientSize()); }

}

void ForgetContexts(Window window)
{
    for (OpenContext& open : contexts) {
        // The entry itself stays, for its holder still has the reference and will close it.
        if (open.window == window)
            open.context.clip = {};
    }
}

DeviceContext& BeginPaint(Window window, PaintStruct& paint)
{
    WindowRecord* const record = RecordOf(window, "BeginPaint");
    if (!record)
        return *(paint.context = &Open(window, {}, {}));
    Region area = TakeStale(*record);
    paint.paint = area.Bounds();
    HideCaret(window);
    Point const corner = record->ClientCorner();
    Region clip = VisiblePart(*record, paint.paint.Offset(corner), Over::nothing);
    // The stale area counts from the client corner, the clip from that of the screen. What the
    // caller gets in `paint.paint` stays in client coordinates.
    area.Offset(corner);
    clip.Intersect(area);
    paint.context = &Open(window, corner, std::move(clip));
    // Cleared before the message goes out, so that a BeginPaint within the handler does not erase
    // again. An answer of 0 leaves the erasing to the painter.
    if (std::exchange(record->erase, false))
        paint.erase = !SendMessage(window, WM_ERASEBKGND, paint.context);
    return *paint.context;
}

void EndPaint(Window window, PaintStruct const& paint)
{
    Close(*paint.context);
    ShowCaret(window);
}

DeviceContext& GetDC(Window window)
{
    WindowRecord const* const record = window ? RecordOf(window, "GetDC") : &DesktopRecord();
    if (!record)
        return Open(window, {}, {});
    Over const over = window ? Over::nothing : Over::children;
    return Open(window, record->ClientCorner(), VisiblePart(*record, ClientOnScreen(*record), over));
}

DeviceContext& GetWindowDC(Window window)
{
    WindowRecord const* const record = RecordOf(window, "GetWindowDC");
    if (!record)
        return Open(window, {}, {});
    return Open(window, record->Corner(), VisiblePart(*record, OnScreen(*record), Over::children));
}

void ReleaseDC(Window, DeviceContext& context) { Close(context); }
