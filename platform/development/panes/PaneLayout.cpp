/*
 * Keeps the panes, their windows and their views in step. The tree comes first: a method changes
 * it, then Refresh gives the window of each open view its parent, place and visibility. Areas own
 * the panes, frames tie them to views, and active names the view that has or gets the keyboard, so
 * it must be cleared before its pane is deleted. Views without a place in the tree find one by
 * comparing the default layout with what is docked.
 */
#include "platform/development/panes/PaneLayout.h"

#include "platform/development/ViewCodes.h"
#include "platform/development/panes/PaneParts.h"
#include "platform/development/panes/PaneWindow.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

std::vector<Pane*> ViewsIn(PaneAreas const& areas)
{
    // Docked views come first, then floating ones, each in the order of the tree; FocusNext steps
    // through them in this order.
    std::vector<Pane*> views;
    for (auto const& area : areas) {
        auto const inner = ViewsIn(*area);
        views.insert(views.end(), inner.begin(), inner.end());
    }
    return views;
}

Pane* FindView(std::vector<Pane*> const& views, std::string_view code)
{
    auto const found = std::ranges::find(views, code, &Pane::code);
    return found == views.end() ? nullptr : *found;
}

// The smallest pane with all of these views and their tabs.
Pane* FindAround(std::vector<Pane*> const& views)
{
    auto const hasAll = [&](Pane& pane) {
        auto const inner = ViewsIn(pane);
        return std::ranges::all_of(
            views, [&](Pane* view) { return std::ranges::find(inner, view) != inner.end(); });
    };
    Pane* around = views.empty() ? nullptr : views.front();
    // Climbs from the first view until the others are inside, and out of tabs to the whole group.
    // The views must share one area: its outermost pane then has them all, so the climb ends below
    // the area, which has no parent.
    while (around && (around->parent->kind == Pane::Kind::Tabs || !hasAll(*around)))
        around = around->parent;
    return around;
}

}

PaneLayout::PaneLayout(ServiceRegistry& registry, Window owner, ViewFactory makeView)
    : painter(owner)
    , services(registry)
    , factory(std::move(makeView))
{
    // The docked area is there from the start, even without a view.
    AddArea();
}

PaneLayout::~PaneLayout()
{
    End();
    for (auto const& area : areas) {
        // The window may be gone already, since Windows destroys child windows along with the
        // painter's.
        if (IsWindow(area->window))
            DestroyWindow(area->window);
    }
}

Pane& PaneLayout::AddArea(std::unique_ptr<Pane> added)
{
    // The reference outlasts later additions, as the vector holds pointers to the areas.
    Pane& area = *areas.emplace_back(std::move(added));
    area.kind = Pane::Kind::Area;
    PaneWindow::Create(*this, area);
    return area;
}

std::vector<Ref<View>> PaneLayout::OpenViews() const
{
    // The caller gets references of its own, so views may close while it goes through the list.
    std::vector<Ref<View>> open;
    for (Pane const* pane : ViewsIn(areas)) {
        if (pane->frame)
            open.push_back(pane->frame->GetView());
    }
    return open;
}

void PaneLayout::Replace(PaneAreas next)
{
    // The old views and windows must go before the tree does, because frames and windows still
    // refer to its panes.
    End();
    for (auto const& area : areas)
        DestroyWindow(area->window);
    // Until here Closed leaves the tree alone, so that views which go with their windows do not
    // take panes out one by one.
    ending = false;
    active = nullptr;
    areas.clear();
    for (auto& area : next)
        AddArea(std::move(area));
    if (areas.empty())
        AddArea();
    // Opens the views first and arranges them afterwards, once it is known which of them opened:
    // the others get no room.
    for (Pane* view : ViewsIn(areas))
        OpenView(*view, AreaOf(*view).window);
    for (auto const& area : areas)
        Refresh(*area);
    active = FrontView(Docked());
    FocusActive();
}

