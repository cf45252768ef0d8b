#pragma once

#include <string>
#include <vector>

// A window from which forms are made.
struct FormStyle {
    std::string window, library, description;
};

// What the dialog about a new form offers, and what the developer has chosen there: numbers of its buttons.
struct NewForm {
    std::vector<FormStyle> styles;
    std::string library; // whose styles are being listed

    int dataSource = 0, style = 0;
};
