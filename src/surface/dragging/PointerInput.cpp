#include "KVUDO90.h"
#include "painted/BandPlaces.h"
#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/DragService.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Windows.h"
#include "surface/PaintedSurface.h"
#include "surface/dragging/CreateToolPress.h"
#include "surface/dragging/Drags.h"

namespace {

bool IsNonClient(unsigned message) { return message >= WM_NCMOUSEMOVE && message <= WM_NCRBUTTONDBLCLK; }

bool IsRightPress(unsigned message) { return message == WM_RBUTTONDOWN || message == WM_NCRBUTTONDOWN; }

Point OnSurface(PainterRecord const& painter, Window window, unsigned message, LPARAM place)
{
    return MapWindowPoints(IsNonClient(message) ? Window {} : window, painter.surfaceWindow, PointOf(place));
}

void Begin(PainterRecord& painter, std::unique_ptr<SurfaceDrag> drag)
{
    if (drag)
        painter.tracking.Begin(std::move(drag), painter.surfaceWindow);
}

// With Ctrl a press takes an object into the selection or out of it; without, the object is the selection,
// unless it belongs to it already. True: the selection can be dragged now.
bool SelectOnClick(PainterRecord& painter, ControlObject& hit, bool isRight)
{
    SelectionChange change(painter);
    bool const wasSelected = painter.selectionList.Contains(hit);
    if (!IsDown(VK_CONTROL)) {
        if (!wasSelected)
            SelectOnly(painter, hit);
        return true;
    }
    if (!wasSelected)
        change.Add(hit);
    else if (!isRight)
        change.Remove(hit);
    return false;
}

// An object dragged out of the layout can be dropped on a script.
void DragToOtherViews(PainterRecord& painter)
{
    auto* const service = painter.services.GetService<DragService>();
    auto const* const object = painter.selectionList.First();
    if (service && object)
        service->StartDrag(
            ScriptLocation { .object = object->GetClassRef(), .viewCode = ViewCode::script }, DropLink);
}

}

ControlObject* PaintedSurface::PaintMouseDown(Window window, unsigned message, LPARAM place)
{
    if (!mainObject)
        return nullptr;
    Point const at = OnSurface(*this, window, message, place);
    bool const isRight = IsRightPress(message);
    if (GetFocus() != surfaceWindow)
        SetFocus(surfaceWindow);
    if (tool.IsArmed()) {
        if (!isRight) {
            CreateToolPress(*this, at);
            return nullptr;
        }
        SetTool(CreateTool::none);
    }
    if (auto const edge = isRight ? SurfaceEdge::none : SurfaceEdgeAt(*this, at); edge != SurfaceEdge::none) {
        Begin(*this, DragSurfaceEdge(*this, edge));
        return nullptr;
    }
    if (auto* const band = isRight ? nullptr : BandOfBarAt(*this, at)) {
        Begin(*this, DragBandHeight(*this, *band, at));
        return nullptr;
    }
    if (mainObject->HasLockedLayout()) {
        SelectionChange(*this).Clear();
        return nullptr;
    }
    if (auto const handle = isRight ? std::nullopt : HitHandle(*this, at)) {
        Begin(*this, DragHandle(*this, *handle, at));
        return nullptr;
    }
    if (auto* const hit = HitTest(*this, at)) {
        if (SelectOnClick(*this, *hit, isRight) && !isRight)
            Begin(*this, DragSelection(*this, at));
        return hit;
    }
    if (!IsDown(VK_CONTROL))
        SelectionChange(*this).Clear();
    if (!isRight)
        Begin(*this, DragBand(*this, at));
    return nullptr;
}

void PaintedSurface::PaintMouseMove(Window window, unsigned message, LPARAM place)
{
    Point const at = OnSurface(*this, window, message, place);
    if (tracking.IsDragging()) {
        if (!tracking.MoveTo(at))
            DragToOtherViews(*this);
        return ResetStatusLine();
    }
    if (!mainObject || tool.IsArmed())
        return;
    auto const edge = SurfaceEdgeAt(*this, at);
    auto const handle = edge == SurfaceEdge::none ? HitHandle(*this, at) : std::nullopt;
    toolCursor = edge != SurfaceEdge::none ? CursorOf(edge)
                                           : LoadCursor(BandOfBarAt(*this, at) ? int { IDC_SIZENS }
                                                   : handle                    ? handle->handle.cursor
                                                                               : int { IDC_CROSS });
    SetCursor(toolCursor);
}

void PaintedSurface::PaintMouseUp() { tracking.Finish(); }

void PaintedSurface::PaintMouseDoubleClick()
{
    if (!mainObject)
        return;
    if (kind.isForm) { // its buttons have actions in place of scripts
        PostMessage(painterWindow, WM_COMMAND, CommandId::ScriptEdit);
        return;
    }
    auto* const hit = HitTest(*this, MapWindowPoints({}, surfaceWindow, GetCursorPos()));
    KVWS_ScriptInvoke(*this, hit ? *hit : *mainObject);
}

void PaintedSurface::ShowContextMenu(ControlObject* pressed, Point screen)
{
    KVWS_RightMouse(*this, pressed, screen);
}

PaintedSurface::~PaintedSurface() = default;
