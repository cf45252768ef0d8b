#include "platform/windows/controls/RowSelection.h"

#include "platform/windows/Messages.h"

#include <algorithm>

void RowSelection::OnInserted(int row)
{
    for (int* const kept : { &focus, &anchor })
        if (*kept >= row)
            ++*kept;
}

void RowSelection::OnRemoved(int row)
{
    for (int* const kept : { &focus, &anchor })
        if (*kept == row)
            *kept = -1;
        else if (*kept > row)
            --*kept;
}

void RowSelection::Choose(int row)
{
    if (rows.SelectionKind() != Kind::one)
        Select(0, rows.Count() - 1, false);
    else if (IsRow(focus))
        rows.SetSelected(focus, false);
    anchor = row;
    if (IsRow(row))
        rows.SetSelected(row, true);
    MoveFocusTo(IsRow(row) ? row : -1);
}

void RowSelection::Select(int first, int last, bool selected)
{
    if (first > last)
        std::swap(first, last);
    for (int row = std::max(first, 0); row <= std::min(last, rows.Count() - 1); ++row)
        if (rows.IsSelected(row) != selected)
            rows.SetSelected(row, selected);
}

void RowSelection::ExtendTo(int row)
{
    int const from = IsRow(anchor) ? anchor : row;
    Select(0, std::min(from, row) - 1, false);
    Select(std::max(from, row) + 1, rows.Count() - 1, false);
    Select(from, row);
    anchor = from;
    MoveFocusTo(row);
}

void RowSelection::AddTo(int row)
{
    anchor = IsRow(anchor) ? anchor : std::max(focus, 0);
    Select(anchor, row);
    MoveFocusTo(row);
}

void RowSelection::MoveFocusTo(int row) { rows.GiveFocus(row); }

bool RowSelection::Step(int row, bool shift, bool control)
{
    if (rows.Count() == 0)
        return false;
    row = std::clamp(row, 0, rows.Count() - 1);
    auto const kind = rows.SelectionKind();
    if (kind == Kind::toggled && shift) {
        AddTo(row);
        return true;
    }
    if (kind == Kind::toggled || (kind == Kind::extended && control && !shift)) {
        MoveFocusTo(row);
        return false;
    }
    if (row == focus && rows.IsSelected(row) && kind == Kind::one)
        return false;
    if (kind == Kind::extended && shift)
        ExtendTo(row);
    else
        Choose(row);
    return true;
}

bool RowSelection::TurnFocused(bool control)
{
    auto const kind = rows.SelectionKind();
    if (kind == Kind::one || !IsRow(focus))
        return false;
    rows.SetSelected(focus, !rows.IsSelected(focus) || (kind == Kind::extended && !control));
    anchor = focus;
    MoveFocusTo(focus);
    return true;
}

void RowSelection::Press(int row, bool shift, bool control)
{
    auto const kind = rows.SelectionKind();
    isTurned = kind == Kind::toggled || (kind == Kind::extended && control);
    if (kind == Kind::toggled && shift) {
        AddTo(row);
    } else if (isTurned) {
        anchor = row;
        rows.SetSelected(row, !rows.IsSelected(row));
        MoveFocusTo(row);
    } else if (kind == Kind::extended && shift) {
        ExtendTo(row);
    } else {
        Choose(row);
    }
}

void RowSelection::Pull(int row)
{
    if (isTurned || row == focus || !IsRow(row))
        return;
    if (rows.SelectionKind() == Kind::extended)
        ExtendTo(row);
    else
        Choose(row);
}

std::optional<int> RowForKey(int key, int from, int page, int count)
{
    switch (key) {
    case VK_UP:
        return from - 1;
    case VK_DOWN:
        return from + 1;
    case VK_PRIOR:
        return from - page;
    case VK_NEXT:
        return from + page;
    case VK_HOME:
        return 0;
    case VK_END:
        return count - 1;
    default:
        return {};
    }
}
