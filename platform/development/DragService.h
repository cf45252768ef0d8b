#pragma once

#include "platform/development/Notifications.h"

#include <unordered_map>
#include <variant>

enum DropEffect : unsigned { DropNone = 0, DropCopy = 1, DropMove = 2, DropLink = 4 };

struct DraggedStructure {
    ClassRef structure;
};
struct DraggedEntry { // of a library
    std::string service, type, name; // "kvl"; "gridsheet" or "user object"
};
struct DraggedControl { // from another program
    std::string classId;
};
// A script or object, a structure or a menu item inside one painter; the others come from outside.
using DragItem = std::variant<ScriptLocation, DraggedStructure, MenuItem*, DraggedEntry, DraggedControl>;

struct Drag {
    DragItem const& item;
    unsigned allowed = DropNone; // every DropEffect that the source allows
    Point screen;
    unsigned keys = 0; // MK_SHIFT, MK_CONTROL
};

// A window on which things can be dropped. What it answers is what a drop there does.
class DropTarget {
public:
    virtual DropEffect DragEnter(Drag const& drag) { return DragOver(drag); }
    virtual DropEffect DragOver(Drag const&) = 0;
    virtual void DragLeave() { } // also when the drag ends without a drop
    virtual DropEffect Drop(Drag const&) = 0; // only where DragOver has just allowed it

protected:
    ~DropTarget() = default;
};

// Carries things between the views of one painter.
class DragService {
public:
    DragService() = default;
    DragService(DragService const&) = delete;
    DragService& operator=(DragService const&) = delete;
    ~DragService();

    // The target also serves the children of its window.
    void RegisterDropTarget(Window, DropTarget&);
    void RevokeDropTarget(Window);

    // Returns at once. From here on the mouse belongs to the drag, until the button goes up or Escape ends
    // it.
    void StartDrag(DragItem, unsigned allowed);
};

// Carries library entries and controls of other programs to every painter: a service of the environment.
class LibraryDragService final : public DragService { };
