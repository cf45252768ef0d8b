#include "platform/windows/WindowEvents.h"

#include "platform/CodePage.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Metrics.h"

int WheelLines(WPARAM wParam)
{
    return static_cast<std::int16_t>(HIWORD(wParam)) * wheelScrollLines / WHEEL_DELTA;
}

std::optional<LRESULT> WindowEvents::HandOut(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const keys = static_cast<unsigned>(wParam);
    auto const key = static_cast<int>(wParam);
    switch (message) {
    case WM_SIZE:
        OnResized();
        return 0;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        OnFocusChanged(message == WM_SETFOCUS, Window(wParam));
        return 0;
    case WM_TIMER:
        OnTimer(wParam);
        return 0;
    case WM_KEYDOWN:
        OnKeyDown(key);
        return 0;
    case WM_SYSKEYDOWN:
        return OnAltKeyDown(key) ? std::optional<LRESULT>(0) : std::nullopt;
    case WM_CHAR:
        OnCharacter(CharacterOf(static_cast<int>(wParam)));
        return 0;
    case WM_LBUTTONDOWN:
        OnMouseDown(PointOf(lParam), keys);
        return 0;
    case WM_LBUTTONDBLCLK:
        OnDoubleClick(PointOf(lParam), keys);
        return 0;
    case WM_MOUSEMOVE:
        OnMouseMove(PointOf(lParam));
        return 0;
    case WM_LBUTTONUP:
        OnMouseUp(PointOf(lParam));
        return 0;
    case WM_RBUTTONDOWN:
        OnRightDown(PointOf(lParam), keys);
        return 0;
    case WM_RBUTTONUP:
        OnRightUp(PointOf(lParam));
        return 0;
    case WM_CAPTURECHANGED:
        OnMouseLost();
        return 0;
    case WM_MOUSELEAVE:
        OnMouseLeave();
        return 0;
    case WM_SETCURSOR:
        return LOWORD(lParam) == HTCLIENT && OnCursor() ? std::optional<LRESULT>(1) : std::nullopt;
    case WM_VSCROLL:
    case WM_HSCROLL:
        OnScrollBar(message == WM_VSCROLL ? SB_VERT : SB_HORZ, LOWORD(wParam));
        return 0;
    case WM_MOUSEWHEEL:
        return OnMouseWheel(WheelLines(wParam)) ? std::optional<LRESULT>(0) : std::nullopt;
    default:
        return {};
    }
}
