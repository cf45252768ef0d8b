#pragma once

#include <string>
#include <vector>

class PainterRecord;

// A window from which forms are made.
struct FormStyle {
    std::string window, library, description;
};

// What the dialog about a new form offers: a service of the painter of forms, because hosts may add some.
struct FormStyles {
    std::vector<FormStyle> styles;
    std::string library; // whose styles are being listed
};

// Lists the standard styles and those in the libraries: windows with a comment that begins with "Style:" or
// "Style". Those in the library of new objects are left out.
std::vector<FormStyle> const& ListFormStyles(PainterRecord&, FormStyles&);
