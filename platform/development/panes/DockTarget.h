#pragma once

#include "platform/development/panes/Pane.h"

class PaneLayout;

// Where a dragged pane goes when it is let go.
struct DockTarget {
    Pane* beside = nullptr; // null: it stays where it is
    Side side = Side::Over;
    double part = 0.5; // of the room there
    Rect outline; // in the painter's window
};

// Near a side of another pane it gets half of its room, near a border of the painter's window a part of all.
// On a title or on tabs it becomes a tab, and a docked pane does so on the rest of another pane, too: a
// floating one must have somewhere to float.
DockTarget FindDockTarget(PaneLayout const&, Pane& dragged, Point);
