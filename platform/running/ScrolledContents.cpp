/*
 * Scrolls the children of a window or user object by moving them. Scroll messages, places to
 * reveal and new sizes change the two Scrolling bars; Follow then compares their positions with
 * the last ones, kept in shown, and shifts the children by the difference. The children's
 * coordinates are therefore those after scrolling, and their place in the whole contents is found
 * by adding shown.
 */
#include "platform/running/ScrolledContents.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/values/Units.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <utility>

namespace {

// How far a click beside the thumb leads, in steps, and an arrow: one of them.
struct Steps {
    int length, count;
};

Steps StepsOf(AttributeBlock const& container, bool isDown)
{
    auto const read = [isDown](auto const& own) {
        return isDown
            ? Steps { vmConvertUnits(own.unitsPerLine, UnitCode::UnitsToPixelsDown), own.linesPerPage }
            : Steps { vmConvertUnits(own.unitsPerColumn, UnitCode::UnitsToPixelsAcross), own.columnsPerPage };
    };
    auto const* const window = std::get_if<WindowExtension>(&container.extension);
    Steps const given = window ? read(*window) : read(container.As<UserObjectExtension>());
    Rect const client = GetClientRect(container.window);
    // Used when the container gives no length. A client area 640 pixels wide has steps of 6 and,
    // without a count, pages of 10 steps or 60 pixels.
    int const hundredth = (isDown ? client.Height() : client.Width()) / 100;
    return { std::max(given.length > 0 ? given.length : hundredth, 1), given.count > 0 ? given.count : 10 };
}

// A container with one of the bar styles never gets the other bar; one with neither gets bars as
// they are needed.
Scrolling::Bar BarOf(AttributeBlock const& container, Style bar)
{
    return container.style & bar                      ? Scrolling::Bar::always
        : container.style & (WS_HSCROLL | WS_VSCROLL) ? Scrolling::Bar::never
                                                      : Scrolling::Bar::whenNeeded;
}

bool IsLine(AttributeBlock const& block) { return block.typeCode == SystemType::Line; }

}

bool ScrolledContents::MayScroll(AttributeBlock const& block)
{
    bool const hasBars = (block.style & (WS_HSCROLL | WS_VSCROLL)) != 0;
    bool const isFrame
        = std::ranges::count(block.children, TypeCode(SystemType::MdiClient), &AttributeBlock::typeCode) > 0;
    return (block.typeCode == SystemType::Window && (hasBars || (block.style & WS_THICKFRAME && !isFrame)))
        || (block.typeCode == SystemType::UserObject && hasBars);
}

// The members are initialised in the order of their declaration, and menu needs first: it is the
// height that RoomBesideBars gives for no contents, less that of the client area.
ScrolledContents::ScrolledContents(AttributeBlock& block)
    : container(block)
    , first(GetClientRect(block.window).GetSize())
    , menu(RoomBesideBars(block.window, [](Size) { return Size(); }).height - first.height)
    , across(block.window, SB_HORZ, BarOf(block, WS_HSCROLL))
    , down(block.window, SB_VERT, BarOf(block, WS_VSCROLL))
{
    Fit();
}

void ScrolledContents::Fit()
{
    Size all;
    for (auto const& child : container.children) {
        // A line keeps its second end in width and height, so the farther of both ends counts.
        Size const end = IsLine(child)
            ? Size { std::max(child.x, child.width), std::max(child.y, child.height) }
            : Size { child.x + child.width, child.y + child.height };
        // Adding shown undoes the scrolling: at 50 pixels across, a child that is now at 30 and
        // 100 wide ends at 180.
        all = { std::max(all.width, end.width + shown.x), std::max(all.height, end.height + shown.y) };
    }
    auto room = GetClientRect(container.window).GetSize();
    if (container.style & (WS_HSCROLL | WS_VSCROLL)) {
        all = { container.style & WS_HSCROLL ? all.width : 0, container.style & WS_VSCROLL ? all.height : 0 };
    } else {
        // Capped by the first room, so that what lay out of sight then does not ask for a bar.
        all = { std::min(all.width, first.width), std::min(all.height, first.height) };
        Size const needed { all.width, all.height + menu };
        room = RoomBesideBars(container.window, [needed](Size) { return needed; });
        room.height -= menu;
    }
    across.Fit(all.width, room.width);
    down.Fit(all.height, room.height);
    Follow();
}

void ScrolledContents::OnScroll(int bar, int code)
{
    bool const isDown = bar == SB_VERT;
    auto& scrolling = isDown ? down : across;
    auto const [length, count] = StepsOf(container, isDown);
    if (code == SB_PAGEUP || code == SB_PAGEDOWN)
        scrolling.ScrollTo(scrolling.Position() + (code == SB_PAGEUP ? -1 : 1) * length * count);
    else
        scrolling.OnScroll(code, length);
    Follow();
}

void ScrolledContents::Reveal(Rect screen)
{
    // From the screen to the whole contents: with the client area at 100, 200 and the contents
    // scrolled down by 50, the point 120, 210 becomes 20, 60.
    Rect const place = screen.Offset(shown - ClientToScreen(container.window, {}));
    across.Reveal(place.left, place.right);
    down.Reveal(place.top, place.bottom);
    Follow();
}

void ScrolledContents::Follow()
{
    Point const now { across.Position(), down.Position() };
    // The old position less the new one: scrolling down from 0 to 30 moves the children by -30.
    Point const by = std::exchange(shown, now) - now;
    if (by == Point {})
        return;
    for (auto& child : container.children) {
        child.x += by.x;
        child.y += by.y;
        if (IsLine(child)) {
            child.width += by.x;
            child.height += by.y;
        }
        if (child.window)
            SetWindowPos(
                child.window, {}, child.x, child.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    InvalidateRect(container.window);
}
