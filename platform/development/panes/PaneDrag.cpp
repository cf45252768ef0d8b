/*
 * Lets a pane follow the mouse from the press to the release. Each mouse message finds the target
 * anew and shows its outline; the tree changes when the button goes up, through Dock or Float of
 * the layout. A pane that is alone in a floating area takes that area along while it moves, and
 * any other one stays in place and shows just the outline.
 */
#include "platform/development/panes/PaneDrag.h"

#include "platform/development/panes/DockTarget.h"
#include "platform/development/panes/PaneLayout.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/TrackingFrames.h"

#include <algorithm>

namespace {

constexpr int grip = 12; // the mouse holds a floating pane that far below its upper edge
constexpr int slip = 24; // a docked one stays when the hand slips that far on its title or tab

void ShowOutline(Window painter, Rect place) // empty: hides it
{
    constexpr int width = 3;
    Rect const onScreen = MapWindowPoints(painter, {}, place);
    std::vector<TrackingFrame> frames;
    // Three frames, each one pixel further in, make one thick line. For an empty place the list
    // stays empty.
    for (int inset = 0; inset < width && !place.IsEmpty(); ++inset)
        frames.push_back({ onScreen.Inflated(-inset, -inset) });
    ShowTrackingFrames(std::move(frames), MapWindowPoints(painter, {}, GetClientRect(painter)));
}

class PaneDrag final : public InputGrab {
public:
    // A pane that shares its floating area with others counts as docked here: it leaves them
    // behind. The place before the drag is read through the member floating, so that must be
    // declared first.
    PaneDrag(PaneLayout& owner, Pane& dragged)
        : layout(owner)
        , pane(dragged)
        , floating(owner.IsFloating(dragged) && dragged.parent->kind == Pane::Kind::Area ? dragged.parent
                                                                                         : nullptr)
        , before(floating ? floating->place : Rect {})
        , start(GetCursorPos())
    {
        GrabInput(AreaOf(pane).window, *this);
    }

private:
    void OnMouse(unsigned message, Point screen) override
    {
        Point const by = screen - start;
        // Once moving, it goes on even if the mouse comes back near the start. For a docked pane
        // 24 pixels along one axis are still a slip, 25 are a drag.
        isMoving = isMoving || (floating ? IsDrag(by) : std::max(std::abs(by.x), std::abs(by.y)) > slip);
        if (isMoving)
            Follow(screen);
        if (message != WM_LBUTTONUP)
            return;
        ReleaseGrab(*this);
        ShowTrackingFrames({});
        // Without a neighbour, an outline tells that a docked pane is to float. After a mere click
        // there is neither, and nothing changes. A floating pane without a target stays where
        // Follow has put it.
        if (target.beside)
            layout.Dock(pane, *target.beside, target.side, target.part);
        else if (!floating && !target.outline.IsEmpty())
            layout.Float(pane, target.outline);
    }

    bool OnKey(Message const& key) override
    {
        if (key.message == WM_KEYDOWN && key.wParam == VK_ESCAPE) {
            // No distance from the start means the place before the drag, so this brings a
            // floating pane back.
            Follow(start);
            ReleaseGrab(*this);
            ShowTrackingFrames({});
        } else if (isMoving) { // Control may have changed
            Follow(GetCursorPos());
        }
        return true;
    }

    void OnLost() override { ShowTrackingFrames({}); }

    void Follow(Point screen)
    {
        if (floating) {
            // Counted from the start and not from the last message, so that a limit applied in Fit
            // does not make the pane drift away from the mouse.
            floating->place = before.Offset(screen - start);
            layout.Fit();
        }
        Point const at = ScreenToClient(layout.painter, screen);
        bool const leaves = IsDown(VK_CONTROL) || !GetClientRect(layout.painter).Contains(at);
        target = leaves ? DockTarget {} : FindDockTarget(layout, pane, at);
        // A floating pane needs no outline, as it is under the mouse itself.
        if (leaves && !floating)
            target.outline = FloatingPlace(layout, pane, at - Point { 0, grip });
        ShowOutline(layout.painter, target.outline);
    }

    PaneLayout& layout;
    Pane& pane;
    Pane* const floating; // its area, when that moves with it
    Rect const before;
    Point const start;
    bool isMoving = false;
    DockTarget target;
};

}

std::unique_ptr<InputGrab> DragPane(PaneLayout& layout, Pane& pane)
{
    return std::make_unique<PaneDrag>(layout, pane);
}

Rect FloatingPlace(PaneLayout const& layout, Pane const& pane, Point top)
{
    Rect const room = GetClientRect(layout.painter);
    // At most two thirds of the painter each way: in a room of 900 by 600 a pane of 700 by 300
    // becomes 600 by 300. The point is the middle of the upper edge, so half of the width goes to
    // its left.
    Size const size { std::min(pane.place.Width(), room.right * 2 / 3),
        std::min(pane.place.Height(), room.bottom * 2 / 3) };
    return RectAt(top - Point { size.width / 2, 0 }, size);
}
