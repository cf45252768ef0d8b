#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/ScrollBars.h"

#include <algorithm>
#include <optional>

namespace {

constexpr int sliderWidth = 11, usualLength = 19;
constexpr int endMargin = 9; // from the first and the last place to the ends of the window
constexpr int edgeMargin = 2, tickLength = 4, tickGap = 2;
constexpr unsigned firstRepeat = 300, nextRepeat = 50;
constexpr std::uintptr_t repeatTimer = 1;

// A slider on a track. Its parent hears of it as of a scroll bar.
class TrackBar final : public Control {
public:
    using Control::Control;

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void OnResized() override { Redraw(); }
    void OnFocusChanged(bool gained, Window other) override;
    void OnKeyDown(int key) override;
    bool OnMouseWheel(int lines) override;
    void OnMouseDown(Point at, unsigned /*keys*/) override { Press(at); }
    void OnMouseMove(Point at) override { Pull(at); }
    void OnMouseUp(Point) override;
    void OnMouseLost() override { Release(); }
    void OnTimer(std::uintptr_t id) override;

private:
    void MoveTo(std::int64_t wanted);
    int PageSize() const;
    void Work(int code); // SB_…, as a person does it
    void Tell(int code) const;

    void Press(Point);
    void PageToMouse();
    void Pull(Point);
    void Release();

    // Places count along the track, and from one edge to the other beside it.
    bool IsUpright() const { return HasStyle(TBS_VERT); }
    int Along(Point at) const { return IsUpright() ? at.y : at.x; }
    Rect Placed(int from, int to, int top, int bottom) const;
    int Room() const;
    int PlaceOf(std::int64_t value) const;
    int ValueAt(int along) const;
    int SliderLength() const { return thumbLength > 0 ? thumbLength : usualLength; }
    int SliderTop() const;
    Rect Slider() const;
    void PaintTicks(DeviceContext&) const;
    void PaintSlider(DeviceContext&) const;

