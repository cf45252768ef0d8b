#include "platform/gridsheet/GridWindow.h"

#include "platform/CodePage.h"
#include "platform/database/RowStoring.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/dialogs/Dialogs.h"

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
    return IsWindow(window) && sameName(GetClassName(window), gridClass)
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
    }
    if (typing.OnMessage(message))
        return 0;
    return HandleRows(message, wParam, lParam);
}

void GridWindow::OnFocusChanged(bool gained, Window other)
{
    if (gained)
        TakeFocus(!IsChild(window, other));
    else
        currentCell.Leave(other);
}

void GridWindow::OnTimer(std::uintptr_t) { Pull(ScreenToClient(window, GetCursorPos())); }

void GridWindow::OnScrollBar(int bar, int code)
{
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
    bool const isTyping = field.IsChanged();
    auto const text = field.Text();
    auto const selectedText = SelectedText(field.GetEdit());
    currentCell.Close();
    model.reset();
    bands = Bands(std::move(gridsheet));
    auto const names = bands.ColumnNames();
    auto described = std::make_unique<OwnRows>(names);
    for (int row = 1; row <= Count(); ++row) {
        described->Insert(0);
        for (std::size_t i = 0; i < names.size(); ++i)
            described->Set(row, static_cast<int>(i) + 1, rows->Get(row, rows->ColumnOf(names[i])));
    }
    rows = std::move(described);
    bands.Bind(*rows);
    RowsChanged();
    if (!isTyping)
        return;
    Settle();
    typing.SetTold(text); // the parent knows of it
    field.Select({});
    field.InsertText(text);
    field.Select(selectedText);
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
    currentCell.Close();
    bands = Bands(wanted.Block(bands.Block().runtime));
    bands.Bind(*rows);
    if (choicesFrom)
        bands.LoadChoices(*choicesFrom);
    model = wanted;
    if (auto* const stored = StoredRows())
        stored->StoreIn(bands.Gridsheet().updateTable);
    RowsChanged();
}

void GridWindow::SetRows(std::unique_ptr<RowSource> wanted)
{
    Reset();
    rows = std::move(wanted);
    bands.Bind(*rows);
}

void GridWindow::ShowSamples(int count)
{
    Reset();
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
    notice = std::move(text);
    Redraw();
}

void GridWindow::Reset()
{
    notice.clear();
    currentCell.Close();
    rows->Clear();
    selected.Forget();
    current = {};
    if (auto* const joined = Detail()) // without a master there are no details
        joined->Reset();
    RowsChanged();
}

void GridWindow::Connect(Connection* database)
{
    connected = database ? database->shared_from_this() : nullptr;
    isConnected = true;
    if (connected)
        bands.LoadChoices(*connected); // criteria offer them before there are rows
    Reset();
}

bool GridWindow::Retrieve(
    Connection& connection, std::span<Value const> arguments, std::span<Condition const> conditions)
{
    auto const& gridsheet = bands.Gridsheet();
    RowRequest request { .select = gridsheet.select,
        .arguments = { arguments.begin(), arguments.end() },
        .conditions = { conditions.begin(), conditions.end() },
        .updateTable = gridsheet.updateTable };
    std::string reason;
    auto* const first = Master(); // whose rows lie in the same connection
    auto const database = first ? connection.shared_from_this() : connection.Renewed(reason);
    if (!database) {
        Reset();
        return connection.Fail(reason);
    }
    auto const columnsOfSelect = vmSelectedColumns(*database, gridsheet.select, reason);
    auto const asked = columnsOfSelect ? columnsOfSelect->arguments.size() : 0;
    if (first && first->StoredRows())
        request.master = { first->StoredRows(), first->current.row, links };
    else
        for (std::size_t i = asked; i < arguments.size() && i - asked < gridsheet.linkColumns.size(); ++i)
            request.common.emplace_back(gridsheet.linkColumns[i - asked], arguments[i]);
    auto retrieved = RowSet::Retrieve(*database, std::move(request), reason);
    if (!retrieved) {
        Reset();
        return connection.Fail(reason);
    }
    choicesFrom = database;
    bands.LoadChoices(*database);
    SetRows(std::move(retrieved));
    for (auto* const grid : Family())
        if (grid->connected)
            grid->connected = database;
    return true;
}

// Masters and details

void GridWindow::Join(GridWindow& second, ColumnPairs pairs)
{
    detailWindow = second.window;
    second.masterWindow = window;
    second.links = std::move(pairs);
}

std::vector<GridWindow*> GridWindow::Family()
{
    if (auto* const first = Master())
        return first->Family();
    auto* const second = Detail();
    return second ? std::vector { this, second } : std::vector { this };
}

