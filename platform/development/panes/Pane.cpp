/*
 * Changes the tree of panes and answers questions about it; no window is touched, so callers must
 * arrange the windows afterwards. Taking a pane out also clears away the containers that this
 * leaves with one child or none, up to the area, which stays even when empty. Putting one in
 * reuses a parent of the right kind or wraps a new one around the neighbour. A reference to a
 * container may therefore be dead after a pane was taken out.
 */
#include "platform/development/panes/Pane.h"

#include <algorithm>
#include <utility>

namespace {

using Kind = Pane::Kind;

std::size_t IndexOf(Pane const& pane)
{
    // The pane must have a parent. Indexes are looked up each time, because children move when
    // others come and go.
    auto const& siblings = pane.parent->children;
    return static_cast<std::size_t>(
        std::ranges::find(siblings, &pane, &std::unique_ptr<Pane>::get) - siblings.begin());
}

std::unique_ptr<Pane>& SlotOf(Pane const& pane) { return pane.parent->children[IndexOf(pane)]; }

// Puts another pane in its place in the tree.
std::unique_ptr<Pane> Replace(Pane& pane, std::unique_ptr<Pane> next)
{
    next->parent = pane.parent;
    next->share = pane.share;
    // The slot is found through the parent that the old pane still has. The caller gets the old
    // pane and, by dropping it, deletes it.
    return std::exchange(SlotOf(pane), std::move(next));
}

void Insert(Pane& parent, std::size_t index, std::unique_ptr<Pane> pane)
{
    pane->parent = &parent;
    parent.children.insert(parent.children.begin() + static_cast<std::ptrdiff_t>(index), std::move(pane));
}

void DropNeedless(Pane& pane)
{
    if (pane.kind == Kind::Area || pane.children.size() > 1)
        return;
    // An empty container is taken out, which checks its own parent in turn. One with a single
    // child gives its slot and share to that child and is deleted.
    if (pane.children.empty())
        TakePane(pane);
    else
        Replace(pane, std::move(pane.children.front()));
}

// The parent when it is of that kind, else a new one around the pane.
Pane& ParentOfKind(Pane& pane, Kind kind)
{
    if (pane.parent->kind == kind)
        return *pane.parent;
    auto around = std::make_unique<Pane>();
    Pane& made = *around;
    made.kind = kind;
    made.number = kind == Kind::Tabs;
    // Replace runs first: it puts the new container into the tree and hands back the pane, which
    // then becomes its first child.
    Insert(made, 0, Replace(pane, std::move(around)));
    return made;
}

Pane& PutOver(std::unique_ptr<Pane> pane, Pane& beside)
{
    Pane& tabs = beside.kind == Kind::Tabs ? beside : ParentOfKind(beside, Kind::Tabs);
    // Tabs join tabs: there is no second row of them.
    auto joining = pane->kind == Kind::Tabs ? std::move(pane->children) : PaneAreas {};
    // Counted before the panes move. When three tabs with the second in front join two others, 2 +
    // 1 = 3 is the index of that same tab afterwards.
    std::size_t const front = tabs.children.size() + pane->front;
    if (joining.empty())
        joining.push_back(std::move(pane));
    for (auto& child : joining)
        Insert(tabs, tabs.children.size(), std::move(child));
    tabs.front = front;
    return *tabs.children[front];
}

}

Pane& AreaOf(Pane& pane) { return pane.parent ? AreaOf(*pane.parent) : pane; }

bool IsShown(Pane const& pane)
{
    return pane.frame
        || std::ranges::any_of(pane.children, [](auto const& child) { return IsShown(*child); });
}

std::vector<Pane*> ShownChildren(Pane const& pane)
{
    std::vector<Pane*> shown;
    for (auto const& child : pane.children) {
        if (IsShown(*child))
            shown.push_back(child.get());
    }
    return shown;
}

Pane& FrontChild(Pane const& tabs)
{
    auto const shown = ShownChildren(tabs);
    auto const front = std::ranges::find(shown, tabs.children[tabs.front].get());
    // When the chosen tab is not open, the first open one stands in for it. The stored front
    // stays, so the chosen one is in front again once it opens.
    return front == shown.end() ? *shown.front() : **front;
}

