#pragma once

#include "platform/development/NotificationHub.h"
#include "platform/development/UndoManager.h"
#include "platform/drawing/Handles.h"
#include "platform/windows/Painting.h"

#include <memory>
#include <optional>
#include <vector>

class ControlObject;
class PainterRecord;

// The selection changes only through one of these. They nest, and what follows from a change (status line,
// views, script command, style bar) happens once, when the outermost one ends.
class SelectionChange {
public:
    explicit SelectionChange(PainterRecord&);
    ~SelectionChange();
    SelectionChange(SelectionChange const&) = delete;
    SelectionChange& operator=(SelectionChange const&) = delete;

    // Nothing happens when it is selected already, when it is the painted object itself, or when it belongs
    // to a placed user object.
    void Add(ControlObject&);
    void Remove(ControlObject&);
    void Clear();

private:
    PainterRecord& painter;
};

// For changes of several objects: views hear of names and selection once, at its end, and when there are
// many, the surface is drawn once.
class ChangedTogether {
public:
    ChangedTogether(PainterRecord&, std::size_t objects);

private:
    std::optional<DrawnTogether> drawing;
    SelectionChange const selection;
    NotificationHub::NamesTogether const names;
};

// The selected objects, or the painted one when nothing is selected.
std::vector<ControlObject*> ShownObjects(PainterRecord const&);
// Without those that lie in another one of them: they go where it goes.
std::vector<ControlObject*> OutermostOf(std::vector<ControlObject*>);

enum class Step { forward, backward };

void SelectPaintedObject(PainterRecord&); // nothing else: all views show it, also when they did before
void SelectOnly(PainterRecord&, ControlObject&);
void SelectAll(PainterRecord&);
void SelectInRect(PainterRecord&, Rect surface); // what lies directly on the painted object
void SelectNextByTab(PainterRecord&, Step); // in the order of the control list

// Lets undo bring the selection back that belongs to a step.
std::unique_ptr<UndoContext> MakeUndoContext(PainterRecord&);
