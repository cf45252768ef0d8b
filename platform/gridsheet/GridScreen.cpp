#include "platform/gridsheet/GridWindow.h"

#include "platform/gridsheet/BandPainting.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/windows/CodePage.h"

#include <algorithm>

constexpr unsigned scrollPause = 50;
constexpr std::uintptr_t scrollTimer = 1;

// Place on the screen

AttributeBlock const* GridWindow::Band(std::string_view name) const
{
    auto const found = std::ranges::find(gridsheet.children, name, &AttributeBlock::name);
    return found == gridsheet.children.end() ? nullptr : &*found;
}

int GridWindow::HeightOf(std::string_view name) const
{
    auto const* const band = Band(name);
    return band ? band->height : 0;
}

// Bands are as wide as the window, and at least as wide as their objects.
int GridWindow::Width() const
{
    int width = GetClientRect(window).Width();
    for (auto const& band : gridsheet.children)
        for (auto const& object : band.children)
            width = std::max(
                width, object.typeCode == SystemType::Line ? object.width : object.x + object.width);
    return width;
}

Rect GridWindow::RowPlace(int row) const
{
    int const height = HeightOf("detail");
    int const top = HeightOf("header") + (row - 1 - vertical.Position()) * height;
    return RectAt({ -horizontal.Position(), top }, { Width(), height });
}

Rect GridWindow::CellPlace(Cell cell) const
{
    auto const* const block = ColumnBlock(cell.column);
    return block
        ? RectAt({ block->x, block->y }, { block->width, block->height }).Offset(RowPlace(cell.row).TopLeft())
        : Rect {};
}

void GridWindow::Arrange()
{
    auto const area = GetClientRect(window);
    int const detail = std::max(HeightOf("detail"), 1);
    isStale = false;
    vertical.Fit(Count(), std::max((area.Height() - HeightOf("header")) / detail, 1));
    horizontal.Fit(Width(), GetClientRect(window).Width());
    if (edited.row)
        field.Move(CellPlace(edited));
    Redraw();
}

void GridWindow::Settle()
{
    if (!isStale)
        return;
    Arrange();
    if (!field.IsOpen()) // its row may have gone
        ShowField();
}

void GridWindow::Scrolled()
{
    if (edited.row)
        field.Move(CellPlace(edited));
    Redraw();
}

void GridWindow::ScrollIntoView(int row)
{
    Settle();
    if (row > 0 && vertical.Reveal(row - 1, row))
        Scrolled();
}

std::string GridWindow::TextOf(int row, AttributeBlock const& block) const
{
    auto const& look = block.As<GridsheetFieldExtension>();
    if (look.column.empty())
        return block.text;
    auto const value = rows->GetText(row, rows->ColumnOf(look.column));
    auto const found = std::ranges::find(columns, &block, [](auto const& each) { return each.first; });
    return !value ? std::string() : found == columns.end() ? *value : found->second.TextOf(*value);
}

void GridWindow::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    FillRect(context, area, GetSysColorBrush(COLOR_WINDOW));
    if (auto const* const header = Band("header"))
        DrawBand(
            context, *header, RectAt({ -horizontal.Position(), 0 }, { Width(), header->height }),
            [&](AttributeBlock const& text) { return TextOf(1, text); }, false);
    auto const* const detail = Band("detail");
    if (!detail || detail->height <= 0)
        return;
    IntersectClipRect(context, { 0, HeightOf("header"), area.right, area.bottom });
    for (int row = vertical.Position() + 1; row <= Count(); ++row) {
        auto const place = RowPlace(row);
        if (place.top >= area.bottom)
            break;
        if (RectVisible(context, place))
            DrawBand(
                context, *detail, place, [&](AttributeBlock const& text) { return TextOf(row, text); },
                selected.contains(row));
    }
    if (pulled == Pulled::rows) {
        int const y = RowPlace(dropRow).top;
        FillRect(context, { 0, y - 1, area.right, y + 1 }, GetSysColorBrush(COLOR_WINDOWTEXT));
    }
}

