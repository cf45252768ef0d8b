#pragma once

#include "platform/windows/Types.h"

#include <any>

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

enum class Step { forward, backward };

void SelectOnly(PainterRecord&, ControlObject&);
void SelectAll(PainterRecord&);
void SelectInRect(PainterRecord&, Rect surface); // what lies directly on the painted object
void SelectNextByTab(PainterRecord&, Step); // in the order of the control list

// The selection as undo keeps it: by class, since an object may be gone when it comes back.
std::any KeepSelection(PainterRecord const&);
void RestoreSelection(PainterRecord&, std::any const&);