bool PaneLayout::OpenView(Pane& pane, Window parent)
{
    // Frames are cleared at the next opening and not when a view closes, since the closing view
    // may still call its frame.
    std::erase_if(frames, [](auto const& frame) { return !frame->IsNeeded(); });
    PaneFrame& frame = *frames.emplace_back(std::make_unique<PaneFrame>(*this, pane));
    Ref<View> view = factory(pane.code, services, frame, parent);
    // The frame does not hold the view yet, so what the view reports while it takes its values
    // neither activates nor redraws anything.
    if (view && !pane.values.empty())
        view->SetLayoutString(pane.values);
    frame.SetView(std::move(view));
    // Null when the view did not open, since SetView then leaves the pane without a frame.
    return pane.frame;
}

Pane* PaneLayout::OpenNewView(std::string_view code, ViewPlace place)
{
    auto pane = std::make_unique<Pane>();
    pane->code = code;
    if (Pane const* const usual = FindView(ViewsIn(defaults), code)) {
        pane->number = usual->number;
        pane->values = usual->values;
    }
    // Opened before it has a place: when that fails, the tree is as it was. Its window begins in
    // the docked area, and Refresh gives it the right parent later.
    if (!OpenView(*pane, Docked().window))
        return nullptr;
    Home const home = HomeOf(code, place);
    Pane& put = PutPane(std::move(pane), home.beside, home.side, home.part);
    SortTab(put);
    return &put;
}

View* PaneLayout::Open(std::string_view code, ViewPlace place)
{
    Pane* pane = FindView(ViewsIn(areas), code);
    if (!pane)
        pane = OpenNewView(code, place);
    else if (!pane->frame)
        OpenView(*pane, AreaOf(*pane).window);
    if (!pane || !pane->frame)
        return nullptr;
    View* const view = pane->frame->GetView().get();
    BringForward(*pane);
    return view;
}

void PaneLayout::Uncover(std::string_view code)
{
    Pane* const pane = FindView(ViewsIn(areas), code);
    if (!pane || !pane->frame)
        return void(Open(code, ViewPlace::Main));
    ShowInFront(*pane);
    // The keyboard stays put if the active view is still in sight after the tabs have changed.
    // Otherwise the uncovered view becomes the active one.
    if (active && !IsCovered(*active))
        Refresh(AreaOf(*pane));
    else
        BringForward(*pane);
}

// With the views that share its tabs in the default layout, if one of them is there. One that has no tabs
// there goes beside its neighbours.
PaneLayout::Home PaneLayout::HomeOf(std::string_view code, ViewPlace place) const
{
    // Tried in this order: the tabs it shares by default, its default neighbours, then the place
    // that the caller asked for. Floating panes are not considered, as each search looks into the
    // docked area.
    Pane const* const usual = FindView(ViewsIn(defaults), code);
    if (usual && usual->parent->kind == Pane::Kind::Tabs) {
        for (Pane const* neighbour : ViewsIn(*usual->parent)) {
            if (Pane* const there
                = FindView(ViewsIn(Docked()), neighbour->code)) // also one that did not open
                return { *there, Side::Over };
        }
    }
    if (usual && usual->parent->kind != Pane::Kind::Tabs) {
        if (auto const home = HomeBesideNeighbours(*usual))
            return *home;
    }
    if (place == ViewPlace::Side) { // over what usually stands there, such as the properties
        auto const usualViews = ViewsIn(defaults);
        // The last view of the default layout marks the side. If it is not docked, the new pane
        // gets a strip on the right: of a whole share of 1 it takes 0.3 and leaves 0.7.
        Pane* const there
            = usualViews.empty() ? nullptr : FindView(ViewsIn(Docked()), usualViews.back()->code);
        return there ? Home { *there, Side::Over } : Home { Docked(), Side::Right, borderPart };
    }
    // Scripts have room; what stands first may be narrow, like the tree of a menu.
    Pane* const script = FindView(ViewsIn(Docked()), ViewCode::script);
    Pane* const main = script && script->frame ? script : FrontView(Docked());
    // With no open view docked, the area itself is the target, and PutPane sorts out whether it
    // holds anything.
    return { main ? *main : Docked(), Side::Over };
}

