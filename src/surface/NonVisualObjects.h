#pragma once

#include "controls/ControlObject.h"

class PainterRecord;

// What the painted object holds beside its controls, such as a data store: nested classes that bear a mark.
std::vector<std::unique_ptr<ControlObject>> FindNonVisualObjects(PainterRecord&);

// Declares one in a class of the painted entry. Null when there is no such class or the name is taken;
// nothing has changed then.
std::unique_ptr<ControlObject> CreateNonVisualInstance(
    PainterRecord&, std::string_view name, ClassRef ancestor, ClassRef container);

// Both are one step to undo, and select what is new.
void AddNonVisualObject(PainterRecord&, ClassRef ancestor);
void DuplicateNonVisualObjects(PainterRecord&); // those that are selected
