#pragma once

#include "platform/catalogue/Catalogue.h"

// How a kind of object is printed: its name, and its fields in their order, parted by blanks. Behind a number
// "~" leaves out 0, and "c" prints the character of a code; "9?10" is field 10, only when field 9 is set,
// "18!19" field 19, only when field 18 is not; "F12" are the eight fields of a font from 12 on.
struct ReportKind {
    TypeCode type = 0;
    std::string_view name;
    std::string_view fields; // none: all, in the order of the catalogue
};
ReportKind const* FindReportKind(TypeCode);

std::string_view PrintedName(PropertyRow const&);
