#pragma once

#include "platform/dialogs/PropertyPage.h"
#include "platform/drawing/Fonts.h"
#include "platform/windows/Resources.h"

#include <string>

// Pages of property sheets that edit one value each. It is changed when the page is applied.

struct FontSetting {
    std::string label; // of the page
    LogFont font; // its height in points, below 0
    bool hasColours = false;
    Colour textColor = 0, backColor = 0;
};
PropertyPage vmFontPage(FontSetting&);

struct FileSetting {
    std::string label, filter; // see FileQuestion
    std::string& file;
};
PropertyPage vmTextPage(FileSetting&);

namespace ValuePage {
enum {
    font = 165,
    file = 168,
    face = 400,
    size,
    bold,
    italic,
    underline,
    textColor,
    textColorLabel,
    backColor,
    backColorLabel,
    sample,
    path,
    browse,
    noValue // the number of the message about one that cannot be read
};
}
extern ResourceTables const valuePages;