Pane* FrontView(Pane& pane)
{
    if (pane.kind == Kind::View)
        return pane.frame ? &pane : nullptr;
    if (!IsShown(pane))
        return nullptr;
    return FrontView(pane.kind == Kind::Tabs ? FrontChild(pane) : *ShownChildren(pane).front());
}

void ShowInFront(Pane& pane)
{
    // Goes on up to the area, since tabs may lie in a row that itself lies in other tabs.
    for (Pane* inner = &pane; inner->parent; inner = inner->parent)
        inner->parent->front = IndexOf(*inner);
}

bool IsCovered(Pane const& pane)
{
    // The pane must be shown, since FrontChild needs a shown one among the tabs.
    auto const* const outer = pane.parent;
    return outer && ((outer->kind == Pane::Kind::Tabs && &FrontChild(*outer) != &pane) || IsCovered(*outer));
}

std::vector<Pane*> ViewsIn(Pane& pane)
{
    if (pane.kind == Kind::View)
        return { &pane };
    std::vector<Pane*> views;
    for (auto const& child : pane.children) {
        auto const inner = ViewsIn(*child);
        views.insert(views.end(), inner.begin(), inner.end());
    }
    return views;
}

std::unique_ptr<Pane> TakePane(Pane& pane)
{
    Pane& parent = *pane.parent;
    std::size_t const index = IndexOf(pane);
    auto taken = std::move(parent.children[index]);
    parent.children.erase(parent.children.begin() + static_cast<std::ptrdiff_t>(index));
    // Keeps the same tab in front. With three tabs and front 2, taking tab 0 gives front 1, the
    // same tab; taking tab 2 gives front 1 as well, now the last one. Taking a middle tab in front
    // leaves the number, which then means the tab after it.
    if (parent.front > index || (parent.front > 0 && parent.front == parent.children.size()))
        --parent.front;
    taken->parent = nullptr;
    // This may delete the parent, so it comes last. The neighbours need no new shares, as these
    // count in proportion.
    DropNeedless(parent);
    return taken;
}

Pane& PutPane(std::unique_ptr<Pane> pane, Pane& beside, Side side, double part)
{
    // An area holds one pane at most, so a further one goes beside or over that one. In an empty
    // area the side makes no difference.
    if (beside.kind == Kind::Area && !beside.children.empty())
        return PutPane(std::move(pane), *beside.children.front(), side, part);
    if (side == Side::Over && beside.kind != Kind::Area)
        return PutOver(std::move(pane), beside);

    Pane& put = *pane;
    if (beside.kind == Kind::Area) {
        Insert(beside, 0, std::move(pane));
        return put;
    }
    bool const across = side == Side::Left || side == Side::Right;
    bool const after = side == Side::Right || side == Side::Bottom;
    Pane& line = ParentOfKind(beside, across ? Kind::Row : Kind::Column);
    // The two split what the neighbour had, and the rest of the line keeps its sizes: with a share
    // of 50 and a part of 0.3 the new pane gets 15 and the neighbour keeps 35.
    put.share = beside.share * part;
    beside.share -= put.share;
    // The index is looked up after ParentOfKind, which may have moved the neighbour into a new
    // line.
    Insert(line, IndexOf(beside) + after, std::move(pane));
    return put;
}

void MoveTab(Pane& tab, Pane& next)
{
    Pane& tabs = *tab.parent;
    auto const former = tabs.children.begin() + static_cast<std::ptrdiff_t>(IndexOf(tab));
    auto const place = tabs.children.begin() + static_cast<std::ptrdiff_t>(IndexOf(next));
    Pane const* const front = tabs.children[tabs.front].get();
    // Both must be different tabs of the same parent. Moving A before D in A B C D turns the first
    // three around and gives B C A D.
    if (place < former)
        std::rotate(place, former, former + 1);
    else
        std::rotate(former, former + 1, place);
    // The rotation shifts indexes, so the front tab is found again by its address.
    tabs.front = IndexOf(*front);
}

void MovePane(Pane& pane, Pane& beside, Side side, double part)
{
    if (side == Side::Over) {
        PutPane(TakePane(pane), beside, side);
        return;
    }
    // Its new place comes first: when the pane leaves, the one beside which it goes may go, too.
    Pane& place = PutPane(std::make_unique<Pane>(), beside, side, part);
    // The empty pane that held the place passes on its share and is deleted. The moved pane is
    // still the same object.
    Replace(place, TakePane(pane));
}
