#pragma once

#include "platform/values/ClassIds.h"

#include <string>
#include <vector>

class GridsheetNames;
class PainterRecord;

// A Gridsheet that belongs to an object is shown by no other one. Here are those that are only shown: of a
// control that was copied from a form, and of a form that the painter of windows saves under another name.
// The object gets copies of its own.
struct GridsheetCopy {
    std::string former, name, text;
};
std::vector<GridsheetCopy> CopyShownGridsheets(
    PainterRecord const&, EntryId former, GridsheetNames&, std::string const& library);

// A copy is seen once it is stored.
void ShowGridsheet(PainterRecord&, std::string const& former, std::string const& name);
bool ShowsGridsheet(PainterRecord const&, std::string_view name);
