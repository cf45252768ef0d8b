/*
 * Runs the window that shows rows of values, and keeps selection, typing, tracked row numbers and
 * screen in step with its row source. Rows inserted or deleted by message pass through RowCame and
 * RowWent, which renumber whatever refers to a row; Reset forgets it all. Each of them ends in
 * RowsChanged, which repaints and posts a message, so that Settle can bring bars and field up to
 * date later. New bands and new rows have to be bound to each other.
 */
#include "platform/gridsheet/GridWindow.h"

#include "platform/CodePage.h"
#include "platform/windows/controls/ControlClasses.h"

#include <algorithm>

namespace {

constexpr unsigned rowsChanged = WM_USER; // posted once for any number of changes

ControlClass const registered { gridClass, Control::Procedure<GridWindow>, CS_DBLCLKS, IDC_ARROW };

}

GridWindow::GridWindow(Window owner, CreateStruct const& create)
    : Control(owner)
    , vertical(
          window, SB_VERT, create.style & WS_VSCROLL ? Scrolling::Bar::whenNeeded : Scrolling::Bar::never)
    , horizontal(
          window, SB_HORZ, create.style & WS_HSCROLL ? Scrolling::Bar::whenNeeded : Scrolling::Bar::never)
    , isLive((create.style & GS_LIVESCROLL) != 0)
{
}

GridWindow* GridWindow::Of(Window window)
{
    // A kept handle may outlive its window, so IsWindow comes first. The record is read as a
    // Control, and only the class name tells that the cast holds.
    return IsWindow(window) && SameName(GetClassName(window), gridClass)
        ? static_cast<GridWindow*>(RecordAt<Control>(GetWindowLong(window, GWL_CONTROL)))
        : nullptr;
}

LRESULT GridWindow::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        return currentCell.Create(shared_from_this()) ? 0 : -1;
    case rowsChanged:
        Settle();
        return 0;
    case WM_NEXTDLGCTL:
        StepCell(wParam ? -1 : 1);
        return 0;
    case WM_GETDLGCODE:
        return wParam == VK_ESCAPE ? 0 : DLGC_WANTALLKEYS;
    case WM_CLOSE: // by the button in its own title bar
        return Close(WithFollowers()) ? Control::Handle(message, wParam, lParam) : 0;
    }
    if (typing.OnMessage(message)) { // told what is wrong with the current cell
        ScrollToCurrent();
        return 0;
    }
    return HandleRows(message, wParam, lParam);
}

void GridWindow::OnFocusChanged(bool gained, Window other)
{
    if (gained)
        TakeFocus(!IsChild(window, other));
    else
        currentCell.Leave(other);
}

// Mouse messages come only while the mouse moves; the timer repeats the pull for one that is held
// still.
void GridWindow::OnTimer(std::uintptr_t) { Pull(ScreenToClient(window, GetCursorPos())); }

void GridWindow::OnScrollBar(int bar, int code)
{
    // A change of rows may still wait in the queue, and the bar needs the present state before it
    // moves.
    Settle();
    if (bar == SB_HORZ) {
        if (horizontal.OnScroll(code, GetTextMetrics(font).averageWidth))
            Scrolled();
    } else if ((isLive || code != SB_THUMBTRACK) && vertical.OnScroll(code)) {
        RowsScrolled();
    }
}

bool GridWindow::OnMouseWheel(int lines)
{
    Settle();
    // Positive `lines` lead towards the first row: from position 10, 3 lines go to 7.
    if (!places.IsOneAtATime() && vertical.ScrollTo(vertical.Position() - lines))
        Scrolled();
    return true;
}

