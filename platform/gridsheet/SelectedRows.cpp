#include "platform/gridsheet/SelectedRows.h"

int SelectedRows::Next(int after) const
{
    auto const next = selected.upper_bound(after);
    return next == selected.end() ? 0 : *next;
}

void SelectedRows::Select(int row, bool isSelected)
{
    if (row < 1 || row > Count())
        return;
    if (isSelected)
        selected.insert(row);
    else
        selected.erase(row);
}

void SelectedRows::Forget()
{
    selected.clear();
    selection.Clear();
}

void SelectedRows::OnInserted(int row)
{
    Shift(row, 1);
    selection.OnInserted(row - 1);
}

void SelectedRows::OnRemoved(int row)
{
    selected.erase(row);
    Shift(row, -1);
    selection.OnRemoved(row - 1);
}

void SelectedRows::MoveTo(int first, int count)
{
    if (!selected.empty()) {
        selected.clear();
        for (int row = first; row < first + count; ++row)
            selected.insert(selected.end(), row);
    }
    selection.SetAnchor(first - 1);
}

void SelectedRows::Shift(int from, int by)
{
    auto const first = selected.lower_bound(from);
    std::vector<int> const shifted(first, selected.end());
    selected.erase(first, selected.end());
    for (int const row : shifted)
        selected.insert(selected.end(), row + by);
}
