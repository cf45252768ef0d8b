/*
 * Turns a value into rows of cells and back. A pair of functions, chosen once in the constructor,
 * reads the value into a flat list of cells and writes it again; Split and Join only cut that list
 * into rows and put it together. Each column has an editor made from its own small descriptor.
 */
#include "platform/development/properties/GridEditor.h"

#include "platform/CodePage.h"
#include "platform/values/CodeTable.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"

namespace {

std::vector<std::string> ReadNumbers(std::string_view value)
{
    std::vector<std::string> cells;
    for (auto const number : ParseIntegerList(value))
        cells.push_back(std::to_string(number));
    return cells;
}

std::string WriteNumbers(std::vector<std::string> const& cells)
{
    std::vector<std::int32_t> numbers;
    for (auto const& cell : cells)
        numbers.push_back(static_cast<std::int32_t>(ParseInteger(cell).value));
    return FormatIntegerList(numbers);
}

std::vector<std::string> ReadCodes(std::string_view value)
{
    std::vector<std::string> cells;
    for (auto& [text, code] : ReadCodeTable(value))
        cells.insert(cells.end(), { std::move(text), std::move(code) });
    return cells;
}

// Takes cells two by two, text then code; a last cell without a partner is left out.
std::string WriteCodes(std::vector<std::string> const& cells)
{
    std::vector<CodeEntry> entries;
    for (std::size_t i = 0; i + 1 < cells.size(); i += 2)
        entries.push_back({ cells[i], cells[i + 1] });
    return WriteCodeTable(entries);
}

}

GridEditor::GridEditor(EntryDescriptor const& descriptor)
    : canOnlyBeOrdered(SameName(descriptor.Get("UI"), "DragOnly"))
    , hasRowNumbers(!SameName(descriptor.Get("RowNumbers"), "False"))
{
    auto captions = descriptor.GetList("Headers"), styles = descriptor.GetList("Styles");
    // There is at least one column, which Split needs for its division. The captions set the
    // count: surplus styles are dropped, missing ones are empty.
    captions.resize(std::max<std::size_t>(captions.size(), 1));
    styles.resize(captions.size());
    // Numbers have no signs: they are places, and pictures counted from 1. Beside a text one may be missing.
    std::string const keys
        = captions.size() > 1 ? "\tInGrid=True\tExtra=Min=0\tOptional=True" : "\tInGrid=True\tExtra=Min=0";
    // Keys end at the first equals sign, so "Extra=Min=0" is the key Extra with the value "Min=0".
    for (std::size_t i = 0; i < captions.size(); ++i)
        columns.push_back(
            { captions[i], MakeEditor(EntryDescriptor("Style=" + styles[i] + keys, descriptor.runtime)) });
    // Codes go before numbers; whatever is neither keeps the format of quoted texts.
    if (SameName(descriptor.Get("Values"), "Codes"))
        format = { ReadCodes, WriteCodes };
    else if (columns.size() == 1 && SameName(styles[0], "Number"))
        format = { ReadNumbers, WriteNumbers };
}

std::vector<GridEditor::Row> GridEditor::Split(std::string const& value) const
{
    auto cells = format.read(value);
    // Rounded up: 5 cells in 2 columns give 3 rows, the last one filled with an empty cell, and no
    // cells give no rows.
    std::vector<Row> rows((cells.size() + columns.size() - 1) / columns.size(), Row(columns.size()));
    for (std::size_t i = 0; i < cells.size(); ++i)
        rows[i / columns.size()][i % columns.size()] = std::move(cells[i]);
    return rows;
}

std::string GridEditor::Join(std::vector<Row> const& rows) const
{
    std::vector<std::string> cells;
    for (auto const& row : rows)
        cells.insert(cells.end(), row.begin(), row.end());
    return format.write(cells);
}

// A text without a value would stand for none, and a list of such texts store nothing. Whoever means that
// empties the value.
GridEditor::Row GridEditor::NewRow(std::string const& text) const
{
    Row row(columns.size());
    row.front() = text;
    // The text serves as its own code until another is typed, so "a" starts as the row "a", "a".
    if (format.write == WriteCodes)
        row.back() = text;
    return row;
}

std::unique_ptr<ValueEditor> MakeGridEditor(EntryDescriptor const& descriptor)
{
    return std::make_unique<GridEditor>(descriptor);
}
