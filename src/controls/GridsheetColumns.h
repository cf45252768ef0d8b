#pragma once

#include "platform/database/Tables.h"
#include "platform/development/Environment.h"
#include "platform/runtime/controls/UsualFormats.h"
#include "platform/values/InputMask.h"

class ControlObject;

// What the SELECT of a Gridsheet gives; the developer's database is asked each time. None: there is none, or
// it refuses the SELECT.
std::optional<SelectedColumns> ColumnsOf(Environment&, ControlObject const& gridsheet);

// Of any SELECT. None: `reason` tells why.
std::optional<SelectedColumns> ColumnsOf(Environment&, std::string const& select, std::string& reason);

// With the types of what is worked out, too, for which rows are read.
std::optional<SelectedColumns> TypedColumnsOf(Environment&, ControlObject const& gridsheet);

std::vector<std::string> ColumnNamesOf(Environment&, ControlObject const& gridsheet); // the same
SelectedColumn const* FindColumn(SelectedColumns const&, std::string_view name); // null when there is none

MaskType DataTypeOf(SelectedColumn const&);
void FitToType(ControlObject& field, SelectedColumn const&); // what is shown and can be typed

// Where the columns of an earlier SELECT are in another one, whatever they are called there: the same of the
// same table. A name counts only for what is worked out, and when all comes from another table. In their
// order; null for one that is gone.
std::vector<SelectedColumn const*> FindAgain(SelectedColumns const& former, SelectedColumns const& present);

// By which formats values of a kind are shown.
FormatGroup FormatsOf(ColumnKind);
std::string SampleOf(FormatGroup, std::string_view format);
