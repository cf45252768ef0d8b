#pragma once

#include "platform/development/panes/PaneParts.h"
#include "platform/windows/controls/Control.h"

class PaneLayout;

// Fills the painter's window, or floats over it, and holds the views of one area. Around them it draws
// titles, tabs and dividers, and takes the mouse there.
class PaneWindow final : public Control {
public:
    static void Create(PaneLayout&, Pane& area);

    PaneWindow(Window, CreateStruct const&);

private:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;

    std::vector<PanePart> Parts() const;
    void Press(Point);
    void DoubleClick(Point);
    bool ChooseCursor() const;
    void KeepPlace() const;

    PaneLayout& layout;
    Pane& area;
};
