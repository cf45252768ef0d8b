#pragma once

#include "platform/database/RowSource.h"
#include "platform/windows/controls/RowSelection.h"

#include <memory>
#include <set>
#include <vector>

// Which rows are selected, while rows come and go. They count from 1.
class SelectedRows final : private RowSelection::Rows {
public:
    explicit SelectedRows(std::unique_ptr<RowSource> const& rows)
        : all(rows)
    {
    }

    std::set<int> const& Get() const { return selected; }
    int Next(int after) const; // 0: none
    void Select(int row, bool isSelected);
    void Clear() { selected.clear(); }
    void Forget(); // where a range began, too
    void OnInserted(int row);
    void OnRemoved(int row);
    void MoveTo(int first, int count); // they were dragged there

    // What a person does with the mouse.
    void Press(int row, bool shift, bool control) { selection.Press(row - 1, shift, control); }
    void Choose(int row) { selection.Choose(row - 1); }

private:
    // RowSelection counts from 0.
    int Count() const override { return all->Count(); }
    RowSelection::Kind SelectionKind() const override { return RowSelection::Kind::extended; }
    bool IsSelected(int index) const override { return selected.contains(index + 1); }
    void SetSelected(int index, bool isSelected) override { Select(index + 1, isSelected); }
    void GiveFocus(int index) override { selection.SetFocus(index); }
    void Shift(int from, int by);

    std::unique_ptr<RowSource> const& all;
    std::set<int> selected;
    RowSelection selection { *this };
};
