#include "controls/GridsheetColumns.h"

#include "controls/ControlObject.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"

#include <algorithm>

std::optional<SelectedColumns> ColumnsOf(Environment& environment, ControlObject const& gridsheet)
{
    auto const connection = FindConnection(environment);
    std::string reason;
    return connection ? vmSelectedColumns(*connection, gridsheet.GetPropertyText(Property::Select), reason)
                      : std::nullopt;
}

std::optional<SelectedColumns> TypedColumnsOf(Environment& environment, ControlObject const& gridsheet)
{
    auto selected = ColumnsOf(environment, gridsheet);
    if (selected)
        FindTypes(*environment.connection, gridsheet.GetPropertyText(Property::Select), *selected);
    return selected;
}

std::vector<std::string> ColumnNamesOf(Environment& environment, ControlObject const& gridsheet)
{
    std::vector<std::string> names;
    if (auto const selected = ColumnsOf(environment, gridsheet))
        for (auto const& column : selected->columns)
            names.push_back(column.name);
    return names;
}

SelectedColumn const* FindColumn(SelectedColumns const& selected, std::string_view name)
{
    auto const found = std::ranges::find_if(
        selected.columns, [&](SelectedColumn const& column) { return sameName(column.name, name); });
    return found == selected.columns.end() ? nullptr : &*found;
}

FormatGroup FormatsOf(ColumnKind kind)
{
    switch (kind) {
    case ColumnKind::number:
    case ColumnKind::longNumber:
    case ColumnKind::real:
    case ColumnKind::decimal:
        return FormatGroup::numbers;
    case ColumnKind::date:
        return FormatGroup::dates;
    case ColumnKind::time:
        return FormatGroup::times;
    case ColumnKind::dateTime:
        return FormatGroup::datesAndTimes;
    default:
        return FormatGroup::texts;
    }
}

std::string SampleOf(FormatGroup group, std::string_view format)
{
    auto const date = [&](std::string_view text, DateTimeKind kind, std::string_view usual) {
        bool const isGeneral = format.empty() || sameName(format, "[General]");
        return vmFormatDateTime(*vmParseDateTime(text, kind), isGeneral ? usual : format);
    };
    switch (group) {
    case FormatGroup::numbers:
        return vmFormatNumber(1234.5678, format.empty() ? "[GENERAL]" : format);
    case FormatGroup::dates:
        return date("1/2/34", DateTimeKind::Date, "[SHORTDATE]");
    case FormatGroup::times:
        return date("1:2:34", DateTimeKind::Time, "[TIME]");
    case FormatGroup::datesAndTimes:
        return date("1/2/34 5:6:7", DateTimeKind::DateAndTime, "[SHORTDATE] [TIME]");
    default:
        return vmFormatString("ABCDEFG", format.empty() ? "[GENERAL]" : format);
    }
}
