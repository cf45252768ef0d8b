#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

struct Pane;
class PaneLayout;

// What a view knows of its pane. A closing view still speaks to it when the pane is gone.
class PaneFrame final : public ViewFrame {
public:
    PaneFrame(PaneLayout&, Pane&);

    void SetTitle(std::string_view) override;
    void SetShortTitle(std::string_view) override;
    void StateChanged() override;
    void BringForward() override;
    void CloseView() override;
    void ViewClosing() override;
    bool CanTakeOver() const override;

    void SetView(Ref<View>); // null: it did not open
    Ref<View> const& GetView() const { return view; }
    bool IsNeeded() const { return pane || !closed.expired(); }

    std::string const& Title() const { return title; }
    std::string const& ShortTitle() const { return shortTitle.empty() ? title : shortTitle; }

private:
    void Redraw() const;

    PaneLayout& layout;
    Pane* pane; // null once the view is closing
    Ref<View> view;
    std::weak_ptr<View> closed;
    std::string title, shortTitle;
};

std::string const& TabTitle(Pane const&); // of the first view in it