// Before the first tab that comes later in the default layout.
void PaneLayout::SortTab(Pane& view)
{
    Pane const* const usual = FindView(ViewsIn(defaults), view.code);
    if (!usual || usual->parent->kind != Pane::Kind::Tabs || view.parent->kind != Pane::Kind::Tabs)
        return;
    auto const& order = usual->parent->children;
    auto const& tabs = view.parent->children;
    auto later = std::ranges::find(order, usual, &std::unique_ptr<Pane>::get);
    // With A B C D as the default and A D open, a new B arrives at the end as A D B. C is not
    // there, D is, so B moves before D. If no later one is there, it stays last.
    while (++later != order.end()) {
        auto const next
            = std::ranges::find_if(tabs, [&](auto const& tab) { return tab->code == (*later)->code; });
        if (next != tabs.end())
            return MoveTab(view, **next);
    }
}

std::optional<PaneLayout::Home> PaneLayout::HomeBesideNeighbours(Pane const& usual) const
{
    // Starts with the innermost row or column around the view and climbs outwards until some
    // neighbour is docked.
    for (Pane const* inner = &usual; inner->parent; inner = inner->parent) {
        auto const& line = inner->parent->children;
        bool const isRow = inner->parent->kind == Pane::Kind::Row;
        if (!isRow && inner->parent->kind != Pane::Kind::Column)
            continue;
        auto const beside = [&](Pane& neighbour, Side side) -> std::optional<Home> {
            Pane* const there = FindDocked(neighbour);
            // The part restores the default proportion between the two: with shares of 20 and 60
            // the view gets 20 / 80, a quarter of the room that the neighbour has now.
            return there
                ? std::optional(Home { *there, side, inner->share / (inner->share + neighbour.share) })
                : std::nullopt;
        };
        auto const self = std::ranges::find(line, inner, &std::unique_ptr<Pane>::get);
        // The nearest neighbour before it is tried first, and the view goes after that one; then
        // those behind it, and the view goes before.
        for (auto before = self; before != line.begin();)
            if (auto const home = beside(**--before, isRow ? Side::Right : Side::Bottom))
                return home;
        for (auto after = std::next(self); after != line.end(); ++after)
            if (auto const home = beside(**after, isRow ? Side::Left : Side::Top))
                return home;
    }
    return {};
}

// What is docked of a part of the default layout.
Pane* PaneLayout::FindDocked(Pane& usual) const
{
    auto const docked = ViewsIn(Docked());
    std::vector<Pane*> there;
    // Views that are missing or floating are passed over, so a part of which just some views are
    // docked still counts as a neighbour.
    for (Pane const* view : ViewsIn(usual))
        if (Pane* const found = FindView(docked, view->code))
            there.push_back(found);
    return FindAround(there);
}

void PaneLayout::Fit()
{
    Rect const room = GetClientRect(painter);
    if (room.IsEmpty()) // it is minimised
        return;
    for (auto const& area : areas) {
        // The limited place goes to the window alone. The stored one is kept, so a floating pane
        // can return to it when the painter grows again.
        Rect const place = IsFloating(*area) ? InReach(area->place, { room.right, room.bottom }) : room;
        MoveWindow(area->window, place.left, place.top, place.Width(), place.Height());
    }
}

void PaneLayout::Refresh(Pane& area)
{
    // A floating area without an open view is hidden, not destroyed; Float may use it again.
    if (IsFloating(area))
        ShowWindow(area.window, IsShown(area) ? SW_SHOWNA : SW_HIDE);
    Rect const client = GetClientRect(area.window);
    auto const parts = Arrange(area, { client.right, client.bottom });
    for (Pane const* pane : ViewsIn(area)) {
        if (!pane->frame)
            continue;
        Window const window = pane->frame->GetView()->GetViewWindow();
        // A view behind another tab has no part in the arrangement and is hidden below.
        auto const part = std::ranges::find_if(parts,
            [&](PanePart const& shown) { return shown.pane == pane && shown.kind == PanePart::Kind::View; });
        // The pane may have come from another area. The parent must be right before the move,
        // since the place counts from the parent's corner.
        SetParent(window, area.window);
        if (part != parts.end())
            MoveWindow(window, part->place.left, part->place.top, part->place.Width(), part->place.Height());
        // Shown without being activated: the keyboard is the business of FocusActive.
        ShowWindow(window, part != parts.end() ? SW_SHOWNA : SW_HIDE);
    }
    InvalidateRect(area.window);
}

