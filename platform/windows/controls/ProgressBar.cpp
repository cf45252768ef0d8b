#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"

#include <algorithm>

namespace {

// A range of which a part is filled.
class ProgressBar final : public Control {
public:
    using Control::Control;

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;

private:
    int MoveTo(std::int64_t wanted);
    int Filled(int length) const;

    int min = 0, max = 100, position = 0, step = 10;
};

LRESULT ProgressBar::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
    case WM_STYLECHANGED:
        Redraw();
        return 0;
    case PBM_SETRANGE:
        min = static_cast<int>(wParam);
        max = std::max(static_cast<int>(lParam), min);
        MoveTo(position);
        Redraw();
        return 0;
    case PBM_SETPOS:
        return MoveTo(static_cast<int>(wParam));
    case PBM_SETSTEP:
        return std::exchange(step, static_cast<int>(wParam));
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

int ProgressBar::MoveTo(std::int64_t wanted)
{
    int const before = std::exchange(position, static_cast<int>(std::clamp<std::int64_t>(wanted, min, max)));
    if (position != before)
        Redraw();
    return before;
}

int ProgressBar::Filled(int length) const
{
    std::int64_t const range = std::int64_t { max } - min;
    return range > 0 ? static_cast<int>((std::int64_t { position } - min) * length / range) : 0;
}

void ProgressBar::Paint(DeviceContext& context)
{
    auto const client = GetClientRect(window);
    FillRect(context, client, AskForColours(context, WM_CTLCOLORSTATIC));
    auto const inside = DrawEdge(context, client, BDR_SUNKENOUTER, BF_RECT).Inflated(-1, -1);
    if (inside.IsEmpty())
        return;
    bool const upright = HasStyle(PBS_VERTICAL);
    int const length = upright ? inside.Height() : inside.Width(), filled = Filled(length);
    int const thickness = upright ? inside.Width() : inside.Height();
    int const block
        = HasStyle(PBS_SMOOTH) ? length : std::clamp(thickness * 2 / 3, 1, std::max(length / 8, 1)),
        gap = 2;
    Brush const colour = GetSysColorBrush(IsWindowEnabled(window) ? COLOR_HIGHLIGHT : COLOR_BTNSHADOW);
    for (int from = 0; from < filled; from += block + gap) {
        int const to = std::min(from + block, HasStyle(PBS_SMOOTH) ? filled : length);
        FillRect(context,
            upright ? Rect { inside.left, inside.bottom - to, inside.right, inside.bottom - from }
                    : Rect { inside.left + from, inside.top, inside.left + to, inside.bottom },
            colour);
    }
}

ControlClass const progressBarClass { "ProgressBar", Control::Procedure<ProgressBar>, CS_DBLCLKS, IDC_ARROW };

}
