#include "platform/development/panes/PanePulls.h"

#include "platform/development/panes/PaneLayout.h"
#include "platform/windows/CaptionParts.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

constexpr int smallest = 40;

// Both neighbours follow the mouse at once.
class DividerPull final : public InputGrab {
public:
    DividerPull(PaneLayout& owner, Pane& pane, Pane& next)
        : layout(owner)
        , before(pane)
        , after(next)
        , start(GetCursorPos())
        , length(LengthOf(before))
        , room(length + LengthOf(after))
    {
        GrabInput(AreaOf(before).window, *this);
    }

private:
    void OnMouse(unsigned message, Point screen) override
    {
        Follow(screen - start);
        if (message == WM_LBUTTONUP)
            ReleaseGrab(*this);
    }
    bool OnKey(Message const& key) override
    {
        if (key.message == WM_KEYDOWN && key.wParam == VK_ESCAPE) {
            Follow({});
            ReleaseGrab(*this);
        }
        return true;
    }

    int LengthOf(Pane const& pane) const
    {
        return pane.parent->kind == Pane::Kind::Row ? pane.place.Width() : pane.place.Height();
    }

    void Follow(Point by)
    {
        int const least = std::min(smallest, room / 2);
        if (least == 0)
            return;
        int const wanted = length + (before.parent->kind == Pane::Kind::Row ? by.x : by.y);
        double const share = before.share + after.share;
        before.share = share * std::clamp(wanted, least, room - least) / room;
        after.share = share - before.share;
        layout.Refresh(AreaOf(before));
    }

    PaneLayout& layout;
    Pane &before, &after;
    Point const start;
    int const length, room;
};

// Closes the view when it is released where it was pressed.
class CloseButtonPress final : public InputGrab {
public:
    explicit CloseButtonPress(PanePart const& pressed)
        : pane(*pressed.pane)
        , window(AreaOf(pane).window)
        , button(pressed.place)
    {
        GrabInput(window, *this);
        Draw(true);
    }

private:
    void OnMouse(unsigned message, Point screen) override
    {
        bool const over = button.Contains(ScreenToClient(window, screen));
        Draw(over && message != WM_LBUTTONUP);
        if (message != WM_LBUTTONUP)
            return;
        ReleaseGrab(*this);
        if (over)
            pane.frame->CloseView();
    }
    void OnLost() override { Draw(false); }

    void Draw(bool down)
    {
        WindowContext context(window);
        DrawCaptionButton(context, button, SC_CLOSE, down);
    }

    Pane& pane;
    Window const window;
    Rect const button;
};

}

std::unique_ptr<InputGrab> PullDivider(PaneLayout& layout, Pane& before)
{
    auto const shown = ShownChildren(*before.parent);
    auto const next = std::ranges::find(shown, &before) + 1;
    return std::make_unique<DividerPull>(layout, before, **next);
}

std::unique_ptr<InputGrab> PressCloseButton(PanePart const& part)
{
    return std::make_unique<CloseButtonPress>(part);
}
