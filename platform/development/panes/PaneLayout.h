#pragma once

#include "platform/development/panes/LayoutManager.h"
#include "platform/development/panes/Pane.h"
#include "platform/development/panes/PaneFrame.h"
#include "platform/windows/InputGrab.h"

#include <optional>

// The panes of one painter with their views, and the windows that follow them.
class PaneLayout {
public:
    PaneLayout(ServiceRegistry&, Window painter, ViewFactory);
    PaneLayout(PaneLayout const&) = delete;
    PaneLayout& operator=(PaneLayout const&) = delete;
    ~PaneLayout();

    PaneAreas const& Areas() const { return areas; }
    Pane& Docked() const { return *areas.front(); }
    std::vector<Ref<View>> OpenViews() const;
    bool IsFloating(Pane& pane) const { return &AreaOf(pane) != &Docked(); }

    void SetDefaults(PaneAreas panes) { defaults = std::move(panes); }
    void Replace(PaneAreas); // closes all views and opens those of the new panes
    View* Open(std::string_view code, ViewPlace); // or brings it forward
    void Uncover(std::string_view code); // the same, but the active view stays so if it is not covered then

    void Fit(); // into the painter's window
    void Refresh(Pane& area); // brings its windows in line
    void BringForward(Pane& view);
    void FocusActive(); // the keyboard goes to the active view
    void FocusNext(int direction); // the keyboard goes to another view, also to one behind others
    void SetPainterActive(bool); // else no title stands out
    bool IsPainterActive() const { return painterActive; }

    void Dock(Pane&, Pane& beside, Side, double part = 0.5);
    void DockAtHome(Pane&);
    void Float(Pane&, Rect place);
    void Hold(std::unique_ptr<InputGrab> next) { grab = std::move(next); }

    // What frames tell and ask.
    void Activated(Pane& view) { active = &view; }
    void Closed(Pane& view);
    bool CanActivate(Pane const& view) const { return !ending && active == &view; }

    void End() { ending = true; } // all views close: none takes the place of another any more

    Window const painter;

private:
    struct Home {
        Pane& beside;
        Side side;
        double part = 0.5;
    };
    Home HomeOf(std::string_view code, ViewPlace) const;
    std::optional<Home> HomeBesideNeighbours(Pane const& usual) const;
    Pane* FindDocked(Pane& usual) const;
    void SortTab(Pane& view);
    bool OpenView(Pane&, Window parent);
    Pane* OpenNewView(std::string_view code, ViewPlace);
    Pane& AddArea(std::unique_ptr<Pane> = std::make_unique<Pane>());

    ServiceRegistry& services;
    ViewFactory const factory;
    PaneAreas areas, defaults;
    std::vector<std::unique_ptr<PaneFrame>> frames;
    std::unique_ptr<InputGrab> grab; // what the mouse does to the panes
    Pane* active = nullptr;
    bool painterActive = true;
    bool ending = false;
};
