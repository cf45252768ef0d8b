#pragma once

#include "platform/development/UndoManager.h"
#include "platform/drawing/Handles.h"
#include "surface/adding/DefaultNames.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/arranging/TabOrder.h"

#include <functional>
#include <optional>
#include <set>
#include <string>

class ControlObject;
class OleObject;
class PainterRecord;
class PropertyValues;

struct NewControl {
    ClassRef ancestor; // a system class, or a developer's
    ControlObject& container;
    std::optional<Point> place = {}; // in the container; none: where its class puts it
    std::string name = {}; // none: a default name
    PropertyValues const* values = nullptr; // it is a copy of what has them
    Ref<OleObject const> document = {}; // that an OLE control begins with
    SuccessorFinder findSuccessor = SuccessorOfNew; // its place in the order of the container
    std::function<void(ControlObject&)> prepare = {}; // gives it further properties before it is seen
};

// Declares controls and puts them on the surface: one step to undo, however many they are.
class NewControls {
public:
    explicit NewControls(PainterRecord&);
    ~NewControls(); // the views list them
    NewControls(NewControls const&) = delete;
    NewControls& operator=(NewControls const&) = delete;

    // Null when its class cannot be loaded or there is no room for it; the developer has been told, and
    // nothing has changed.
    ControlObject* Add(NewControl const&);

private:
    std::unique_ptr<ControlObject> Declare(NewControl const&);

    PainterRecord& painter;
    UndoManager* const undo;
    UndoGroup const step;
    bool isFull = false;
    std::set<ControlObject*> containers; // that have got some
    DefaultNames names;
    NewTabOrder tabOrder;
};

// None: it cannot be made. When all numbers of classes are taken, deleted objects that Undo could bring back
// give way.
ClassRef DeclareClass(PainterRecord const&, std::string_view name, ClassRef ancestor, ClassRef container);

// Tells why no object of a class was made in an entry. True: it can hold no more.
bool TellNotMade(PainterRecord const&, EntryId, ClassRef ancestor);

inline ControlObject* AddControl(PainterRecord& painter, NewControl const& control)
{
    return NewControls(painter).Add(control);
}
