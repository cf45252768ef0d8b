/*
 * Hosts the painter's surface window in a frame with scroll bars and a raised edge. OnCreate names
 * the frame as the container and has the surface made; after that WindowProc hands focus,
 * scrolling and presses on the surface's edge to it. Without a surface window, messages go
 * straight to the base class. RunMenuCommand and StopTyping work together through leadsHere, so
 * that typing from another view does not go on in this one.
 */
#include "views/WindowLayoutView.h"

#include "painted/BandPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "painted/SurfaceMessages.h"
#include "painted/SurfaceScrolling.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "resources/TextIds.h"
#include "surface/SurfaceWindow.h"
#include "surface/dragging/SurfaceEdge.h"
#include "views/ObjectViewBase.h"

#include <utility>

namespace {

constexpr ViewKind kindOfView { .code = ViewCode::layout,
    .title = TextId::LayoutTitle,
    .windowClass = "CKVWS_WindowLayoutView",
    .background = COLOR_BTNFACE,
    .style = WS_HSCROLL | WS_VSCROLL };

class WindowLayoutView final : public ObjectViewBase {
public:
    WindowLayoutView(ServiceRegistry& services, ViewFrame& pane)
        : ObjectViewBase(services, pane, kindOfView)
    {
    }

private:
    void OnCreate() override
    {
        ObjectViewBase::OnCreate();
        // Set before the surface is made, since CreateSurfaceWindow is given nothing but the
        // painter.
        painter.surfaceContainer = window;
        // With no object or no surface there is nothing to scroll.
        if (!painter.mainObject || !CreateSurfaceWindow(painter))
            EnableScrollBar(window, SB_BOTH, false);
    }
    void OnDestroy() override
    {
        // The painter must not keep the handle of a window that is going away.
        painter.surfaceContainer = {};
        ObjectViewBase::OnDestroy();
    }

    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    bool RunMenuCommand(int) override;
    void StopTyping();
    void PaintFrame();
    SurfaceEdge EdgeUnderPointer() const
    {
        // Asks for the pointer itself, because WM_SETCURSOR carries no position.
        return SurfaceEdgeAt(painter, ScreenToClient(painter.surfaceWindow, GetCursorPos()));
    }

    bool leadsHere = false; // a command, from another view
};

LRESULT WindowLayoutView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Covers the messages that come before OnCreate has made the surface, too.
    if (!painter.surfaceWindow)
        return ObjectViewBase::WindowProc(message, wParam, lParam);
    switch (message) {
    case surfaceFocused:
        Activate();
        StopTyping();
        return 0;
    case WM_SETFOCUS:
        SetFocus(painter.surfaceWindow);
        return 0;
    case WM_SETCURSOR:
        if (auto const edge = EdgeUnderPointer(); edge != SurfaceEdge::none) {
            SetCursor(CursorOf(edge));
            // Ends the handling here; otherwise the default cursor would replace this one.
            return true;
        }
        break;
    case WM_LBUTTONDOWN:
        SetFocus(painter.surfaceWindow);
        // An edge is pressed from outside the surface, so the press arrives here. The window goes
        // along because the position in lParam counts from it.
        if (EdgeUnderPointer() != SurfaceEdge::none)
            painter.RouteMouse(window, message, lParam);
        else
            SelectionChange(painter).Clear(); // a press beside the window is on nothing
        return 0;
    case WM_HSCROLL:
    case WM_VSCROLL:
        ScrollSurface(painter, message == WM_HSCROLL ? SB_HORZ : SB_VERT, wParam);
        return 0;
    case WM_SIZE:
        // The base class gets the new size as well.
        FitGridsheet(painter);
        break;
    case WM_PAINT:
        PaintFrame();
        return 0;
    }
    return ObjectViewBase::WindowProc(message, wParam, lParam);
}

bool WindowLayoutView::RunMenuCommand(int command)
{
    bool const isRun = ObjectViewBase::RunMenuCommand(command);
    // Looked at after the command has run: if this view is still not the active one, the next
    // surfaceFocused is taken as caused by the command.
    leadsHere = isRun && !GetViewState().active;
    return isRun;
}

// Undo, and commands such as "Bring to Front", may lead here from elsewhere. What is typed on was meant for
// that place, and does not replace the text of the selected object.
void WindowLayoutView::StopTyping()
{
    auto const* const undo = painter.services.GetService<UndoManager>();
    // The exchange stands first, so the flag is used up even while an undo is replaying.
    if (std::exchange(leadsHere, false) || (undo && undo->IsReplaying()))
        ForgetTyping();
}

void WindowLayoutView::PaintFrame()
{
    // EDGE_RAISED draws an outer and an inner line, one pixel each.
    constexpr int width = 2;
    PaintStruct paint;
    auto& context = BeginPaint(window, paint);
    // The window's rectangle is in screen coordinates and painting needs those of the frame. A
    // surface from 10 to 110 gets its edge from 8 to 112.
    Rect const surface = MapWindowPoints({}, window, GetWindowRect(painter.surfaceWindow));
    DrawEdge(context, surface.Inflated(width, width), EDGE_RAISED, BF_RECT | BF_SOFT);
    EndPaint(window, paint);
}

}

Ref<View> CreateWindowLayoutView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return services.GetService<PainterRecord>() ? MakeView<WindowLayoutView>(services, frame, parent)
                                                : nullptr;
}
