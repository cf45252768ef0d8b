#pragma once

#include "platform/runtime/Runtime.h"

class PainterRecord;

// An ancestor may have got a control that is named like one of the descendant's own, or have lost one on
// which the descendant relied. Tells the developer, who may want to see the controls of the same name.
void CheckDuplicateNames(PainterRecord&);
void SelectDuplicateNames(PainterRecord&);

// What an entry has for objects that its ancestor has lost, and nobody can use any more.
std::vector<ClassRef> FindUselessReferences(Runtime&, EntryId);
