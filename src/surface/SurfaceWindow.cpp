/*
 * Runs the window on which the painted object is laid out. Creation makes the window in the
 * container, records it in the painter, makes the windows of the controls and fits the scroll
 * bars. After that messages drive it: painting, size, focus, keys and the surface's own messages
 * are answered here, the rest is offered to the mouse routing and then to the base class. What it
 * draws and changes belongs to the painter, which it holds by reference, so the record must
 * outlive the window.
 */
#include "surface/SurfaceWindow.h"

#include "KVUDO90.h"
#include "controls/KeepSelected.h"
#include "foundation/StartAndStop.h"
#include "foundation/WindowObjectBase.h"
#include "painted/BandPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "painted/SurfaceMessages.h"
#include "painted/SurfaceScrolling.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/gridsheet/Grid.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "surface/SurfaceKeys.h"
#include "surface/SurfacePicture.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/gridsheets/FormGridsheets.h"
#include "surface/gridsheets/PaintedAccess.h"

namespace {

class SurfaceWindow final : public WindowObjectBase {
public:
    explicit SurfaceWindow(PainterRecord& record)
        : painter(record)
    {
    }

private:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void Paint();
    void Leave();
    void SelectAgain(ClassRef);

    PainterRecord& painter;
};

LRESULT SurfaceWindow::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_ERASEBKGND:
        DrawGround(painter, *RecordAt<DeviceContext>(wParam));
        // Tells Windows that the ground is done, so that it does not count as still to be erased.
        return true;
    case WM_PAINT:
        Paint();
        return 0;
    case WM_SIZE:
        // A WM_SIZE that comes before CreateSurfaceWindow has recorded this window is passed over;
        // that function fits the bars itself at its end.
        if (painter.surfaceWindow == window)
            FitScrollBars(painter);
        return 0;
    case WM_CAPTURECHANGED:
        // When another window takes the capture in mid-drag, the release of the button need not
        // arrive here, so the drag has to end now.
        painter.tracking.Cancel();
        painter.ResetStatusLine();
        return 0;
    case WM_SETFOCUS:
        SendMessage(GetParent(window), surfaceFocused);
        return 0;
    case selectAgain:
        // The reference comes in two halves, each cut to 16 bits.
        SelectAgain({ { static_cast<std::uint16_t>(wParam) }, static_cast<std::uint16_t>(lParam) });
        return 0;
    case orderWindows:
        OrderWindows(painter);
        return 0;
    case fitSurface:
        // Cleared first, so that a mark set during the fitting is not lost.
        painter.stale.size = false;
        FitGridsheet(painter);
        FitFreeForms(painter);
        return 0;
    case GridMessage::AskPainted:
        // A wParam of 0 asks for the gridsheet that is meant, another value is the address of a
        // control. If there is no gridsheet, the reference at lParam stays as the sender set it.
        if (auto* const gridsheet
            = wParam ? GridsheetIn(*RecordAt<ControlObject>(wParam)) : GridsheetMeant(painter))
            *RecordAt<Ref<GridsheetAccess>>(lParam) = std::make_shared<PaintedAccess>(painter, *gridsheet);
        return 0;
    case WM_KEYDOWN:
        PressSurfaceKey(painter, static_cast<int>(wParam));
        return 0;
    case WM_CHAR:
        TypeOnSurface(painter, static_cast<int>(wParam));
        return 0;
    case WM_DESTROY:
        Leave();
        // No return: the base class has to see the end of the window too.
        break;
    default:
        if (painter.RouteMouse(window, message, lParam))
            return 0;
    }
    return WindowObjectBase::WindowProc(message, wParam, lParam);
}

void SurfaceWindow::Paint()
{
    // BeginPaint and EndPaint are needed even with nothing to draw, or Windows would send WM_PAINT
    // again and again.
    PaintStruct paint;
    auto& context = BeginPaint(window, paint);
    if (painter.mainObject)
        DrawShapes(painter, *painter.mainObject, context);
    EndPaint(window, paint);
}

// Objects that are never seen get that of a new window.
Size SizeOf(PainterRecord const& painter)
{
    auto const& object = *painter.mainObject;
    if (IsPaintedGridsheet(&object))
        return SizeOfGridsheet(painter);
    auto const& block = object.GetAttributes();
    if (DescendsFrom(block.typeCode, SystemType::VisualObject))
        return { block.width, block.height };
    // Multiplied before dividing, as 13 / 24 alone would be 0 in integers. A screen of 1920 by
    // 1080 gives 1040 by 495.
    return { GetSystemMetrics(SM_CXSCREEN) * 13 / 24, GetSystemMetrics(SM_CYSCREEN) * 11 / 24 };
}

// A drag that has begun meanwhile moves nothing.
void SurfaceWindow::SelectAgain(ClassRef refused)
{
    // An object that has gone by the time the message is handled is not found, and the selection
    // stays as it is.
    auto* const object = painter.Find(refused);
    if (!object || painter.selectionList.Contains(*object))
        return;
    painter.tracking.Cancel();
    SelectOnly(painter, *object);
}

void SurfaceWindow::Leave()
{
    painter.tabOrderMode.reset();
    // Emptied before the controls lose their windows, so that whatever runs meanwhile finds no
    // surface. Windows sends WM_DESTROY to a parent before its children, so those windows still
    // exist here.
    painter.surfaceWindow = {};
    painter.stale.containers.clear();
    if (painter.mainObject)
        painter.mainObject->DestroyControlWindow();
}

}

LRESULT KVWS_SurfaceProc(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return KV_WndProc(window, message, wParam, lParam);
}

bool CreateSurfaceWindow(PainterRecord& painter)
{
    constexpr int childId = 7281;
    auto const surface = std::make_shared<SurfaceWindow>(painter);
    if (!surface->CreateWindowObject({ .className = surfaceClass,
            .style = WS_CHILD,
            .rect = RectAt(SurfaceOrigin(), SizeOf(painter)),
            .parent = painter.surfaceContainer,
            .menuOrId = childId }))
        return false;
    // The local reference ends with this function; from here on the window has to keep its object
    // alive.
    surface->KeepWithWindow(surface);
    EnableScrollBar(painter.surfaceContainer, SB_BOTH, true);
    // Has to be set before the controls get their windows, which take it as their parent.
    painter.surfaceWindow = surface->BoundWindow();
    {
        // Tab pages take the size that their tab has for them, and nobody has changed anything.
        UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
        CreateControlWindows(*painter.mainObject, painter.surfaceWindow);
        FitFreeForms(painter);
    }
    FitScrollBars(painter);
    // Shown last, when the controls are in place, and without being activated.
    ShowWindow(painter.surfaceWindow, SW_SHOWNA);
    return true;
}
