#pragma once

#include "platform/development/DragService.h"

class PainterRecord;
class View;

// What the developer drags from the tree of libraries onto a view comes to lie on the painted object, or
// beside its controls when it has no face. The list of such objects makes a data store for a Gridsheet.
class LibraryDrops final : DropTarget {
public:
    LibraryDrops(PainterRecord&, View const&);
    ~LibraryDrops();
    LibraryDrops(LibraryDrops const&) = delete;
    LibraryDrops& operator=(LibraryDrops const&) = delete;

private:
    DropEffect DragEnter(Drag const&) override;
    DropEffect DragOver(Drag const&) override;
    void Drop(Drag const&) override;

    enum class Kind { unusable, gridsheet, dataStore, control, nonVisualObject };
    Kind KindOf(DraggedEntry const&) const;
    Kind KindOfUserObject(std::string const& name) const;
    bool IsOnSurface(Point screen) const;
    void AddDataStore(std::string const& gridsheet) const;
    void Place(std::string const& name, Point screen) const;

    PainterRecord& painter;
    Window const window;
    bool const isNonVisual; // the view lists objects without a face
    Kind kind = Kind::unusable; // of what is being dragged
};
