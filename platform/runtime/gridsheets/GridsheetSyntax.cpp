#include "platform/CodePage.h"
#include "platform/runtime/gridsheets/GridsheetModel.h"
#include "platform/source/GridsheetTexts.h"

bool IsGridsheetSyntax(std::string_view sourceText)
{
    constexpr std::string_view begin = "gridsheet(";
    return SameName(sourceText.substr(0, begin.size()), begin);
}

std::optional<std::string> gsCreateFromSyntax(
    std::string_view name, std::string_view syntax, std::string& reason)
{
    GridsheetModel gridsheet;
    if (auto const refusal = ModifyGridsheet(gridsheet, syntax)) {
        reason = *refusal;
        return {};
    }
    return gridsheet.Source(name);
}
