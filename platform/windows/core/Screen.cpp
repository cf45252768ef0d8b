/*
 * Holds the pixels of the screen and passes them on to the front, which shows them. Drawing code
 * reports the rectangles it touched, and ShowChanges hands them over together with title, cursor
 * and caret. Without a front they go on collecting until one is set. InputScreenSize swaps the
 * pixel buffer and then has the desktop marked for drawing and its children fitted to the new
 * size.
 */
#include "platform/windows/core/Screen.h"

#include "platform/windows/Caret.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/core/Placement.h"
#include "platform/windows/core/Repainting.h"

#include <algorithm>
#include <chrono>
#include <utility>

namespace {

Front* front = nullptr;

// The parts of the screen that the front does not show yet. Only a few are told apart: what lies between two
// of them is shown again when that costs less.
class ChangedParts {
public:
    void Add(Rect added)
    {
        // Two neighbours of 10 by 10 have a common rectangle of 200 pixels, no more than their
        // sum, and are joined. With a gap of 80 between them it would be 1000 against 200, so they
        // stay apart. Once there are eight parts, the new one is joined with the first whatever it
        // costs, which keeps the list at eight or fewer.
        for (std::size_t i = 0; i < parts.size();) {
            Rect const common = parts[i].United(added);
            if (parts.size() < most && AreaOf(common) > AreaOf(parts[i]) + AreaOf(added)) {
                ++i;
                continue;
            }
            added = common;
            parts.erase(parts.begin() + static_cast<std::ptrdiff_t>(i));
            // The rectangle has grown, so parts that were passed over may now be worth joining:
            // begin again.
            i = 0;
        }
        if (!added.IsEmpty())
            parts.push_back(added);
    }
    std::vector<Rect> Take() { return std::exchange(parts, {}); }

private:
    static constexpr std::size_t most = 8;
    static std::int64_t AreaOf(Rect rect) { return std::int64_t { rect.Width() } * rect.Height(); }

    std::vector<Rect> parts;
};
ChangedParts changed;

PixelBuffer& Pixels()
{
    static PixelBuffer pixels;
    return pixels;
}

std::string remark;

void ShowTitle()
{
    static std::string shown;
    std::string title = GetWindowText(MainWindow()) + remark;
    if (title != shown)
        front->ShowTitle(shown = std::move(title));
}

}

PixelBuffer& ScreenPixels()
{
    // The first use creates the buffer. InputScreenSize therefore works with Pixels(), as this
    // function would call it again.
    if (Pixels().GetSize() == Size {})
        InputScreenSize({ GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN) });
    return Pixels();
}

void InputScreenSize(Size size)
{
    // Has to happen while the former buffer is still there: the frames are removed by drawing them
    // again over the same pixels.
    LiftTrackingFrames();
    PixelBuffer const former = std::exchange(Pixels(), PixelBuffer(size));
    Size const kept { std::min(size.width, former.GetSize().width),
        std::min(size.height, former.GetSize().height) };
    for (int y = 0; y < kept.height; ++y) // long work may keep everybody from drawing it anew
        std::copy_n(former.Row(y), kept.width, Pixels().Row(y));
    // These rectangles belong to the former buffer and may reach beyond the new one.
    changed.Take();
    WindowRecord& desktop = DesktopRecord();
    // Set before the two calls below, which work from the desktop's new client area.
    desktop.place = desktop.client = RectAt({}, size);
    RepaintArea(desktop, desktop.client);
    RefitChildren(desktop);
}

void SetFront(Front* next)
{
    front = next;
    // A new front has shown nothing yet, so the whole screen counts as changed.
    changed.Add(RectAt({}, ScreenPixels().GetSize()));
}

Front* TheFront() { return front; }

bool OpenOnDesktop(std::string const& path) { return front && front->OpenFile(path); }
bool OpenAddressOnDesktop(std::string const& url) { return front && front->OpenAddress(url); }
std::string ProgramOnDesktop(std::string const& path) { return front ? front->ProgramFor(path) : ""; }

// Returns the former remark, so that the caller can put it back later.
std::string AddToTitle(std::string_view next) { return std::exchange(remark, std::string(next)); }

// While it is hidden, the window that is shown in its place.
Window MainWindow()
{
    Window inItsPlace;
    // From back to front: the rearmost visible window without an owner wins at once. If there is
    // none, it is the rearmost visible one that has an owner.
    for (WindowRecord const* window = DesktopRecord().lastChild; window; window = window->above) {
        bool const isListOrHint = window->exStyle & WS_EX_TOOLWINDOW && !window->Has(WS_CAPTION);
        if (!window->Has(WS_VISIBLE) || isListOrHint)
            continue;
        if (!window->owner)
            return window->handle;
        inItsPlace = inItsPlace ? inItsPlace : window->handle;
    }
    return inItsPlace;
}

void ReportDrawing(Rect rect) { changed.Add(rect); }

void ShowChanges()
{
    if (!front)
        return;
    ShowTitle();
    // Before changed.Take() below, because laying the frames reports their area as changed.
    LayTrackingFrames();
    front->ShowCursor(static_cast<int>(GetCursor().value));
    if (Rect const caret = CaretPlace(); !caret.IsEmpty())
        front->ShowCaret(caret);
    if (auto const shown = changed.Take(); !shown.empty())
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
    // The cast cuts the count to the width of unsigned, so with 32 bits it starts again from 0
    // after about 49.7 days.
    return static_cast<unsigned>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}