void PaneLayout::BringForward(Pane& view)
{
    Pane& area = AreaOf(view);
    // The view must be open, since FocusActive goes through its frame. The focus comes last, when
    // Refresh has shown the window.
    active = &view;
    ShowInFront(view);
    Refresh(area);
    if (IsFloating(area))
        BringWindowToTop(area.window);
    FocusActive();
}

void PaneLayout::FocusActive()
{
    if (!active)
        return;
    Window const window = active->frame->GetView()->GetViewWindow();
    // If a control inside the view has the keyboard, it keeps it.
    if (GetFocus() != window && !IsChild(window, GetFocus()))
        SetFocus(window);
}

void PaneLayout::FocusNext(int direction)
{
    auto open = ViewsIn(areas);
    std::erase_if(open, [](Pane const* pane) { return !pane->frame; });
    if (open.empty())
        return;
    auto const place = std::ranges::find(open, active) - open.begin();
    // Adding the count keeps the sum from going below 0: with three views and the first one
    // active, a step back gives (0 - 1 + 3) % 3 = 2, the last.
    BringForward(*open[static_cast<std::size_t>((place + direction + std::ssize(open)) % std::ssize(open))]);
}

void PaneLayout::SetPainterActive(bool isActive)
{
    painterActive = isActive;
    for (auto const& area : areas)
        InvalidateRect(area->window);
}

void PaneLayout::Dock(Pane& pane, Pane& beside, Side side, double part)
{
    // Both are looked up before the move. A group of tabs that goes over others is dissolved, so
    // the reference to it is dead afterwards, while its views live on.
    Pane& front = *FrontView(pane);
    Pane& former = AreaOf(pane);
    MovePane(pane, beside, side, part);
    // The area left behind is still there, even if empty, and needs a new arrangement.
    // BringForward sees to the new one.
    Refresh(former);
    BringForward(front);
}

void PaneLayout::DockAtHome(Pane& pane)
{
    Pane& front = *FrontView(pane);
    Home const home = HomeOf(front.code, ViewPlace::Side);
    Dock(pane, home.beside, home.side, home.part);
    // Dock has arranged the windows already, so a changed order of tabs needs another Refresh.
    SortTab(front);
    Refresh(Docked());
}

void PaneLayout::Float(Pane& pane, Rect place)
{
    // One that was left empty serves again: its window may still be at work.
    auto const isEmpty = [&](auto const& area) { return IsFloating(*area) && area->children.empty(); };
    auto const found = std::ranges::find_if(areas, isEmpty);
    Pane& area = found == areas.end() ? AddArea() : **found;
    area.place = place;
    // The window gets its size before the pane moves in, because Refresh arranges by the client
    // area.
    Fit();
    Dock(pane, area, Side::Over);
}

void PaneLayout::Closed(Pane& view)
{
    bool const wasActive = active == &view;
    // Cleared even while everything is ending, so that active does not point to a view that is
    // gone.
    if (wasActive)
        active = nullptr;
    if (ending)
        return;
    // The drag keeps a reference to its pane, which is about to be deleted.
    if (grab && CurrentGrab() == grab.get())
        ReleaseCapture(); // it may hold the pane
    Pane& area = AreaOf(view);
    // Remembered now, since the pane is deleted as soon as it has been taken out.
    Point const place = view.place.Centre();
    TakePane(view);
    Refresh(area);
    if (!wasActive)
        return;
    // Whoever lies in its place now is next.
    if (Pane* const group = GroupAt(area, place))
        active = FrontView(*group);
    // If nothing open lies there, the first area with an open view supplies the next one, the
    // docked area before the floating ones.
    for (auto other = areas.begin(); !active && other != areas.end(); ++other)
        active = FrontView(**other);
}
