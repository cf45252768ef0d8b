/*
 * Works out in which table the changes of a Gridsheet are stored and which of its fields can be
 * typed in. The constructor reads the columns of the select, loads the tables and notes which
 * fields could be stored at that time. Set chooses a table by name and Follow carries the choice
 * over to a changed select; both end in Use, which writes the name and the tab orders. Describe
 * puts the reason of a refusal into words.
 */
#include "surface/gridsheets/UpdateTable.h"

#include "controls/ControlObject.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/values/Formats.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/arranging/TabOrder.h"

#include <algorithm>

// In the order of the bands and of the objects in each, not in that of the select.
std::vector<ControlObject*> ColumnFieldsOf(ControlObject const& gridsheet)
{
    std::vector<ControlObject*> fields;
    for (auto const& band : gridsheet.GetChildren())
        for (auto const& object : band->GetChildren())
            if (object->GetTypeCode() == SystemType::GridsheetColumn)
                fields.push_back(object.get());
    return fields;
}

namespace {

// The end when none is missing.
auto FindMissingKey(SelectedColumns const& selected, Table const& table)
{
    return std::ranges::find_if(table.key, [&](std::string const& key) {
        // A key column counts as present only if it comes from the row of this table that is
        // changed; a column of the same name from another table does not help.
        return std::ranges::none_of(selected.columns, [&](SelectedColumn const& column) {
            return IsOfChangedRow(selected, column, table) && SameName(column.column, key);
        });
    });
}

bool HasKeyOf(SelectedColumns const& selected, Table const& table)
{
    // A table without a key has to be refused first, since a search through no key columns finds
    // none missing and would look like success.
    return !table.key.empty() && FindMissingKey(selected, table) == table.key.end();
}

// What the database works out is no column that can be stored.
bool IsStoredIn(Table const* table, SelectedColumns const& selected, SelectedColumn const& column)
{
    // Without a table nothing is stored.
    return table && IsOfChangedRow(selected, column, *table)
        && std::ranges::any_of(table->columns,
            [&](TableColumn const& each) { return !each.isGenerated && SameName(each.name, column.column); });
}

// Of two that are joined, the one that refers to the other. A customer may stand there beside each of his
// orders, and whoever deletes such a row means the order. Null: none has its key there.
Table const* FindFirst(SelectedColumns const& selected, std::vector<Table> const& tables)
{
    auto names = selected.updateTables;
    // Tables that are unknown, or whose key is not wholly selected, drop out before the references
    // are compared.
    std::erase_if(names, [&](std::string const& name) {
        auto const* const table = FindTable(tables, name);
        return !table || !HasKeyOf(selected, *table);
    });
    // A copy, because the names change places while the condition below still has to go through
    // all of them.
    auto const keyed = names;
    // Puts first those that no other remaining table refers to. With customers and orders, where
    // orders refers to customers, orders comes first. If two refer to each other neither moves
    // ahead, and the order of the select decides. A table that refers to itself is not held back
    // by that.
    std::ranges::stable_partition(names, [&](std::string const& name) {
        return std::ranges::none_of(keyed, [&](std::string const& other) {
            auto const* const table = FindTable(tables, other);
            return table && !SameName(other, name) && RefersTo(*table, name);
        });
    });
    return names.empty() ? nullptr : FindTable(tables, names.front());
}

}

UpdateTable::UpdateTable(PainterRecord const& painter, ControlObject& painted)
    : selected(ColumnsOf(painter.environment, painted))
    , gridsheet(painted)
{
    auto const connection = FindConnection(painter.environment);
    auto loaded = connection ? vmLoadTableList(*connection) : std::nullopt;
    // Kept for Describe, which shows it ahead of any other reason.
    if (!loaded)
        failure = connection ? connection->Failure() : LoadString(TextId::NoDatabase);
    else
        tables = std::move(*loaded);
    for (auto const* const field : ColumnFieldsOf(gridsheet)) {
        auto const* const column
            = selected ? FindColumn(*selected, field->GetPropertyText(Property::Column)) : nullptr;
        // A field whose column is not found in the select counts as typed if an update table is
        // named. The set records the state before any change made here, and Use relies on that.
        if (column ? IsStoredIn(FindTable(tables, Name()), *selected, *column) : !Name().empty())
            typed.insert(field);
    }
}

