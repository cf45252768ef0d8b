#pragma once

#include "platform/dialogs/PropertyPage.h"

#include <span>
#include <string_view>

// What a page is told in WM_NOTIFY. It refuses with a DWL_MSGRESULT other than 0, once the developer knows
// why; then the sheet stays open at that page. All are asked by PSN_KILLACTIVE before the first one applies.
enum {
    PSN_SETACTIVE = -200, // it is shown
    PSN_KILLACTIVE = -201, // is all that it holds right?
    PSN_APPLY = -202,
    PSN_HELP = -205,
};

// Shows pages in one dialog until it is closed. Their templates are child dialogs, whose captions are on the
// labels.
void vmRunPropertySheet(Window owner, std::string_view caption, std::span<PropertyPage* const>);

namespace PropertySheetDialog {
constexpr int dialog = 205, pages = 300, apply = 301, help = 302; // the first one is the number for tests
}
