/*
 * Holds the table of functions that scripts can call undeclared, with return types and arguments
 * as text, and hands out the rows of one owner. The rows are constant and last as long as the
 * program, so the spans may be kept.
 */
#include "platform/catalogue/BuiltInFunctions.h"

#include <algorithm>

// By owner
static constexpr FunctionRow rows[] = {
    { SystemType::Gridsheet, "DeleteRow", "integer", "long row" },
    { SystemType::Gridsheet, "Describe", "string", "string attribute" },
    { SystemType::Gridsheet, "GetItemDate", "date", "long row, string column" },
    { SystemType::Gridsheet, "GetItemDateTime", "datetime", "long row, string column" },
    { SystemType::Gridsheet, "GetItemDecimal", "decimal", "long row, string column" },
    { SystemType::Gridsheet, "GetItemNumber", "double", "long row, string column" },
    { SystemType::Gridsheet, "GetItemString", "string", "long row, string column" },
    { SystemType::Gridsheet, "GetItemTime", "time", "long row, string column" },
    { SystemType::Gridsheet, "GetRow", "long", "" },
    { SystemType::Gridsheet, "InsertRow", "long", "long row" },
    { SystemType::Gridsheet, "Modify", "string", "string change" },
    { SystemType::Gridsheet, "Retrieve", "", "..." },
    { SystemType::Gridsheet, "ScrollToRow", "integer", "long row" },
    { SystemType::Gridsheet, "SetTransObject", "", "transaction source" },
    { SystemType::Gridsheet, "Update", "integer", "" },
    { SystemType::GlobalFunctions, "Beep", "", "integer times" },
    { SystemType::GlobalFunctions, "Close", "", "window target" },
    { SystemType::GlobalFunctions, "Date", "date", "string text" },
    { SystemType::GlobalFunctions, "DateTime", "datetime", "date day, time moment" },
    { SystemType::GlobalFunctions, "IsValid", "boolean", "baseobject target" },
    { SystemType::GlobalFunctions, "MessageBox", "integer", "string title, string text" },
    { SystemType::GlobalFunctions, "PrintSetup", "", "" },
    { SystemType::GlobalFunctions, "Time", "time", "string text" },
    { SystemType::GlobalFunctions, "TriggerEvent", "", "baseobject target, string eventname" },
    { SystemType::GlobalFunctions, "UpperBound", "long", "any list[]" },
};

// Ancestors are not searched: a caller who wants inherited functions has to ask for each class in
// turn. An owner without rows gets an empty span.
std::span<FunctionRow const> FunctionsOf(TypeCode owner)
{
    // A binary search, so the owners must stand in ascending order of their codes, each with its
    // rows together. A row in the wrong place could be missed without any error. The order of
    // names within an owner does not matter here. For Gridsheet the result runs from "DeleteRow"
    // to "Update".
    auto const found = std::ranges::equal_range(rows, owner, {}, &FunctionRow::owner);
    return { found.begin(), found.end() };
}
