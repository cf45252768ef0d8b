#pragma once

#include "platform/values/ClassIds.h"

#include <string>
#include <vector>

class GridsheetNames;
class PainterRecord;

// The Gridsheets that belong to a form, where it is saved under another name by a painter that only shows
// them: that of windows. The new form gets copies, and shares none with the former one.
struct GridsheetCopy {
    std::string former, name, text;
};
std::vector<GridsheetCopy> CopyShownGridsheets(
    PainterRecord const&, EntryId former, GridsheetNames&, std::string const& library);

// As the text of the object tells it. The surface stays as it is: both look the same.
void ShowGridsheet(PainterRecord const&, std::string const& former, std::string const& name);
bool ShowsGridsheet(PainterRecord const&, std::string_view name);
