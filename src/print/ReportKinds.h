#pragma once

#include "platform/catalogue/Catalogue.h"

// How a kind of object is printed: its name, and its properties in their order, parted by blanks. "Style~" is
// left out when it is 0, "Border?BorderStyle" unless Border is set, and "Resizable!Border" when Resizable is;
// "Font" are the eight properties of one.
struct ReportKind {
    TypeCode type = 0;
    std::string_view name;
    std::string_view properties; // none: all, in the order of the catalogue
};
ReportKind const* FindReportKind(TypeCode);

std::string_view PrintedName(PropertyRow const&);
