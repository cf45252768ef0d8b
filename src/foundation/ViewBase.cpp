#include "foundation/ViewBase.h"

#include "platform/development/Environment.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Resources.h"

#include <map>

namespace {

// A window class lasts as long as its views: its procedure goes with this library.
std::map<std::string, int, std::less<>> viewsOfClass;

void UseWindowClass(ViewKind const& kind)
{
    if (viewsOfClass[kind.windowClass]++ == 0)
        RegisterWindowObjectClass({ .name = kind.windowClass,
            .style = CS_VREDRAW | CS_HREDRAW | CS_DBLCLKS,
            .cursor = LoadCursor(IDC_ARROW),
            .background = kind.background });
}

void ReleaseWindowClass(ViewKind const& kind)
{
    auto const views = viewsOfClass.find(kind.windowClass);
    if (--views->second > 0)
        return;
    viewsOfClass.erase(views);
    UnregisterClass(kind.windowClass);
}

}

ViewBase::ViewBase(ServiceRegistry& services, ViewFrame& pane, ViewKind const& kind)
    : CommandView(services, pane, kind.code)
    , viewKind(kind)
{
    UseWindowClass(kind);
    if (kind.title)
        frame.SetTitle(LoadString(*kind.title));
}

ViewBase::~ViewBase() { ReleaseWindowClass(viewKind); }

bool ViewBase::Create(Window parent)
{
    if (!CreateWindowObject({ .className = viewKind.windowClass,
            .style = WS_CHILD | WS_VISIBLE | viewKind.style,
            .parent = parent })) {
        LeaveTurns();
        return false;
    }
    KeepWithWindow(std::static_pointer_cast<ViewBase>(shared_from_this()));
    return true;
}

LRESULT ViewBase::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        JoinTurns();
        OnCreate();
        return 0;
    case WM_DESTROY:
        OnDestroy();
        LeaveTurns();
        break;
    case WM_SETFOCUS:
    case WM_MOUSEACTIVATE:
        Activate();
        break;
    case WM_COMMAND:
        if (!lParam) // else a control reports an event
            OnCommand(LOWORD(wParam));
        return 0;
    case WM_MOUSEWHEEL:
        OnMouseWheel(LOWORD(wParam), static_cast<std::int16_t>(HIWORD(wParam)));
        return 1;
    }
    return WindowObjectBase::WindowProc(message, wParam, lParam);
}

void ViewBase::OnCommand(int command)
{
    // The shell's window hands it to the active painter.
    if (auto const* const environment = site.GetService<Environment>())
        PostMessage(environment->mainWindow, WM_COMMAND, command);
}

void ViewBase::OnMouseWheel(int keys, int delta)
{
    if (keys != 0 && keys != MK_MBUTTON)
        return;
    int& turned = keys ? wheelAcross : wheelDown;
    turned += delta;
    int const lines = turned / WHEEL_DELTA * wheelScrollLines;
    turned %= WHEEL_DELTA;
    for (int i = 0; i < std::abs(lines); ++i)
        SendMessage(window, keys ? WM_HSCROLL : WM_VSCROLL, lines > 0 ? SB_LINEUP : SB_LINEDOWN);
}
