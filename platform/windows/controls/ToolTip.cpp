#include "platform/windows/controls/ToolTip.h"

#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

constexpr unsigned restingTime = 500, readingTime = 8000;
constexpr std::uintptr_t appear = 1, disappear = 2; // timers
constexpr Size margin { 4, 2 };
constexpr int belowPointer = 21;
constexpr unsigned format = DT_WORDBREAK | DT_NOPREFIX;

}

// Disabled: the mouse goes through it.
ToolTip::ToolTip(Window owner)
    : HeldWindow({ .className = "KorvaneToolTip",
        .style = WS_POPUP | WS_DISABLED,
        .exStyle = WS_EX_TOPMOST,
        .rect = Rect {},
        .parent = owner })
{
}

void ToolTip::Name(std::string_view pointed)
{
    if (text == pointed)
        return;
    bool const isShown = IsWindowVisible(window);
    Hide();
    text = pointed;
    if (text.empty())
        return;
    if (isShown)
        Appear();
    else
        SetTimer(window, appear, restingTime);
}

void ToolTip::Hide()
{
    KillTimer(window, appear);
    KillTimer(window, disappear);
    ShowWindow(window, SW_HIDE);
}

LRESULT ToolTip::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_TIMER:
        KillTimer(window, wParam);
        if (wParam == appear)
            Appear();
        else
            Hide();
        return 0;
    case WM_PAINT:
        Paint();
        return 0;
    default:
        return HeldWindow::OnMessage(message, wParam, lParam);
    }
}

void ToolTip::Appear()
{
    WindowContext context(window);
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    Rect const screen = GetWindowRect(GetDesktopWindow());
    Rect place { 0, 0, screen.Width() / 2, 0 };
    DrawText(context, text, place, format | DT_CALCRECT);
    place.bottom = std::min(place.bottom, screen.Height() / 2);
    place = place.Inflated(margin.width, margin.height);
    Point at = GetCursorPos() + Point { 0, belowPointer };
    if (at.y + place.Height() > screen.bottom)
        at.y = GetCursorPos().y - place.Height();
    at.x = std::clamp(at.x, 0, std::max(0, screen.right - place.Width()));
    SetWindowPos(
        window, HWND_TOP, at.x, at.y, place.Width(), place.Height(), SWP_NOACTIVATE | SWP_SHOWWINDOW);
    SetTimer(window, disappear, readingTime);
}

void ToolTip::Paint()
{
    PaintStruct paint;
    DeviceContext& context = BeginPaint(window, paint);
    Rect const place = GetClientRect(window);
    FillRect(context, place, GetSysColorBrush(COLOR_INFOTEXT));
    FillRect(context, place.Inflated(-1, -1), GetSysColorBrush(COLOR_INFOBK));
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, GetSysColor(COLOR_INFOTEXT));
    Rect inside = place.Inflated(-margin.width, -margin.height);
    DrawText(context, text, inside, format);
    EndPaint(window, paint);
}
