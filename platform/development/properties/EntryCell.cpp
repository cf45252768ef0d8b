/*
 * Reads one cell of the list and works out what the whole value of its entry would be after an
 * edit, a removal or a move. Nothing is stored here: the grid is split into rows, a copy is
 * changed and joined again, and the caller gets the text.
 */
#include "platform/development/properties/EntryCell.h"

#include <algorithm>

ValueEditor const& EntryCell::Editor() const
{
    auto const& editor = entry->Editor();
    return row < 0 ? editor : *editor.AsGrid()->columns[static_cast<std::size_t>(column)].editor;
}

bool EntryCell::IsPulledWhole() const { return row >= 0 && entry->Editor().AsGrid()->canOnlyBeOrdered; }

std::optional<std::string> EntryCell::Value() const
{
    if (row < 0)
        return entry->GetCommonValue();
    auto const rows = entry->GetRows();
    auto const index = static_cast<std::size_t>(row);
    // The new row behind the last one reads as empty text, not as a value in which objects differ.
    return index < rows.size() ? rows[index][static_cast<std::size_t>(column)] : std::string();
}

std::string EntryCell::Shown() const
{
    auto const value = Value();
    return value ? Editor().Shown(*value) : std::string();
}

std::string EntryCell::EntryValueWith(std::string const& value) const
{
    if (row < 0)
        return value;
    auto const& grid = *entry->Editor().AsGrid();
    auto rows = entry->GetRows();
    auto const index = static_cast<std::size_t>(row);
    // With 2 rows and index 2 the table grows to 3. The first cell's text goes to NewRow, which
    // may fill other cells from it.
    if (index >= rows.size())
        rows.resize(index + 1, grid.NewRow(column == 0 ? value : ""));
    rows[index][static_cast<std::size_t>(column)] = value;
    return grid.Join(rows);
}

std::optional<std::string> EntryCell::EntryValueWithoutRow() const
{
    if (!entry)
        return {};
    auto const* const grid = entry->Editor().AsGrid();
    auto rows = entry->GetRows();
    // The test for a negative row comes first, since an entry without a grid has a null one here.
    if (row < 0 || row >= static_cast<int>(rows.size()) || !entry->IsEnabled() || grid->canOnlyBeOrdered)
        return {};
    rows.erase(rows.begin() + row);
    return grid->Join(rows);
}

std::optional<std::string> EntryCell::EntryValueWithRowAt(int place) const
{
    if (!entry) // it has gone while its row was pulled
        return {};
    auto const* const grid = entry->Editor().AsGrid();
    auto rows = entry->GetRows();
    auto const count = static_cast<int>(rows.size());
    if (row < 0 || row >= count || place < 0 || place >= count || place == row || !entry->IsEnabled())
        return {};
    // Pulling row 0 to place 2 turns A B C D into B C A D; pulling row 3 to place 1 gives A D B C.
    auto const from = rows.begin() + row, to = rows.begin() + place;
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    return grid->Join(rows);
}