LRESULT GridWindow::HandleRows(unsigned message, WPARAM wParam, LPARAM lParam)
{
    int const row = static_cast<int>(wParam);
    switch (message) {
    case GridMessage::InsertRow:
        return InsertRow(static_cast<int>(lParam));
    case GridMessage::DeleteRow:
        return DeleteRow(row);
    case GridMessage::RowCount:
        return Count();
    case GridMessage::Reset:
        Reset();
        return 1;
    case GridMessage::SelectCurrentRow:
        selected.Select(current.row, true);
        Redraw();
        return 1;
    case GridMessage::SelectRow:
        if (row == 0)
            selected.Clear();
        selected.Select(row, lParam != 0);
        Redraw();
        return 1;
    case GridMessage::NextSelectedRow:
        return selected.Next(row);
    case GridMessage::AcceptText:
        return typing.Apply();
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

// Rows

void GridWindow::Describe(AttributeBlock gridsheet)
{
    // Typing is set aside before bands and rows are replaced, and taken up again once they are
    // bound.
    auto const goOnTyping = typing.Interrupt();
    model.reset();
    bands = Bands(std::move(gridsheet));
    auto const names = bands.ColumnNames();
    auto described = std::make_unique<OwnRows>(names);
    // Values are carried over by column name, as column numbers may differ. `rows` stays the old
    // source until the loop ends, since Count() and Get read it.
    for (int row = 1; row <= Count(); ++row) {
        described->Insert(0);
        for (std::size_t i = 0; i < names.size(); ++i)
            described->Set(row, static_cast<int>(i) + 1, rows->Get(row, rows->ColumnOf(names[i])));
    }
    rows = std::move(described);
    bands.Bind(*rows);
    RowsChanged();
    goOnTyping();
}

GridsheetModel GridWindow::Model() const
{
    auto shown = model ? *model : GridsheetModel(bands.Block());
    shown.columns.clear();
    for (auto& column : rows->Columns())
        shown.columns.push_back({ std::move(column.name), std::move(column.type) });
    return shown;
}

void GridWindow::Show(GridsheetModel const& wanted)
{
    auto const goOnTyping = typing.Interrupt();
    bands = Bands(wanted.Block(bands.Block().runtime));
    bands.Bind(*rows);
    if (choicesFrom)
        LoadChoices(*choicesFrom);
    model = wanted;
    if (auto* const stored = StoredRows())
        stored->StoreIn(bands.Gridsheet().updateTable);
    RowsChanged();
    goOnTyping();
}

void GridWindow::SetRows(std::unique_ptr<RowSource> wanted)
{
    // Reset works on the old rows, so it comes before they are replaced.
    Reset();
    rows = std::move(wanted);
    bands.Bind(*rows);
}

void GridWindow::LoadChoices(Connection& database)
{
    choicesFrom = database.shared_from_this();
    choicesVersion = database.Version();
    bands.LoadChoices(database);
    Redraw();
}

void GridWindow::ForgetRows() { SetRows(std::make_unique<OwnRows>(bands.ColumnNames())); }

void GridWindow::ShowSamples(int count)
{
    Reset();
    // Rows go in without RowsChanged: Reset has called it, and its posted message is handled only
    // after this loop.
    for (int row = 1; row <= count; ++row) {
        rows->Insert(0);
        for (auto const& name : bands.ColumnNames()) {
            int const column = rows->ColumnOf(name);
            if (auto const* const shown = bands.FindColumn(column))
                rows->Set(row, column, shown->content->Sample());
        }
    }
}

void GridWindow::ShowNotice(std::string text)
{
    if (Count() > 0)
        Reset();
    // Set after Reset, which clears the notice too.
    notice = std::move(text);
    Redraw();
}

void GridWindow::ShowFailure(Connection const* database, std::string reason)
{
    ShowNotice(database ? reason + "\n\nDatabase: " + database->File() : "No database is open.");
}

void GridWindow::Reset()
{
    notice.clear();
    typing.GoTo({});
    rows->Clear();
    selected.Forget();
    ClearDetails();
    RowsChanged();
}

void GridWindow::SetValue(int row, int column, Value const& value)
{
    rows->Set(row, column, value);
    currentCell.Refresh();
    Redraw();
}

static constexpr char onlyForReading[]
    = "These rows can only be read: they have no key here by which they could be found again.";

bool GridWindow::InsertRow(int before)
{
    if (!BeginWithoutRows())
        return false;
    if (rows->AreForReading())
        return typing.Decline(onlyForReading);
    if (auto const reason = WhyNoNewRows(); !reason.empty())
        return typing.Decline(reason);
    // A place outside 1 to Count() means the end: with 5 rows, 0 gives row 6. Worked out before
    // Insert raises the count.
    int const row = before >= 1 && before <= Count() ? before : Count() + 1;
    rows->Insert(before);
    RowCame(row);
    if (current.row == 0)
        EnterRow(row);
    // Set after RowCame, which would take it for a row pushed down and add 1.
    newRow = row;
    return true;
}

void GridWindow::RowCame(int row)
{
    selected.OnInserted(row);
    typing.OnInserted(row);
    // The comparison counts as 0 or 1: with a row inserted at 3, a tracked 3 becomes 4 and 2
    // stays. So does 0, for no row.
    for (int* const each : trackedRows)
        *each += *each >= row;
    RowsChanged();
}

bool GridWindow::DeleteRow(int row)
{
    // Changed details may belong to another row than the current one. Then this row goes without a
    // question about them, and Enter leads to theirs at the end.
    int const waiting = row == current.row ? RowOfChangedDetails() : 0;
    bool const areOthers = waiting != 0 && waiting != row;
    // LeavesDetails takes `row` by reference, as storing can make rows go: the number may change,
    // or become 0. So the range is checked before the call, and 0 once more after it.
    if (row < 1 || row > Count() || (row == current.row && !areOthers && !LeavesDetails(row)))
        return false;
    if (row == 0) // it went with what was stored
        return true;
    if (rows->AreForReading())
        return typing.Decline(onlyForReading);
    if (BelongsElsewhere())
        return typing.Decline("These rows belong to another one. Go back to it to delete them.");
    rows->Delete(row);
    RowWent(row);
    // Asked again, since `waiting` is one too high if its row came after the deleted one.
    if (areOthers)
        Enter({ RowOfChangedDetails(), current.column }, true);
    return true;
}

void GridWindow::RowWent(int row)
{
    selected.OnRemoved(row);
    typing.OnRemoved(row, Count());
    // With row 3 gone, a tracked 3 becomes 0, 5 becomes 4 and 2 stays.
    for (int* const each : trackedRows)
        *each = *each == row ? 0 : *each - (*each > row);
    if (Count() == 0)
        ClearDetails();
    RowsChanged();
}

void GridWindow::DropGoneRows()
{
    auto* const stored = StoredRows();
    bool isOther = false; // row that is the current one now
    for (int const row : stored ? stored->TakeGone() : std::vector<int>()) {
        // Compared before RowWent, which may renumber the current cell.
        isOther |= row == current.row;
        RowWent(row);
    }
    if (isOther)
        EnterRow(current.row);
}

void GridWindow::RowsChanged()
{
    Release(false); // who drags rows would move them to the place of another one
    Redraw();
    // The exchange gives the former mark, so nothing is posted while it is still set.
    if (!std::exchange(isStale, true))
        PostMessage(window, rowsChanged);
}