// Mouse

int GridWindow::RowAt(int y) const
{
    int const fromTop = y - HeightOf("header");
    if (fromTop < 0)
        return 0;
    return std::min(vertical.Position() + fromTop / std::max(HeightOf("detail"), 1) + 1, Count() + 1);
}

int GridWindow::ColumnAt(int x, int row) const
{
    for (int column = 1; auto const* const block = ColumnBlock(column); ++column)
        if (auto const place = CellPlace({ row, column }); x >= place.left && x < place.right && block)
            return column;
    return 0;
}

void GridWindow::Press(Point at, unsigned keys)
{
    Settle();
    if (!HasFocus())
        SetFocus(window);
    int const row = RowAt(at.y);
    if (row < 1 || row > Count()) {
        Apply();
        return;
    }
    int const column = ColumnAt(at.x, row);
    auto const& marker = gridsheet.As<GridsheetExtension>().rowMarker;
    if (column && sameName(marker, ColumnBlock(column)->As<GridsheetFieldExtension>().column)) {
        if (Apply())
            PressMarker(row, keys);
    } else {
        if (!marker.empty())
            selected.clear();
        SetCurrent({ row, CanType(column) ? column : current.column });
        Redraw();
    }
    Notify(GridNotify::Clicked);
}

// A row that is selected already may be about to be dragged, with the others.
void GridWindow::PressMarker(int row, unsigned keys)
{
    bool const shift = keys & MK_SHIFT, control = keys & MK_CONTROL;
    if (shift || control || !selected.contains(row))
        selection.Press(row - 1, shift, control);
    if (shift || control)
        return;
    pressedRow = row;
    pulled = Pulled::pressed;
    SetCapture(window);
    SetTimer(window, scrollTimer, scrollPause);
}

void GridWindow::Pull(Point at)
{
    if (pulled == Pulled::nothing)
        return;
    auto const area = GetClientRect(window);
    int const by = at.y < HeightOf("header") ? -1 : at.y >= area.bottom ? 1 : 0;
    if (by && pulled == Pulled::rows && vertical.ScrollTo(vertical.Position() + by))
        Scrolled();
    int const row = std::max(RowAt(std::clamp(at.y, HeightOf("header"), area.bottom - 1)), 1);
    if (row != pressedRow)
        pulled = Pulled::rows;
    if (pulled == Pulled::rows && std::exchange(dropRow, row) != row)
        Redraw();
}

void GridWindow::Release(bool drops)
{
    auto const was = std::exchange(pulled, Pulled::nothing);
    if (was == Pulled::nothing)
        return;
    KillTimer(window, scrollTimer);
    if (GetCapture() == window)
        ReleaseCapture();
    Redraw();
    if (was == Pulled::pressed) {
        if (drops)
            selection.Choose(pressedRow - 1);
        return;
    }
    bool const isInside = selected.empty() || (dropRow > *selected.begin() && dropRow <= *selected.rbegin());
    if (drops && !isInside)
        MoveRows({ selected.begin(), selected.end() }, dropRow);
}

void GridWindow::MoveRows(std::vector<int> const& moved, int before)
{
    auto const above = static_cast<int>(std::ranges::lower_bound(moved, before) - moved.begin());
    int const first = before - above;
    CloseField();
    rows->Move(moved, before);
    auto const placeOf = [&](int row) {
        auto const place = std::ranges::lower_bound(moved, row);
        auto const passed = static_cast<int>(place - moved.begin());
        if (place != moved.end() && *place == row)
            return first + passed;
        return row - passed + (row >= before ? static_cast<int>(moved.size()) : 0);
    };
    if (current.row)
        current.row = placeOf(current.row);
    if (!selected.empty()) {
        selected.clear();
        for (std::size_t i = 0; i < moved.size(); ++i)
            selected.insert(first + static_cast<int>(i));
    }
    selection.SetAnchor(first - 1);
    ScrollIntoView(current.row);
    ShowField();
    Redraw();
    Notify(GridNotify::ContentsChanged);
}
