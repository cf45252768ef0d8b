#include "platform/gridsheet/GridsheetFunctions.h"

#include "platform/CodePage.h"
#include "platform/gridsheet/CriteriaDialog.h"
#include "platform/gridsheet/GridWindow.h"
#include "platform/values/Formats.h"
#include "platform/values/StoredDates.h"
#include "platform/windows/dialogs/DialogWindow.h"

#include <algorithm>

namespace {

// What went well is 1 for a script, and what did not -1.
Value Answer(bool isDone) { return std::int64_t { isDone ? 1 : -1 }; }
Value Answer(int number) { return std::int64_t { number }; }

GridWindow* Grid(ScriptCall const& call) { return GridWindow::Of(call.object.window); }

// Row 0 is the current one.
int RowOf(ScriptCall const& call, GridWindow const& grid)
{
    auto const row
        = static_cast<int>(std::clamp<std::int64_t>(call[0].Integer(), -1, grid.GetRows().Count() + 1));
    return row == 0 ? grid.Current().row : row;
}

// The rows that are there have to stay. What the same event asks for next would not fit to them.
Value Decline(ScriptCall const& call)
{
    call.event.Decline();
    return Answer(false);
}

// What the SELECT asks for and the script does not say.
std::vector<std::string> MissingArguments(Connection* connection, GridWindow const& grid, std::size_t known)
{
    std::string reason;
    auto selected = connection ? vmSelectedColumns(*connection, grid.GetBands().Gridsheet().select, reason)
                               : std::nullopt;
    if (!selected || selected->arguments.size() <= known)
        return {};
    return { selected->arguments.begin() + static_cast<std::ptrdiff_t>(known), selected->arguments.end() };
}

int Enter(ScriptCall const& call, GridWindow& grid, int row) // its number now
{
    int const present = grid.EnterRow(row);
    call.event.entered.push_back(call.object.window);
    return present;
}

// Whose current row the wanted rows belong to. Null: they stand for themselves, as those do that somebody
// searches for in a Gridsheet without a database.
GridWindow* LeaderOf(ScriptCall const& call)
{
    auto const& event = call.event;
    auto* leader = GridWindow::Of(event.object.window);
    if (!leader && std::ranges::count(event.entered, event.asked) > 0)
        leader = GridWindow::Of(event.asked);
    return leader && leader->StoredRows() && !call.arguments.empty() ? leader : nullptr;
}

Value SetTransObject(ScriptCall const& call)
{
    auto* const grid = Grid(call);
    auto const* const transaction = call.arguments[0].object;
    if (!grid || !transaction || transaction->typeCode != SystemType::Transaction)
        return Answer(false);
    return Answer(grid->Connect(call.connection));
}

Value Retrieve(ScriptCall const& call)
{
    auto* const grid = Grid(call);
    if (!grid || call.event.isDeclined)
        return Answer(false);
    std::vector<Value> values;
    for (auto const& argument : call.arguments)
        values.push_back(argument.value);
    bool const isDetail = !grid->GetBands().Gridsheet().linkColumns.empty();
    auto* const leading = LeaderOf(call);
    bool const isLate = leading && leading->Lead(*grid); // the row to which the others belong has gone
    if (!grid->LeavesRows(isLate || isDetail ? MB_YESNO : MB_YESNOCANCEL))
        return Decline(call);
    auto* const connection = grid->GetConnection();
    auto const criteria = isDetail ? std::optional(Criteria())
                                   : AskForCriteria(call.object.window, grid->GetBands(), connection,
                                       MissingArguments(connection, *grid, values.size()));
    if (!criteria) // where there are no rows yet, none have to stay
        return grid->GetRows().Count() > 0 ? Decline(call) : Answer(false);
    values.insert(values.end(), criteria->arguments.begin(), criteria->arguments.end());
    if (!connection || !grid->Retrieve(*connection, values, criteria->conditions)) {
        if (grid->IsConnected())
            grid->ShowFailure(connection, connection ? connection->Failure() : "");
        else
            grid->ShowNotice("A script has to call SetTransObject(sqlca) before it retrieves rows.");
        return Answer(false);
    }
    int const rows = grid->GetRows().Count();
    if (rows == 0 && !isDetail)
        grid->ShowNotice("There are no such rows.");
    if (rows > 0 && !isDetail)
        call.event.Note(call.object.window, ScriptEvent::found);
    if (rows > 0)
        Enter(call, *grid, 1);
    return Answer(rows);
}

Value Update(ScriptCall const& call) { return Answer(call.mayStore() && gsUpdate(call.object.window)); }

Value GetRow(ScriptCall const& call) { return Answer(gsGetCurrentCell(call.object.window).row); }

Value ScrollToRow(ScriptCall const& call)
{
    auto* const grid = Grid(call);
    int row = grid ? RowOf(call, *grid) : 0;
    if (row < 1 || row > grid->GetRows().Count())
        return Answer(false);
    bool const isNew = grid->IsNew(row), wasThere = grid->Current().row == row;
    if (!wasThere)
        row = Enter(call, *grid, row);
    bool const isThere = grid->Current().row == row;
    if (isThere) {
        if (isNew || !wasThere) // "Prior" in the first row takes the keyboard from nobody
            call.event.Note(call.object.window, isNew ? ScriptEvent::added : ScriptEvent::shown);
        return Answer(true);
    }
    if (isNew) // what is unsaved or refused keeps him where he is, and nobody needs the empty row
        gsDeleteRow(call.object.window, row);
    return Decline(call);
}

Value InsertRow(ScriptCall const& call)
{
    auto* const grid = Grid(call);
    if (!grid)
        return Answer(false);
    auto const count = grid->GetRows().Count();
    auto const before = call[0].Integer();
    if (!gsInsertRow(call.object.window, before >= 1 && before <= count ? static_cast<int>(before) : 0))
        return Answer(false);
    call.event.Note(call.object.window, ScriptEvent::shown);
    return Answer(before >= 1 && before <= count ? static_cast<int>(before) : count + 1);
}

Value DeleteRow(ScriptCall const& call)
{
    auto* const grid = Grid(call);
    int const row = grid ? RowOf(call, *grid) : 0;
    if (row < 1 || row > grid->GetRows().Count())
        return Answer(false);
    bool const wasCurrent = row == grid->Current().row;
    if (IsClickedTwice()) // the first click has deleted what was meant, and nobody has seen the next row
        return Answer(false);
    if (call[0].Integer() == 0 && !grid->IsCurrentRowMeant())
        return Answer(false);
    if (!gsDeleteRow(call.object.window, row))
        return Answer(false);
    call.event.Note(call.object.window, ScriptEvent::shown);
    if (wasCurrent)
        Enter(call, *grid, grid->Current().row);
    return Answer(true);
}

// As after a Retrieve that finds nothing.
Value Reset(ScriptCall const& call)
{
    auto* const grid = Grid(call);
    if (!grid || call.event.isDeclined)
        return Answer(false);
    if (!grid->LeavesRows(MB_YESNO))
        return Decline(call);
    gsReset(call.object.window);
    return Answer(true);
}

// With what is being typed: a menu item leaves the keyboard in the field.
Value GetItem(ScriptCall const& call)
{
    auto* const grid = Grid(call);
    gsAcceptText(call.object.window);
    call.event.asked = call.object.window;
    if (!grid)
        return {};
    auto const column = call[1].Text();
    if (grid->GetRows().Count() > 0 && grid->GetRows().ColumnOf(column) == 0)
        call.event.fault = FormatText("%s has no column \"%s\".", call.object.name, column);
    return gsGetItem(call.object.window, RowOf(call, *grid), column).value_or(Value());
}

// As scripts write it, however its column does.
Value GetItemDate(ScriptCall const& call)
{
    auto* const grid = Grid(call);
    auto const value = GetItem(call);
    for (auto const& column : grid ? grid->GetRows().Columns() : std::vector<RowSource::Column>())
        if (!column.dateForm.empty() && SameName(column.name, call[1].Text()))
            if (auto const date = ReadStoredDate(value.Text(), DateTimeKind::DateAndTime, column.dateForm))
                return PlainText(*date);
    return value;
}

Value Describe(ScriptCall const& call) { return gsDescribe(call.object.window, call[0].Text()); }

Value Modify(ScriptCall const& call) { return gsModify(call.object.window, call[0].Text()).value_or(""); }

constexpr ScriptFunction functions[] = {
    { "DeleteRow", 1, DeleteRow },
    { "Describe", 1, Describe },
    { "GetItemDate", 2, GetItemDate },
    { "GetItemDateTime", 2, GetItemDate },
    { "GetItemDecimal", 2, GetItem },
    { "GetItemNumber", 2, GetItem },
    { "GetItemString", 2, GetItem },
    { "GetItemTime", 2, GetItem },
    { "GetRow", 0, GetRow },
    { "InsertRow", 1, InsertRow },
    { "Modify", 1, Modify },
    { "Reset", 0, Reset },
    { "Retrieve", ScriptFunction::anyNumber, Retrieve },
    { "ScrollToRow", 1, ScrollToRow },
    { "SetTransObject", 1, SetTransObject },
    { "Update", 0, Update },
};

}

std::span<ScriptFunction const> GridsheetFunctions() { return functions; }
