#pragma once

#include "platform/development/DragService.h"

class PainterRecord;

// What the developer drags from the tree of libraries onto a view comes to lie on the painted object, or
// beside its controls when it has no face.
class LibraryDrops final : DropTarget {
public:
    LibraryDrops(PainterRecord&, Window view);
    ~LibraryDrops();
    LibraryDrops(LibraryDrops const&) = delete;
    LibraryDrops& operator=(LibraryDrops const&) = delete;

private:
    DropEffect DragEnter(Drag const&) override;
    DropEffect DragOver(Drag const&) override;
    void Drop(Drag const&) override;

    enum class Kind { unusable, gridsheet, control, nonVisualObject };
    Kind KindOf(DraggedEntry const&) const;
    Kind KindOfUserObject(std::string const& name) const;

    PainterRecord& painter;
    Window const view;
    Kind kind = Kind::unusable; // of what is being dragged
};
