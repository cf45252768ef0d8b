#include "platform/development/panes/PaneDrag.h"

#include "platform/development/panes/DockTarget.h"
#include "platform/development/panes/PaneLayout.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace {

constexpr int grip = 12; // the mouse holds a floating pane that far below its upper edge

// Four bars over everything in the painter's window: what lies between them is painted as ever.
class Outline {
public:
    explicit Outline(Window parent)
    {
        constexpr char const* className = "KVOutline";
        if (!GetClassInfo(className))
            RegisterClass({ .name = className,
                .procedure = DefWindowProc,
                .background = GetSysColorBrush(COLOR_HIGHLIGHT) });
        for (Window& bar : bars)
            bar = CreateWindowEx(0, className, {}, WS_CHILD, 0, 0, 0, 0, parent);
    }
    ~Outline()
    {
        for (Window const bar : bars)
            if (IsWindow(bar))
                DestroyWindow(bar);
    }
    Outline(Outline const&) = delete;
    Outline& operator=(Outline const&) = delete;

    void Show(Rect place) // empty: hides it
    {
        constexpr int width = 3;
        Rect const places[] = { { place.left, place.top, place.right, place.top + width },
            { place.left, place.bottom - width, place.right, place.bottom },
            { place.left, place.top, place.left + width, place.bottom },
            { place.right - width, place.top, place.right, place.bottom } };
        for (std::size_t i = 0; i < bars.size(); ++i)
            SetWindowPos(bars[i], HWND_TOP, places[i].left, places[i].top, places[i].Width(),
                places[i].Height(), SWP_NOACTIVATE | (place.IsEmpty() ? SWP_HIDEWINDOW : SWP_SHOWWINDOW));
    }

private:
    std::array<Window, 4> bars;
};

class PaneDrag final : public InputGrab {
public:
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
        if (std::abs(by.x) >= GetSystemMetrics(SM_CXDRAG) || std::abs(by.y) >= GetSystemMetrics(SM_CYDRAG))
            isMoving = true;
        if (isMoving)
            Follow(screen);
        if (message != WM_LBUTTONUP)
            return;
        ReleaseGrab(*this);
        outline.reset();
        if (target.beside)
            layout.Dock(pane, *target.beside, target.side, target.part);
        else if (!floating && !target.outline.IsEmpty())
            layout.Float(pane, target.outline);
    }

    bool OnKey(Message const& key) override
    {
        if (key.message == WM_KEYDOWN && key.wParam == VK_ESCAPE) {
            Follow(start);
            ReleaseGrab(*this);
            outline.reset();
        } else if (isMoving) { // Control may have changed
            Follow(GetCursorPos());
        }
        return true;
    }

    void OnLost() override { outline.reset(); }

    void Follow(Point screen)
    {
        if (floating) {
            floating->place = before.Offset(screen - start);
            layout.Fit();
        }
        Point const at = ScreenToClient(layout.painter, screen);
        bool const leaves = GetKeyState(VK_CONTROL) < 0 || !GetClientRect(layout.painter).Contains(at);
        target = leaves ? DockTarget {} : FindDockTarget(layout, pane, at);
        if (leaves && !floating)
            target.outline = FloatingPlace(layout, pane, at - Point { 0, grip });
        if (!outline)
            outline.emplace(layout.painter);
        outline->Show(target.outline);
    }

    PaneLayout& layout;
    Pane& pane;
    Pane* const floating; // its area, when that moves with it
    Rect const before;
    Point const start;
    bool isMoving = false;
    DockTarget target;
    std::optional<Outline> outline;
};

}

std::unique_ptr<InputGrab> DragPane(PaneLayout& layout, Pane& pane)
{
    return std::make_unique<PaneDrag>(layout, pane);
}

Rect FloatingPlace(PaneLayout const& layout, Pane const& pane, Point top)
{
    Rect const room = GetClientRect(layout.painter);
    Size const size { std::min(pane.place.Width(), room.right * 2 / 3),
        std::min(pane.place.Height(), room.bottom * 2 / 3) };
    return RectAt(top - Point { size.width / 2, 0 }, size);
}
