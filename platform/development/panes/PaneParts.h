#pragma once

#include "platform/development/panes/Pane.h"

#include <optional>

// What a person sees and takes hold of in the window of an area.
struct PanePart {
    enum class Kind { View, Title, CloseButton, Tab, Divider };

    Kind kind;
    Pane* pane; // of a divider: the one before it
    Rect place;
};

// The one place where sizes come from. Also sets the place of each pane that can be seen. What lies on top
// comes last.
std::vector<PanePart> Arrange(Pane& area, Size);
PanePart const* PartAt(std::vector<PanePart> const&, Point); // null: nothing is there

// The view, or the tabs, that can be seen at a point of the area's window. Null: none.
Pane* GroupAt(Pane& area, Point);
