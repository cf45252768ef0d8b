#pragma once

#include <string>

class ControlObject;
class PainterRecord;

enum class FieldLayout { free, grid };

// To one without rows, so that there always are some. Nobody has changed anything by that.
void AddMissingBands(PainterRecord&, ControlObject& gridsheet);

// Headings and fields for all columns of a SELECT, as one step to undo: each heading beside its field, or
// columns side by side under their headings. False: the database refuses the SELECT, and the developer knows.
bool LayOutFields(PainterRecord&, ControlObject& gridsheet, std::string const& select, FieldLayout);
