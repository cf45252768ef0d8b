#pragma once

#include <string>

class ControlObject;
class PainterRecord;

enum class FieldLayout { free, grid };

void AddBands(PainterRecord&, ControlObject& gridsheet); // to a new one

// Headings and fields for all columns of a SELECT, as one step to undo: each heading beside its field, or
// columns side by side under their headings. False: the database refuses the SELECT, and the developer knows.
bool LayOutFields(PainterRecord&, ControlObject& gridsheet, std::string const& select, FieldLayout);
