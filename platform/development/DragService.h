#pragma once

#include "platform/development/Notifications.h"
#include "platform/windows/InputGrab.h"

#include <unordered_map>
#include <variant>

enum DropEffect : unsigned { DropNone = 0, DropCopy = 1, DropMove = 2, DropLink = 4 };

struct DraggedStructure {
    ClassRef structure;
};
struct DraggedEntry { // of a library
    std::string service, type, name, library; // "kvl"; "gridsheet" or "user object"
};
// A script or object, a structure or a menu item inside one painter; entries come from outside.
using DragItem = std::variant<ScriptLocation, DraggedStructure, MenuItemObject*, DraggedEntry>;

struct Drag {
    DragItem const& item;
    unsigned allowed = DropNone; // every DropEffect that the source allows
    Point screen;
    int keys = 0; // MK_SHIFT, MK_CONTROL
};

// A window on which things can be dropped. It answers what a drop there would do.
class DropTarget {
public:
    virtual DropEffect DragEnter(Drag const& drag) { return DragOver(drag); }
    virtual DropEffect DragOver(Drag const&) = 0;
    virtual void DragLeave() { } // also when the drag ends without a drop
    virtual void Drop(Drag const&) = 0; // only where DragOver has just allowed it

protected:
    ~DropTarget() = default;
};

// Carries things between the views of one painter.
class DragService : InputGrab {
public:
    DragService() = default;
    DragService(DragService const&) = delete;
    DragService& operator=(DragService const&) = delete;
    ~DragService() override { ReleaseGrab(*this); }

    // The target also serves the children of its window.
    void RegisterDropTarget(Window window, DropTarget& target) { targets[window] = &target; }
    void RevokeDropTarget(Window);

    // Returns at once. The mouse belongs to the drag until the button goes up or Escape ends it.
    void StartDrag(DragItem, unsigned allowed);

private:
    void OnMouse(unsigned message, Point screen) override;
    bool OnKey(Message const&) override;
    void OnLost() override { Leave(); }

    void Follow(Point screen);
    void Leave();

    std::unordered_map<Window, DropTarget*> targets;
    DragItem item;
    unsigned allowed = DropNone;
    Window over; // whose target was asked last
    DropEffect effect = DropNone; // and what it answered
};

// Carries library entries to every painter: a service of the environment.
class LibraryDragService final : public DragService { };