bool GridWindow::IsChanged()
{
    auto* const second = Detail();
    return rows->IsChanged() || (second && second->IsChanged());
}

bool GridWindow::LeadsToDetails(int column) const
{
    auto const* const second = Detail();
    return second && std::ranges::any_of(second->links, [&](ColumnPair const& pair) {
        return rows->ColumnOf(pair.from) == column;
    });
}

void GridWindow::FollowLinks()
{
    auto* const second = Detail();
    if (leadsElsewhere && second && !second->field.IsChanged() && !second->IsChanged()) {
        leadsElsewhere = false;
        Notify(GridNotify::RowChanged);
    }
}

bool GridWindow::Update()
{
    auto const family = Family();
    if (!std::ranges::all_of(family, [](auto* grid) { return grid->typing.Apply(); }))
        return false;
    std::vector<RowSet*> sets;
    for (auto* const grid : family)
        if (auto* const stored = grid->StoredRows())
            sets.push_back(stored);
    if (sets.empty() && Count() == 0)
        return true;
    if (sets.empty()) {
        typing.Refuse("These rows come from no database.");
        return false;
    }
    auto const refused = StoreRows(sets);
    for (auto* const grid : family) {
        for (auto const& [set, row] : refused ? refused->returned : std::vector<StoringFailure::Row>())
            if (set == grid->rows.get())
                grid->RowCame(row);
        grid->currentCell.Refresh();
        grid->Redraw();
    }
    if (!refused) {
        family.front()->FollowLinks();
        return true;
    }
    auto* told = this;
    for (auto* const grid : family)
        if (refused->refused.row && refused->refused.rows == grid->rows.get()) {
            told = grid;
            if (grid->current.row != refused->refused.row
                && (!grid->Detail() || !grid->Detail()->IsChanged()))
                grid->EnterRow(refused->refused.row);
        }
    told->typing.Refuse(refused->reason);
    return false;
}

bool GridWindow::LeavesRows(unsigned buttons)
{
    auto* const second = Detail();
    if (!typing.Apply() || (second && !second->typing.Apply()))
        return false;
    if (!IsChanged())
        return true;
    int const answer = MessageBox(window, "There are changes that have not been saved. Save them now?",
        "Korvane", buttons | MB_ICONQUESTION, unsavedRows);
    return answer == IDYES ? Update() : answer == IDNO;
}

bool GridWindow::LeavesDetails()
{
    auto* const second = Detail();
    if (!second)
        return true;
    bool const leaves = second->LeavesRows(MB_YESNOCANCEL);
    if (leaves && second->IsChanged()) // or it would be asked for again
        second->Reset();
    return leaves;
}

void GridWindow::SetValue(int row, int column, Value const& value)
{
    rows->Set(row, column, value);
    currentCell.Refresh();
    Redraw();
}

// A row may be added before any were asked for. It belongs into the database all the same.
bool GridWindow::BeginWithoutRows()
{
    auto const& select = bands.Gridsheet().select;
    if (StoredRows() || !connected || Master() || Count() > 0 || select.empty())
        return true;
    std::string reason;
    auto const columnsOfSelect = vmSelectedColumns(*connected, select, reason);
    if (columnsOfSelect) {
        Condition const fitsNone { columnsOfSelect->columns.front().name, "=", {} };
        if (Retrieve(*connected, {}, { &fitsNone, 1 }))
            return true;
        reason = connected->Failure();
    }
    typing.Refuse(reason);
    return false;
}

bool GridWindow::InsertRow(int before)
{
    if (!BeginWithoutRows())
        return false;
    auto const* const first = Master();
    auto const* const stored = StoredRows();
    if (first && first->StoredRows()
        && !(stored && stored->BelongsTo(*first->StoredRows(), first->current.row))) {
        typing.Refuse("There is no row yet to which a new one could belong.");
        return false;
    }
    int const row = before >= 1 && before <= Count() ? before : Count() + 1;
    rows->Insert(before);
    RowCame(row);
    newRow = row;
    return true;
}

void GridWindow::RowCame(int row)
{
    selected.OnInserted(row);
    typing.OnInserted(row);
    current.row += current.row >= row;
    RowsChanged();
}

bool GridWindow::DeleteRow(int row)
{
    if (row < 1 || row > Count() || (row == current.row && !LeavesDetails()))
        return false;
    rows->Delete(row);
    newRow = 0;
    selected.OnRemoved(row);
    typing.OnRemoved(row, Count());
    current.row -= current.row > row || current.row > Count();
    RowsChanged();
    return true;
}

void GridWindow::RowsChanged()
{
    Redraw();
    if (!std::exchange(isStale, true))
        PostMessage(window, rowsChanged);
}
