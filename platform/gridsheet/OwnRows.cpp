#include "platform/gridsheet/OwnRows.h"

#include "platform/CodePage.h"

#include <algorithm>

int OwnRows::ColumnOf(std::string_view name) const
{
    auto const found = std::ranges::find_if(names, [&](auto const& each) { return SameName(each, name); });
    return found == names.end() ? 0 : static_cast<int>(found - names.begin()) + 1;
}

Value OwnRows::Get(int row, int column) const
{
    if (row < 1 || row > Count() || column < 1 || column > static_cast<int>(names.size()))
        return {};
    return rows[static_cast<std::size_t>(row - 1)][static_cast<std::size_t>(column - 1)];
}

void OwnRows::Set(int row, int column, Value const& value)
{
    if (row >= 1 && row <= Count() && column >= 1 && column <= static_cast<int>(names.size()))
        rows[static_cast<std::size_t>(row - 1)][static_cast<std::size_t>(column - 1)] = value;
}

void OwnRows::Insert(int before)
{
    auto const place = before >= 1 && before <= Count() ? rows.begin() + before - 1 : rows.end();
    rows.insert(place, Row(names.size()));
}

void OwnRows::Delete(int row)
{
    if (row >= 1 && row <= Count())
        rows.erase(rows.begin() + row - 1);
}

void OwnRows::Move(std::vector<int> const& moved, int before)
{
    std::vector<Row> order;
    order.reserve(rows.size());
    auto const isMoved = [&](int row) { return std::ranges::binary_search(moved, row); };
    for (int row = 1; row <= Count() + 1; ++row) {
        if (row == before)
            for (int const each : moved)
                order.push_back(std::move(rows[static_cast<std::size_t>(each - 1)]));
        if (row <= Count() && !isMoved(row))
            order.push_back(std::move(rows[static_cast<std::size_t>(row - 1)]));
    }
    rows = std::move(order);
}
