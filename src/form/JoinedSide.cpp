/*
 * Describes one side of a joined form: its Gridsheet, the columns that it selects now and those
 * that could be added for the join. OfferAllOf widens the offer with the other columns of its
 * tables, SelectFor builds a SELECT that contains the wanted ones, and Use gives it to the
 * Gridsheet. Until Use is called the Gridsheet keeps its present SELECT, since SelectFor works on
 * a copy.
 */
#include "form/JoinedSide.h"

#include "controls/GridsheetColumns.h"
#include "painted/GridsheetRoles.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/database/RowGroups.h"
#include "platform/database/SelectParts.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/DataSource.h"

#include <algorithm>

// Empty for a missing control and for one without a Gridsheet, so the constructor need not tell
// these cases apart.
static std::string SelectOf(ControlObject const* control)
{
    auto const* const gridsheet = control ? GridsheetIn(*control) : nullptr;
    return gridsheet ? gridsheet->GetPropertyText(Property::Select) : std::string();
}

// Members are initialised in the order of their declaration. Both control and failure must stay
// declared before selected, which reads the one and has the other filled, and offered copies
// selected.
JoinedSide::JoinedSide(PainterRecord& record, unsigned role)
    : control(FindByRole(record, role))
    , selected(ColumnsOf(record.environment, SelectOf(control), failure).value_or(SelectedColumns {}))
    , offered(selected.columns)
    , painter(record)
{
}

void JoinedSide::OfferAllOf(Connection& connection, std::vector<Table> const& tables)
{
    if (selected.updateTables.empty() || RowGroups(connection, SelectOf(control)).AreThere())
        return; // rows that were put together would be others
    for (auto const& name : selected.updateTables) {
        auto const* const table = FindTable(tables, name);
        auto const first = std::ranges::find(selected.columns, name, &SelectedColumn::table);
        // A table that is not among the given ones adds nothing.
        for (auto const& column : table ? table->columns : std::vector<TableColumn>()) {
            bool const isSelected = std::ranges::any_of(selected.columns,
                [&](auto const& each) { return each.table == name && SameName(each.column, column.name); });
            // A column whose name is already on offer gets its table in front: when "id" is taken,
            // the one of "orders" is offered as "orders.id". Columns added by earlier rounds count
            // too.
            bool const isClear = std::ranges::none_of(
                offered, [&](auto const& each) { return SameName(each.name, column.name); });
            if (!isSelected)
                offered.push_back({ .name = isClear ? column.name : name + '.' + column.name,
                    .table = name,
                    .column = column.name,
                    .alias = first->alias });
        }
    }
}

std::optional<JoinedSide::Select> JoinedSide::SelectFor(
    ColumnPairs& pairs, std::string ColumnPair::*name) const
{
    Select select { SelectOf(control), selected };
    for (auto& pair : pairs) {
        auto& wanted = pair.*name;
        if (FindColumn(select.columns, wanted))
            continue;
        auto const column
            = std::ranges::find_if(offered, [&](auto const& each) { return SameName(each.name, wanted); });
        // Goes behind the last result column: alias "o" and column "id" insert a comma and o.id,
        // both names quoted. Without an alias the column stands alone.
        if (column != offered.end())
            select.text.insert(EndOfResults(select.text),
                ", " + (column->alias.empty() ? "" : QuotedName(column->alias) + '.')
                    + QuotedName(column->column));
        std::string reason;
        // The extended text is read again as a whole, which shows whether it still works and what
        // its columns are now called. A name that is not on offer skips this and ends in the same
        // message.
        auto columns
            = column == offered.end() ? std::nullopt : ColumnsOf(painter.environment, select.text, reason);
        if (!columns) {
            sysMessageBox(painter.environment, painter.frameWindow, LoadString(TextId::SetDetailError),
                MB_ICONEXCLAMATION, TextId::LinkColumnMissing, wanted);
            return {};
        }
        select.columns = std::move(*columns);
        // The new column was inserted at the end of the results, so it is the last one. Its name
        // may differ from the one asked for, and the caller's pair takes over the real one.
        wanted = select.columns.columns.back().name;
    }
    return select;
}

bool JoinedSide::Use(Select const& select) const
{
    // An unchanged text counts as success and leaves the Gridsheet alone. A side without a
    // Gridsheet has an empty text and also ends here, before the dereference.
    return select.text == SelectOf(control) || ChangeSelect(painter, *GridsheetIn(*control), select.text);
}
