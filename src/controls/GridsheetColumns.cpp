/*
 * Finds out which columns the select of a Gridsheet yields and fits fields, formats and samples to
 * them. The lookups all end in the ColumnsOf that takes a reason, which needs a database
 * connection; without a result they pass on an empty optional or an empty list. TypedColumnsOf
 * also has the types looked up, on which DataTypeOf, FitToType and FormatsOf base their choice.
 * When a select has changed, FindAgain links the former columns to the present ones.
 */
#include "controls/GridsheetColumns.h"

#include "controls/ControlObject.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <functional>

// The reason for a failure is dropped here; a caller who wants to show it uses the other overload.
std::optional<SelectedColumns> ColumnsOf(Environment& environment, ControlObject const& gridsheet)
{
    std::string reason;
    return ColumnsOf(environment, gridsheet.GetPropertyText(Property::Select), reason);
}

std::optional<SelectedColumns> ColumnsOf(
    Environment& environment, std::string const& select, std::string& reason)
{
    if (auto const connection = FindConnection(environment))
        return vmSelectedColumns(*connection, select, reason);
    reason = LoadString(TextId::NoDatabase);
    return {};
}

std::optional<SelectedColumns> TypedColumnsOf(Environment& environment, ControlObject const& gridsheet)
{
    auto selected = ColumnsOf(environment, gridsheet);
    // The types are asked for after success alone, when a connection has been found and there are
    // columns to complete.
    if (selected)
        FindTypes(*environment.connection, gridsheet.GetPropertyText(Property::Select), *selected);
    return selected;
}

// An empty list can also mean that there was no connection or that the select failed.
std::vector<std::string> ColumnNamesOf(Environment& environment, ControlObject const& gridsheet)
{
    std::vector<std::string> names;
    if (auto const selected = ColumnsOf(environment, gridsheet))
        for (auto const& column : selected->columns)
            names.push_back(column.name);
    return names;
}

// The pointer leads into the vector of selected, so it holds no longer than that vector stays
// unchanged.
SelectedColumn const* FindColumn(SelectedColumns const& selected, std::string_view name)
{
    auto const found = std::ranges::find_if(
        selected.columns, [&](SelectedColumn const& column) { return SameName(column.name, name); });
    return found == selected.columns.end() ? nullptr : &*found;
}

MaskType DataTypeOf(SelectedColumn const& column)
{
    switch (KindOfColumn(column.type)) {
    case ColumnKind::number:
    case ColumnKind::longNumber:
        return MaskType::numeric;
    case ColumnKind::real:
    case ColumnKind::decimal:
        return MaskType::decimal;
    case ColumnKind::date:
        return MaskType::date;
    case ColumnKind::time:
        return MaskType::time;
    case ColumnKind::dateTime:
    case ColumnKind::timestamp:
        return MaskType::dateTime;
    default:
        return MaskType::string;
    }
}

// Each property is set for every type, so nothing is left of a former column: a field that changes
// from text to number gets Limit 0 and moves to the right.
void FitToType(ControlObject& field, SelectedColumn const& column)
{
    constexpr int onTheLeft = 0, onTheRight = 2;
    auto const type = DataTypeOf(column);
    field.SetPropertyLong(Property::MaskDataType, static_cast<int>(type));
    field.SetPropertyLong(Property::Limit, type == MaskType::string ? column.length : 0);
    field.SetPropertyLong(Property::Alignment, IsNumber(type) ? onTheRight : onTheLeft);
    int const decimals = DecimalsOf(column);
    // Two decimals give "0.00"; a column without decimals gets "[General]", as do texts.
    field.SetPropertyText(Property::Format,
        decimals > 0 ? "0." + std::string(static_cast<std::size_t>(decimals), '0') : "[General]");
}

// The result has one entry for each former column, in the same order: a pointer into present, or
// null if the column is gone. Hence present must outlive it.
std::vector<SelectedColumn const*> FindAgain(SelectedColumns const& former, SelectedColumns const& present)
{
    using Column = SelectedColumn;
    auto const hasName = [](Column const& a, Column const& b) { return SameName(a.name, b.name); };
    auto const hasAlias = [](Column const& a, Column const& b) { return SameName(a.alias, b.alias); };
    auto const isSame = [](Column const& a, Column const& b) {
        // A column without a table is not recognised this way, as two empty names would make
        // unrelated expressions equal.
        return !a.table.empty() && SameName(a.table, b.table) && SameName(a.column, b.column);
    };
    auto const selects = [](SelectedColumns const& selected, std::string const& table) {
        return std::ranges::any_of(
            selected.columns, [&](Column const& column) { return SameName(column.table, table); });
    };
    // A table may be joined to itself: the most alike find each other first.
    std::function<bool(Column const&, Column const&)> const rules[] = {
        [&](auto const& a, auto const& b) { return isSame(a, b) && hasAlias(a, b) && hasName(a, b); },
        [&](auto const& a, auto const& b) { return isSame(a, b) && hasAlias(a, b); },
        [&](auto const& a, auto const& b) { return isSame(a, b) && hasName(a, b); },
        isSame,
        [&](auto const& a, auto const& b) { return (a.table.empty() || b.table.empty()) && hasName(a, b); },
        [&](auto const& a, auto const& b) { // one table has taken the place of the other
            // If customer gives way to client, their columns of the same name belong together. If
            // customer is still selected, client has merely joined it, and nothing is carried
            // over.
            return hasName(a, b) && !selects(present, a.table) && !selects(former, b.table);
        },
    };
    std::vector<Column const*> found(former.columns.size());
    std::vector<bool> isTaken(present.columns.size());
    // Each rule goes over all columns before a looser one begins. Say former has e.name and m.name
    // from one table and present just m.name: m takes it by the first rule and e gets null. Trying
    // all rules column by column would give it to e.
    for (auto const& fits : rules)
        for (std::size_t i = 0; i < found.size(); ++i)
            for (std::size_t j = 0; j < isTaken.size() && !found[i]; ++j)
                if (!isTaken[j] && fits(former.columns[i], present.columns[j])) {
                    // Once taken, a present column is out of reach for later columns and rules, so
                    // no two former ones share it.
                    found[i] = &present.columns[j];
                    isTaken[j] = true;
                }
    return found;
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

// An empty format counts as the general one, so there is a sample before a format is chosen.
std::string SampleOf(FormatGroup group, std::string_view format)
{
    auto const date = [&](std::string_view text, DateTimeKind kind, std::string_view usual) {
        // For dates and times the general format is replaced by the usual one of their group,
        // which the callers below name.
        bool const isGeneral = format.empty() || SameName(format, "[General]");
        // The result of parsing is used without a check, so each text below must be valid for its
        // kind.
        return vmFormatDateTime(*vmParseDateTime(text, kind), isGeneral ? usual : format);
    };
    switch (group) {
    case FormatGroup::numbers:
        // Four decimals let a format with fewer show how it shortens the number.
        return vmFormatNumber(1234.5678, format.empty() ? "[GENERAL]" : format);
    case FormatGroup::dates:
        // Day, month and year have different values, so the sample shows the order in which a
        // format puts them.
        return date("1/2/34", DateTimeKind::Date, "[SHORTDATE]");
    case FormatGroup::times:
        return date("1:2:34", DateTimeKind::Time, "[TIME]");
    case FormatGroup::datesAndTimes:
        return date("1/2/34 5:6:7", DateTimeKind::DateAndTime, "[SHORTDATE] [TIME]");
    default:
        return vmFormatString("ABCDEFG", format.empty() ? "[GENERAL]" : format);
    }
}