    int min = 0, max = 100, position = 0;
    int page = 0; // 0: a fifth of the range
    int line = 1;
    int frequency = 1; // of the ticks; 0: only at the ends
    int thumbLength = 0;
    std::optional<int> grip; // while the slider is pulled
    Point mouse;
};

void TrackBar::OnFocusChanged(bool, Window) { Redraw(); }

void TrackBar::OnKeyDown(int key)
{
    if (auto const code = ScrollCodeOf(key)) {
        Work(*code);
        Tell(SB_ENDSCROLL);
    }
}

bool TrackBar::OnMouseWheel(int lines)
{
    Work(lines > 0 ? SB_LINEUP : SB_LINEDOWN);
    Tell(SB_ENDSCROLL);
    return true;
}

void TrackBar::OnMouseUp(Point)
{
    if (GetCapture() == window)
        ReleaseCapture();
}

void TrackBar::OnTimer(std::uintptr_t)
{
    SetTimer(window, repeatTimer, nextRepeat);
    PageToMouse();
}

LRESULT TrackBar::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    int const number = static_cast<int>(lParam);
    switch (message) {
    case WM_STYLECHANGED:
        Redraw();
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS;
    case TBM_SETPOS:
        MoveTo(number);
        return 0;
    case TBM_SETRANGE:
        min = static_cast<int>(wParam);
        max = std::max(min, number);
        MoveTo(position);
        Redraw();
        return 0;
    case TBM_SETTICFREQ:
        frequency = std::max(static_cast<int>(wParam), 0);
        Redraw();
        return 0;
    case TBM_SETPAGESIZE:
        return std::exchange(page, std::max(number, 0));
    case TBM_SETLINESIZE:
        return std::exchange(line, std::max(number, 1));
    case TBM_SETTHUMBLENGTH:
        thumbLength = std::max(static_cast<int>(wParam), 0);
        Redraw();
        return 0;
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

void TrackBar::MoveTo(std::int64_t wanted)
{
    int const now = static_cast<int>(std::clamp<std::int64_t>(wanted, min, max));
    if (std::exchange(position, now) != now)
        Redraw();
}

int TrackBar::PageSize() const
{
    std::int64_t const range = std::int64_t { max } - min;
    return page > 0 ? page : static_cast<int>(std::max<std::int64_t>(range / 5, 1));
}

void TrackBar::Work(int code)
{
    std::int64_t const from = position;
    switch (code) {
    case SB_LINEUP:
    case SB_LINEDOWN:
        MoveTo(code == SB_LINEUP ? from - line : from + line);
        break;
    case SB_PAGEUP:
    case SB_PAGEDOWN:
        MoveTo(code == SB_PAGEUP ? from - PageSize() : from + PageSize());
        break;
    case SB_TOP:
    case SB_BOTTOM:
        MoveTo(code == SB_TOP ? min : max);
    }
    Tell(code);
}

void TrackBar::Tell(int code) const
{
    bool const isPulled = code == SB_THUMBTRACK || code == SB_THUMBPOSITION;
    SendMessage(
        Listener(), IsUpright() ? WM_VSCROLL : WM_HSCROLL, MAKELONG(code, isPulled ? position : 0), window);
}

// --- Mouse

void TrackBar::Press(Point at)
{
    SetFocus(window);
    SetCapture(window);
    mouse = at;
    if (Slider().Contains(at)) {
        grip = Along(at) - PlaceOf(position);
        return Redraw();
    }
    PageToMouse();
    SetTimer(window, repeatTimer, firstRepeat);
}

// A page stops when the slider has come to the mouse.
void TrackBar::PageToMouse()
{
    auto const slider = Slider();
    int const begin = Along(slider.TopLeft()), end = Along({ slider.right, slider.bottom });
    if (Along(mouse) < begin)
        Work(SB_PAGEUP);
    else if (Along(mouse) >= end)
        Work(SB_PAGEDOWN);
}

void TrackBar::Pull(Point at)
{
    mouse = at;
    if (!grip)
        return;
    int const before = position;
    MoveTo(ValueAt(Along(at) - *grip));
    if (position != before)
        Tell(SB_THUMBTRACK);
}

void TrackBar::Release()
{
    KillTimer(window, repeatTimer);
    if (std::exchange(grip, std::nullopt))
        Tell(SB_THUMBPOSITION);
    Tell(SB_ENDSCROLL);
    Redraw();
}

// --- Place on the screen

Rect TrackBar::Placed(int from, int to, int top, int bottom) const
{
    return IsUpright() ? Rect { top, from, bottom, to } : Rect { from, top, to, bottom };
}

int TrackBar::Room() const
{
    auto const client = GetClientRect(window);
    return std::max((IsUpright() ? client.Height() : client.Width()) - 2 * endMargin, 1);
}

int TrackBar::PlaceOf(std::int64_t value) const
{
    std::int64_t const range = std::int64_t { max } - min;
    return endMargin + (range > 0 ? static_cast<int>((value - min) * (Room() - 1) / range) : 0);
}

int TrackBar::ValueAt(int along) const
{
    std::int64_t const range = std::int64_t { max } - min, room = std::max(Room() - 1, 1);
    std::int64_t const at = std::clamp<std::int64_t>(along - endMargin, 0, room);
    return static_cast<int>(min + (at * range + room / 2) / room);
}

int TrackBar::SliderTop() const
{
    return edgeMargin + (HasStyle(TBS_TOP | TBS_BOTH) ? tickLength + tickGap : 0);
}

Rect TrackBar::Slider() const
{
    if (HasStyle(TBS_NOTHUMB))
        return {};
    int const at = PlaceOf(position), top = SliderTop();
    return Placed(at - sliderWidth / 2, at + sliderWidth / 2 + 1, top, top + SliderLength());
}

// --- Painting

void TrackBar::Paint(DeviceContext& context)
{
    auto const client = GetClientRect(window);
    FillRect(context, client, AskForColours(context, WM_CTLCOLORSTATIC));
    int const middle = SliderTop() + SliderLength() / 2;
    auto const track
        = Placed(endMargin - sliderWidth / 2, endMargin + Room() + sliderWidth / 2, middle - 2, middle + 2);
    FillRect(context, DrawEdge(context, track, EDGE_SUNKEN, BF_RECT), GetSysColorBrush(COLOR_BTNHIGHLIGHT));
    if (!HasStyle(TBS_NOTICKS))
        PaintTicks(context);
    PaintSlider(context);
    if (GetFocus() == window)
        DrawFocusRect(context, client);
}

void TrackBar::PaintTicks(DeviceContext& context) const
{
    std::int64_t const range = std::int64_t { max } - min;
    int const below = SliderTop() + SliderLength() + tickGap, above = SliderTop() - tickGap - tickLength;
    Brush const ink = GetSysColorBrush(IsWindowEnabled(window) ? COLOR_BTNTEXT : COLOR_BTNSHADOW);
    auto const paint = [&](std::int64_t value, int length) {
        int const at = PlaceOf(value);
        if (!HasStyle(TBS_TOP) || HasStyle(TBS_BOTH))
            FillRect(context, Placed(at, at + 1, below, below + length), ink);
        if (HasStyle(TBS_TOP | TBS_BOTH))
            FillRect(context, Placed(at, at + 1, above + tickLength - length, above + tickLength), ink);
    };
    paint(min, tickLength);
    paint(max, tickLength);
    // Closer than every third pixel they would be a grey bar.
    std::int64_t const step = std::max<std::int64_t>(frequency, 3 * range / Room());
    for (std::int64_t value = min + step; frequency > 0 && value < max; value += step)
        paint(value, tickLength - 1);
}

// A box, which may end in a point towards the ticks.
void TrackBar::PaintSlider(DeviceContext& context) const
{
    if (HasStyle(TBS_NOTHUMB))
        return;
    constexpr int half = sliderWidth / 2;
    bool const isPointed = !HasStyle(TBS_BOTH | TBS_NOTICKS), pointsUp = isPointed && HasStyle(TBS_TOP);
    int const left = PlaceOf(position) - half, top = SliderTop(), bottom = top + SliderLength();
    int const boxTop = pointsUp ? top + half : top,
              boxBottom = isPointed && !pointsUp ? bottom - half : bottom;
    Brush const face = GetSysColorBrush(COLOR_BTNFACE), light = GetSysColorBrush(COLOR_BTNHIGHLIGHT),
                dark = GetSysColorBrush(COLOR_3DDKSHADOW);
    auto const paint = [&](int inset, int from, int to) {
        int const right = left + sliderWidth - inset;
        FillRect(context, Placed(left + inset, right, from, to), face);
        FillRect(context, Placed(left + inset, left + inset + 1, from, to), light);
        FillRect(context, Placed(right - 1, right, from, to), dark);
    };
    paint(0, boxTop, boxBottom);
    if (!pointsUp)
        FillRect(context, Placed(left, left + sliderWidth - 1, boxTop, boxTop + 1), light);
    if (pointsUp || !isPointed)
        FillRect(context, Placed(left, left + sliderWidth, boxBottom - 1, boxBottom), dark);
    for (int inset = 1; isPointed && inset <= half; ++inset)
        if (int const row = pointsUp ? boxTop - inset : boxBottom + inset - 1; true)
            paint(inset, row, row + 1);
}

ControlClass const trackBarClass { "TrackBar", Control::Procedure<TrackBar>, CS_DBLCLKS, IDC_ARROW };

}
