/*
 * Matches the columns of a SELECT with those declared in the table that takes the changes, and
 * answers from this match what is written and how a row is found again. The constructor fills
 * columns and strangers once; StoredName and SelectedName then translate between the two sets of
 * names, and Declared and SameKey build on them. The tests of references and uniqueness compare
 * sets of names, so neither order nor additional names matter.
 */
#include "platform/database/UpdatedTable.h"

#include "platform/CodePage.h"

#include <algorithm>

static bool AreAllIn(std::vector<std::string> const& names, std::vector<std::string> const& columns)
{
    return std::ranges::all_of(names, [&](auto const& name) {
        return std::ranges::any_of(columns, [&](auto const& each) { return SameName(each, name); });
    });
}

UpdatedTable::UpdatedTable(Connection& connection, SelectedColumns const& selected, std::string_view updated,
    std::set<std::string> ofOthers)
    : name(updated)
    , table(vmLoadTable(connection, updated))
    , strangers(std::move(ofOthers))
    , isCertain(AreAllIn({ name }, selected.updateTables))
{
    for (auto const& column : selected.columns) {
        if (!table || !SameName(column.table, name))
            continue;
        if (!IsOfChangedRow(selected, column, *table))
            strangers.insert(column.name);
        auto const known = std::ranges::find_if(
            table->columns, [&](TableColumn const& each) { return SameName(each.name, column.column); });
        // The first selection wins: if id is selected as a and again as b, only a gets an entry.
        // Entries hold the declared spelling, so an exact comparison finds them.
        if (!strangers.contains(column.name) && known != table->columns.end() && !known->isGenerated
            && std::ranges::find(columns, known->name, &Column::name) == columns.end())
            columns.push_back({ known->name, column.name, known->constant });
    }
}

bool UpdatedTable::KnowsKey() const
{
    return table && !table->key.empty()
        && std::ranges::none_of(table->key, [&](auto const& key) { return SelectedName(key).empty(); });
}

std::string UpdatedTable::StoredName(std::string_view column) const
{
    auto const found
        = std::ranges::find_if(columns, [&](Column const& each) { return SameName(each.selected, column); });
    return found == columns.end() ? std::string() : found->name;
}

std::string UpdatedTable::SelectedName(std::string_view column) const
{
    auto const found
        = std::ranges::find_if(columns, [&](Column const& each) { return SameName(each.name, column); });
    return found == columns.end() ? std::string() : found->selected;
}

TableColumn const* UpdatedTable::Declared(std::string_view column) const
{
    auto const stored = StoredName(column);
    // StoredName returns names that were copied from table->columns, so there is a table and the
    // search succeeds.
    return stored.empty() ? nullptr : &*std::ranges::find(table->columns, stored, &TableColumn::name);
}

std::string UpdatedTable::SameKey(std::string const& rows) const
{
    // Needs KnowsKey: a key column that is not selected would get an empty name here. For the key
    // id, selected as order_id, and rows "new" it gives t.id = new.order_id, with the column names
    // quoted.
    return JoinedSql(
        table->key,
        [&](std::string const& column) {
            return "t." + QuotedName(column) + " = " + rows + '.' + QuotedName(SelectedName(column));
        },
        " AND ");
}

ForeignKey const* UpdatedTable::ReferenceBy(
    std::vector<std::string> const& names, UpdatedTable const& other) const
{
    if (table && other.table)
        for (auto const& key : table->foreignKeys)
            if (SameName(key.table, other.table->name) && AreAllIn(key.columns, names))
                return &key;
    return nullptr;
}

bool UpdatedTable::RefersByKey() const
{
    return table && std::ranges::any_of(table->foreignKeys, [&](ForeignKey const& each) {
        return AreAllIn(table->key, each.columns);
    });
}

UpdatedTable::Telling UpdatedTable::HowTelling(std::vector<std::string> const& names) const
{
    if (!table)
        return Telling::none;
    // AreAllIn is true for an empty list, so without the first test any columns would tell the
    // rows of a keyless table apart.
    if (!table->key.empty() && AreAllIn(table->key, names))
        return Telling::key;
    bool const isUnique
        = std::ranges::any_of(table->unique, [&](auto const& columns) { return AreAllIn(columns, names); });
    return isUnique ? Telling::unique : Telling::none;
}
