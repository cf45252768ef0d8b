/*
 * Turns mouse messages on the surface into selections, drags and new controls. PressMouse tries
 * its targets in a fixed order: armed tool, surface edge, band bar, handle, object, and last the
 * ground, where a band is drawn. What it begins is held by painter.tracking, and MoveMouse feeds
 * that drag or, when there is none, picks the cursor for what a press would do.
 */
#include "surface/dragging/PointerInput.h"

#include "KVUDO90.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/DragService.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Windows.h"
#include "surface/dragging/CreateToolPress.h"
#include "surface/dragging/Drags.h"

namespace {

bool IsNonClient(unsigned message) { return message >= WM_NCMOUSEMOVE && message <= WM_NCRBUTTONDBLCLK; }

bool IsRightPress(unsigned message) { return message == WM_RBUTTONDOWN || message == WM_NCRBUTTONDOWN; }

Point OnSurface(PainterRecord const& painter, Window window, unsigned message, LPARAM place)
{
    // Non-client messages carry screen coordinates, which the empty window stands for; the others
    // count from the window that got them.
    return MapWindowPoints(IsNonClient(message) ? Window {} : window, painter.surfaceWindow, PointOf(place));
}

// DragSelection gives null for an empty selection, and then no drag starts.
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
    // Read before anything changes. An object that is already selected keeps the whole selection,
    // so that a group can be dragged by any of its members.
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

// A right press skips edges, bars and handles and never begins a drag; it only selects and gives
// back what was hit.
ControlObject* PressMouse(PainterRecord& painter, Window window, unsigned message, LPARAM place)
{
    if (!painter.mainObject)
        return nullptr;
    Point const at = OnSurface(painter, window, message, place);
    bool const isRight = IsRightPress(message);
    if (GetFocus() != painter.surfaceWindow)
        SetFocus(painter.surfaceWindow);
    if (painter.tool.IsArmed()) {
        if (!isRight) {
            CreateToolPress(painter, at);
            return nullptr;
        }
        // A right press puts the tool down and then goes on as a normal right press.
        painter.SetTool(CreateTool::none);
    }
    if (auto const edge = isRight ? SurfaceEdge::none : SurfaceEdgeAt(painter, at);
        edge != SurfaceEdge::none) {
        Begin(painter, DragSurfaceEdge(painter, edge, at));
        return nullptr;
    }
    if (auto* const band = isRight ? nullptr : BandOfBarAt(painter, at)) {
        Begin(painter, DragBandHeight(painter, *band, at));
        return nullptr;
    }
    // Tested after edges and bars, which therefore still work in a locked layout, but before
    // handles and objects, which do not.
    if (painter.mainObject->HasLockedLayout()) {
        SelectionChange(painter).Clear();
        return nullptr;
    }
    // Comes before the hit test, so a handle wins over an object that lies under it.
    if (auto const handle = isRight ? std::nullopt : HitHandle(painter, at)) {
        Begin(painter, DragHandle(painter, *handle, at));
        return nullptr;
    }
    auto* const hit = HitTest(painter, at);
    // Fields lie on a Gridsheet that fills the window as controls do on the window itself.
    bool const isOnGround = !hit || (FillsWindow(*hit) && !isRight);
    if (!isOnGround) {
        // SelectOnClick has to run for both buttons, so it stands first in the condition.
        if (SelectOnClick(painter, *hit, isRight) && !isRight)
            Begin(painter, DragSelection(painter, at));
        return hit;
    }
    // With Ctrl the selection is left as it is. The change ends with this block, before the band
    // drag begins.
    if (!IsDown(VK_CONTROL)) {
        SelectionChange change(painter);
        change.Clear();
        if (hit)
            change.Add(*hit);
    }
    if (!isRight)
        Begin(painter, DragBand(painter, at));
    return hit;
}

void MoveMouse(PainterRecord& painter, Window window, unsigned message, LPARAM place)
{
    Point const at = OnSurface(painter, window, message, place);
    if (painter.tracking.IsDragging()) {
        // False means the pointer has left the layout with something that can be dropped
        // elsewhere.
        if (!painter.tracking.MoveTo(at))
            DragToOtherViews(painter);
        return painter.ResetStatusLine();
    }
    if (!painter.mainObject || painter.tool.IsArmed())
        return;
    // Follows the order of PressMouse, edge before bar before handle, so the cursor shows what a
    // press would begin.
    auto const edge = SurfaceEdgeAt(painter, at);
    auto const handle = edge == SurfaceEdge::none ? HitHandle(painter, at) : std::nullopt;
    painter.toolCursor = edge != SurfaceEdge::none ? CursorOf(edge)
                                                   : LoadCursor(BandOfBarAt(painter, at) ? int { IDC_SIZENS }
                                                           : handle ? handle->handle.cursor
                                                                    : int { IDC_CROSS });
    SetCursor(painter.toolCursor);
}

void DoubleClickMouse(PainterRecord& painter)
{
    if (!painter.mainObject)
        return;
    if (painter.kind.isForm) { // its buttons have actions in place of scripts
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::ScriptEdit);
        return;
    }
    // No message place is passed in, so the pointer is asked for its own, in screen coordinates.
    // Where nothing is hit, the script of the painted object opens.
    auto* const hit = HitTest(painter, MapWindowPoints({}, painter.surfaceWindow, GetCursorPos()));
    KVWS_ScriptInvoke(painter, hit ? *hit : *painter.mainObject);
}
