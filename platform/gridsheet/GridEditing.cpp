#include "platform/gridsheet/GridWindow.h"

#include "platform/windows/CodePage.h"

#include <algorithm>

// The current cell

AttributeBlock const* GridWindow::ColumnBlock(int column) const
{
    auto const* const detail = Band("detail");
    for (auto const& [block, editor] : columns)
        if (detail && block >= detail->children.data()
            && block < detail->children.data() + detail->children.size()
            && rows->ColumnOf(block->As<GridsheetFieldExtension>().column) == column)
            return block;
    return nullptr;
}

bool GridWindow::CanType(int column) const
{
    auto const* const block = ColumnBlock(column);
    return block && block->tabOrder > 0;
}

std::vector<int> GridWindow::TypedColumns() const
{
    std::vector<std::pair<int, int>> order;
    for (auto const& [block, editor] : columns)
        if (block->tabOrder > 0)
            order.emplace_back(block->tabOrder, rows->ColumnOf(block->As<GridsheetFieldExtension>().column));
    std::ranges::stable_sort(order, {}, &std::pair<int, int>::first);
    std::vector<int> typedColumns;
    for (auto const& [place, column] : order)
        typedColumns.push_back(column);
    return typedColumns;
}

void GridWindow::SetCurrent(Cell cell)
{
    cell.row = std::clamp(cell.row, 0, Count());
    if (cell == current) {
        ScrollIntoView(current.row);
        return;
    }
    if (!Apply())
        return;
    bool const isOtherRow = std::exchange(current, cell).row != cell.row;
    ScrollIntoView(current.row);
    ShowField();
    Redraw();
    Notify(GridNotify::CellChanged);
    if (isOtherRow)
        Notify(GridNotify::RowChanged);
}

bool GridWindow::HasFocus() const
{
    Window const focus = GetFocus();
    return focus && (focus == window || IsChild(window, focus));
}

void GridWindow::ShowField()
{
    if (std::exchange(isSettingField, true))
        return;
    if (current.row == 0 && Count() > 0 && HasFocus())
        if (auto const typedColumns = TypedColumns(); !typedColumns.empty())
            current = { 1, typedColumns.front() };
    bool const hasFocus = HasFocus();
    if (field.IsOpen() && hasFocus)
        SetFocus(window);
    CloseField();
    if (hasFocus && current.row > 0 && CanType(current.column)) {
        auto const* const block = ColumnBlock(current.column);
        auto const& editor
            = std::ranges::find(columns, block, [](auto const& each) { return each.first; })->second;
        edited = current;
        typed = editor.TextOf(rows->GetText(current.row, current.column).value_or(""));
        field.Open(CellPlace(current), editor, typed, true);
        field.Focus();
    }
    isSettingField = false;
}

void GridWindow::RefreshField()
{
    if (!field.IsOpen() || field.IsChanged())
        return;
    auto const* const block = ColumnBlock(edited.column);
    typed = TextOf(edited.row, *block);
    if (typed != field.Text())
        field.SetText(typed);
}

void GridWindow::CloseField()
{
    field.Close();
    edited = {};
}

bool GridWindow::Apply()
{
    if (!field.IsChanged())
        return true;
    auto const* const block = ColumnBlock(edited.column);
    auto const& editor
        = std::ranges::find(columns, block, [](auto const& each) { return each.first; })->second;
    auto const value = editor.ValueOf(field.Text());
    field.SetUnchanged(); // what follows may come back to this point
    rows->SetText(edited.row, edited.column, value);
    Notify(GridNotify::ContentsChanged);
    return true;
}

void GridWindow::OnFieldUsed()
{
    if (isSettingField || !field.IsOpen())
        return;
    auto const text = field.Text();
    if (text == typed)
        return;
    bool const begins = typed == TextOf(edited.row, *ColumnBlock(edited.column));
    typed = text;
    if (begins)
        Notify(GridNotify::TypingBegins);
    Notify(GridNotify::Typed);
}

void GridWindow::OnFieldLeft()
{
    if (isSettingField)
        return;
    Apply();
    CloseField();
    Redraw();
    Notify(GridNotify::FocusLost);
}

// Keys

bool GridWindow::OnKey(int key)
{
    bool const shift = IsDown(VK_SHIFT), control = IsDown(VK_CONTROL), alt = IsDown(VK_MENU);
    Settle();
    switch (key) {
    case VK_TAB:
        if (!control && !alt)
            StepCell(shift ? -1 : 1);
        return !control && !alt;
    case VK_RETURN:
        OnReturn();
        return true;
    case VK_ESCAPE:
        field.SetUnchanged();
        RefreshField();
        return true;
    case VK_UP:
    case VK_DOWN:
        if (alt && !gridsheet.As<GridsheetExtension>().rowMarker.empty())
            MoveRowBy(key == VK_UP ? -1 : 1);
        else if (alt)
            return false;
        else
            StepRows(key == VK_UP ? -1 : 1);
        return true;
    case VK_PRIOR:
    case VK_NEXT: {
        int const page = std::max(
            (GetClientRect(window).Height() - HeightOf("header")) / std::max(HeightOf("detail"), 1) - 1, 1);
        StepRows(key == VK_PRIOR ? -page : page);
        return true;
    }
    case VK_HOME:
    case VK_END:
        if (control)
            StepRows(key == VK_HOME ? -Count() : Count());
        return control;
    }
    return false;
}

void GridWindow::StepCell(int direction)
{
    auto const order = TypedColumns();
    if (order.empty())
        return;
    auto const found = std::ranges::find(order, current.column) - order.begin() + direction;
    auto const count = static_cast<std::ptrdiff_t>(order.size());
    Cell next { current.row, 0 };
    if (found < 0 || found >= count)
        next.row += direction;
    next.column = order[static_cast<std::size_t>(found < 0 ? count - 1 : found >= count ? 0 : found)];
    if (next.row >= 1 && next.row <= Count())
        SetCurrent(next);
    else if (Apply())
        SendMessage(GetParent(window), WM_NEXTDLGCTL, direction < 0);
}

void GridWindow::StepRows(int by)
{
    if (Count() > 0)
        SetCurrent({ std::clamp(current.row + by, 1, Count()), current.column });
}

void GridWindow::OnReturn()
{
    auto const& wanted = gridsheet.As<GridsheetExtension>().returnColumn;
    int const column = wanted.empty() ? current.column : rows->ColumnOf(wanted);
    auto const order = TypedColumns();
    bool const liesAhead = std::ranges::find(order, current.column) < std::ranges::find(order, column);
    if (!Apply()) // the parent may add a row for what was typed in the last one
        return;
    SetCurrent({ std::min(current.row + !liesAhead, Count()), column });
}

void GridWindow::MoveRowBy(int by)
{
    int const to = current.row + by;
    if (to >= 1 && to <= Count() && Apply())
        MoveRows({ current.row }, by < 0 ? to : to + 1);
}
