/*
 * Passes on what a view reports to the layout, and ties the view to its pane from opening to
 * closing. SetView makes the tie and ViewClosing cuts it on both sides; the frame lives on while
 * the closed view does.
 */
#include "platform/development/panes/PaneFrame.h"

#include "platform/development/panes/PaneLayout.h"
#include "platform/windows/Painting.h"

#include <utility>

PaneFrame::PaneFrame(PaneLayout& owner, Pane& place)
    : layout(owner)
    , pane(&place)
{
}

void PaneFrame::SetView(Ref<View> opened)
{
    view = std::move(opened);
    // Without a pane the frame is no longer needed, and the layout drops it at the next opening.
    if (!view)
        pane = nullptr;
    else if (pane)
        pane->frame = this;
}

void PaneFrame::SetTitle(std::string_view text)
{
    title = text;
    Redraw();
}

void PaneFrame::SetShortTitle(std::string_view text)
{
    shortTitle = text;
    Redraw();
}

void PaneFrame::StateChanged()
{
    if (view && view->GetViewState().active)
        layout.Activated(*pane);
    Redraw();
}

void PaneFrame::BringForward()
{
    if (view)
        layout.BringForward(*pane);
}

void PaneFrame::CloseView()
{
    // ViewClosing gives up the frame's own reference while the window is being destroyed; this one
    // keeps the view until then.
    Ref<View> const closing = view;
    if (closing && closing->QueryCloseView())
        DestroyWindow(closing->GetViewWindow());
}

void PaneFrame::ViewClosing()
{
    // Both ties are cut before the layout hears of it, because Closed deletes the pane and may
    // focus another view.
    Pane* const left = std::exchange(pane, nullptr);
    closed = std::exchange(view, nullptr);
    if (left && std::exchange(left->frame, nullptr)) // else it is still being opened
        layout.Closed(*left);
}

bool PaneFrame::CanTakeOver() const { return pane && layout.CanActivate(*pane); }

void PaneFrame::Redraw() const
{
    if (view)
        InvalidateRect(AreaOf(*pane).window);
}

std::string const& TabTitle(Pane const& pane)
{
    // At least one view in the pane must be open.
    return pane.frame ? pane.frame->ShortTitle() : TabTitle(*ShownChildren(pane).front());
}
