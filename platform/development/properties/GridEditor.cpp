#include "platform/development/properties/GridEditor.h"

#include "platform/runtime/Formats.h"
#include "platform/runtime/Literals.h"
#include "platform/windows/CodePage.h"

GridEditor::GridEditor(EntryDescriptor const& descriptor)
    : canOnlyBeOrdered(sameName(descriptor.Get("UI"), "DragOnly"))
{
    auto captions = descriptor.GetList("Headers"), styles = descriptor.GetList("Styles");
    captions.resize(std::max<std::size_t>(captions.size(), 1));
    styles.resize(captions.size());
    for (std::size_t i = 0; i < captions.size(); ++i)
        columns.push_back({ captions[i], MakeEditor(EntryDescriptor("Style=" + styles[i])) });
    hasNumbers = columns.size() == 1 && sameName(styles[0], "Number");
}

std::vector<GridEditor::Row> GridEditor::Split(std::string const& value) const
{
    std::vector<std::string> cells;
    if (hasNumbers)
        for (auto const number : ParseIntegerList(value))
            cells.push_back(std::to_string(number));
    else
        cells = ParseStringList(value);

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
    if (!hasNumbers)
        return FormatStringList(cells);
    std::vector<std::int32_t> numbers;
    for (auto const& cell : cells)
        numbers.push_back(static_cast<std::int32_t>(ParseInteger(cell).value));
    return FormatIntegerList(numbers);
}

std::unique_ptr<ValueEditor> MakeGridEditor(EntryDescriptor const& descriptor)
{
    return std::make_unique<GridEditor>(descriptor);
}
