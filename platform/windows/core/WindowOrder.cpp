/*
 * Changes which sibling lies above which. Both entry points end in Reorder, which links the window
 * anew in the tree and repaints its place if it is visible. A top-level window that comes to the
 * front pulls the windows it owns up after it.
 */
#include "platform/windows/core/WindowOrder.h"

#include "platform/windows/core/Repainting.h"

namespace {

// Puts the window directly below `above` (null: on top) and draws anew what that uncovers or hides.
void Reorder(WindowRecord& window, WindowRecord* above)
{
    if (above == &window || window.above == above)
        return;
    WindowRecord& parent = *window.parent;
    Unlink(window);
    Link(window, parent, above);
    if (window.Has(WS_VISIBLE))
        RepaintArea(parent, window.place);
}

bool IsOwnedBy(WindowRecord const& window, Window owner)
{
    Window next = window.owner;
    while (next && next != owner)
        next = RecordOf(next) ? RecordOf(next)->owner : Window {};
    return next == owner;
}

void RaiseOwned(WindowRecord& owner)
{
    // Collected first, because raising them changes the list being walked. The lowest is raised
    // first, so that their order stays: with A above B, B comes up and then A on top of it.
    std::vector<WindowRecord*> owned;
    for (WindowRecord* window = owner.parent->firstChild; window; window = window->below) {
        if (window->owner == owner.handle)
            owned.push_back(window);
    }
    for (auto window = owned.rbegin(); window != owned.rend(); ++window)
        BringToFront(**window);
}

}

void BringToFront(WindowRecord& window)
{
    WindowRecord const* above = window.above;
    while (above && IsOwnedBy(*above, window.handle))
        above = above->above;
    if (!above)
        return; // only its own dialogs lie above it
    Reorder(window, nullptr);
    if (window.IsTopLevel())
        RaiseOwned(window);
}

void ChangeOrder(WindowRecord& window, Window insertAfter)
{
    // The lowest window is given its present neighbour, so that Reorder finds nothing to do.
    if (insertAfter == HWND_BOTTOM)
        return Reorder(window, window.parent->lastChild == &window ? window.above : window.parent->lastChild);
    WindowRecord* const above = RecordOf(insertAfter);
    if (above && above->parent == window.parent)
        Reorder(window, above);
    else
        BringToFront(window);
}
