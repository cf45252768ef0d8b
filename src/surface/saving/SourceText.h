#pragma once

#include "surface/saving/WrittenSource.h"

class PainterRecord;
class Runtime;
struct WrittenClass;

// The painted object as source text, in the way of its kind. Whether it is saved, or only compared, is the
// caller's matter.
WrittenSource WriteSource(PainterRecord const&);
WrittenSource GenerateSource(PainterRecord const&); // of windows, user objects and Gridsheets
void WriteObject(Runtime&, WrittenClass const& main, WrittenSource&);

// Makes it the text of the classes. False: one of them is gone, and what is there now is no whole object.
[[nodiscard]] bool HandOver(Runtime&, WrittenSource const&);
void CopySource(PainterRecord const&, WrittenSource const&); // into the file that a setting names, if any
