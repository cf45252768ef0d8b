#pragma once

#include "platform/drawing/Handles.h"

#include <memory>
#include <string>
#include <vector>

class PaneFrame;

// A node of the tree that divides the window of a painter. Windows only follow it.
struct Pane {
    enum class Kind { Area, Row, Column, Tabs, View };

    Kind kind = Kind::View;
    int number = 0; // of the layout text, kept as it was read
    double share = 1; // of the length of a row or column, in proportion to its neighbours
    Pane* parent = nullptr; // an area has none
    std::vector<std::unique_ptr<Pane>> children; // of an area: one or none
    std::size_t front = 0; // of tabs
    std::string code, values; // of a view
    PaneFrame* frame = nullptr; // of a view that is open
    Rect place; // in the window of its area; of a floating area: in the painter's window
    Window window; // of an area
};

// One that fills the painter's window, then those that float over it.
using PaneAreas = std::vector<std::unique_ptr<Pane>>;

Pane& AreaOf(Pane&);
bool IsShown(Pane const&); // a view in it is open
std::vector<Pane*> ShownChildren(Pane const&);
Pane& FrontChild(Pane const& tabs); // for tabs of which one at least is shown
Pane* FrontView(Pane&); // the first one that nothing covers; null when none is shown
void ShowInFront(Pane&); // of all tabs around it
bool IsCovered(Pane const&); // by another tab
std::vector<Pane*> ViewsIn(Pane&); // open or not

enum class Side { Left, Top, Right, Bottom, Over };
constexpr double borderPart = 0.3; // of all room, for a pane that goes to a border of it

// Takes a pane out of its tree. Neighbours get its room, and what then divides nothing any more goes, too.
std::unique_ptr<Pane> TakePane(Pane&);
// Puts it into a tree: at one side of another pane, of whose room it gets a part, or over it as a tab.
Pane& PutPane(std::unique_ptr<Pane>, Pane& beside, Side, double part = 0.5);
void MoveTab(Pane&, Pane& next); // to the place before another tab
// Both at once. It may go to a side of a pane that it is in.
void MovePane(Pane&, Pane& beside, Side, double part = 0.5);
