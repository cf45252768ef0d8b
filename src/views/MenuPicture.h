#pragma once

#include "platform/runtime/controls/NamedPictures.h"
#include "platform/windows/menus/MenuLayout.h"

#include <optional>
#include <vector>

class ControlObject;
class PainterRecord;

// Where the bar of a painted menu, its open popups and its tool bars lie, and what is drawn there.
class MenuPicture {
public:
    // The popups are open from the bar down to that of `open`.
    void LayOut(PainterRecord const&, ControlObject const& open, int width);

    Size GetSize() const; // of all that is shown
    ControlObject* ItemAt(Point) const; // the uppermost
    std::optional<Rect> PlaceOf(ControlObject const&) const; // none: it is not shown
    bool IsOpen(ControlObject const&) const;

    void Draw(DeviceContext&, PainterRecord const&) const;

private:
    struct Panel {
        ControlObject const* menu = nullptr; // whose items it shows
        Rect place;
        std::vector<ControlObject*> items;
        std::vector<MenuEntry> entries;
        std::vector<PopupItemPlace> places; // of the items
    };

    struct ToolBarButton {
        ControlObject* item;
        Rect place;
        Ref<NamedPicture> picture;
    };

    void AddPanel(ControlObject const&, int width);
    void AddToolBars(PainterRecord const&, int width);
    void DrawPanel(DeviceContext&, PainterRecord const&, Panel const&) const;

    std::vector<Panel> panels; // the bar first
    std::vector<ToolBarButton> buttons;
    Rect toolBars;
};