std::string UpdateTable::Name() const { return gridsheet.GetPropertyText(Property::UpdateTable); }

bool UpdateTable::Takes(SelectedColumn const& column) const
{
    // Bytes may well be stored in the table, but nobody can type them.
    return selected && !HoldsBytes(column.type) && IsStoredIn(FindTable(tables, Name()), *selected, column);
}

// The select must be known, as it is dereferenced for each field: Set checks it and Follow has
// just assigned it. Null clears the name and sets each tab order to 0.
void UpdateTable::Use(Table const* table)
{
    auto const name = table ? table->name : std::string();
    if (Name() != name)
        gridsheet.SetPropertyText(Property::UpdateTable, name);
    for (auto* const field : ColumnFieldsOf(gridsheet)) {
        auto const* const column = FindColumn(*selected, field->GetPropertyText(Property::Column));
        bool const isTyped = column && IsStoredIn(table, *selected, *column);
        int const number = field->GetPropertyLong(Property::TabOrder);
        // A field that cannot be stored loses its number. One that now can be gets one only if it
        // had none and could not be stored before; a 0 on a field that was storable already is
        // left as it was. The third column of the select gets 3 * tabStep.
        if (!isTyped && number != 0)
            field->SetPropertyLong(Property::TabOrder, 0);
        else if (isTyped && number == 0 && !typed.contains(field) && !HoldsBytes(column->type))
            field->SetPropertyLong(
                Property::TabOrder, static_cast<int>(column - selected->columns.data() + 1) * tabStep);
    }
}

bool UpdateTable::Set(std::string_view name)
{
    auto const* const table = FindTable(tables, name);
    // Refused before anything is written, so the Gridsheet keeps its former table.
    if (!selected || !table || !HasKeyOf(*selected, *table))
        return false;
    Use(table);
    return true;
}

bool UpdateTable::Follow(SelectedColumns const& present)
{
    auto const name = Name();
    // Must be worked out before the new select is assigned: a table could have been used but none
    // was named, and that stays so.
    bool const isChosen = selected && name.empty() && FindFirst(*selected, tables); // nobody is to type here
    bool const wasStored = !selected || !name.empty();
    selected = present;
    if (isChosen || Set(name))
        return true;
    // The table is still in the select but can no longer be used, as when its key column was
    // removed. Nothing is changed, and the caller learns of it.
    if (std::ranges::any_of(present.updateTables, [&](auto const& each) { return SameName(each, name); }))
        return false;
    auto const* const first = FindFirst(present, tables);
    // The former table is gone from the select, so the best of the present ones takes its place,
    // or none. The answer is false only if changes could be stored before and now cannot.
    Use(first);
    return first || !wasStored;
}

std::string UpdateTable::Describe(TextId refusal, std::string_view name) const
{
    auto text = LoadString(refusal);
    if (!failure.empty())
        return text + "\n\n" + failure;
    if (selected && selected->updateTables.empty()) // as in a UNION
        return text + "\n\nIt is not certain in which row of a table a change would belong.";
    // An empty name asks about the first table of the select.
    auto const* const table = !selected                   ? nullptr
        : name.empty() && !selected->updateTables.empty() ? FindTable(tables, selected->updateTables.front())
                                                          : FindTable(tables, name);
    if (!table)
        return text;
    if (auto const missing = FindMissingKey(*selected, *table); missing != table->key.end())
        return text
            + FormatText("\n\nThe column \"%s\" of the table \"%s\" is missing.", *missing, table->name);
    // Reached when no key column is missing, which after a refusal by Set means that the key is
    // empty.
    return text + FormatText("\n\nThe table \"%s\" has no key.", table->name);
}
