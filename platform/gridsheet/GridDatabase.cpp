/*
 * Ties a grid to a connection, fetches its rows and stores them together with those of its master
 * or detail. Connect settles the connection, the choices and the columns, Retrieve brings the
 * rows, and Update stores the whole family at once or leads to the value that was refused. A
 * master and its detail share one connection and one storing, while a leader and its followers are
 * stored one after another. Where rows are to be left, typed text is applied first, then one
 * question covers all grids, and only after it are changes stored or dropped.
 */
#include "platform/CodePage.h"
#include "platform/database/RowStoring.h"
#include "platform/database/SelectArguments.h"
#include "platform/gridsheet/GridWindow.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <algorithm>
#include <utility>

// Rows that come from a database, and the masters and details among them

bool GridWindow::Connect(Connection* database)
{
    // Compared with the connection that was named, not with the one in use: Retrieve may have put
    // a renewed one into connected, and the same call would then throw the rows away.
    if (isConnected && database && named.get() == database)
        return true; // its rows stay, and what was typed into them
    if (!LeavesRows(MB_YESNOCANCEL))
        return false;
    // Set for a null database, too: it ends the connection and forgets the rows, and although
    // false is returned, the grid counts as connected by a script.
    isConnected = true;
    connected = named = database ? database->shared_from_this() : nullptr;
    if (connected) { // criteria are asked for before there are rows
        LoadChoices(*connected);
        std::string reason;
        // A SELECT that cannot be read declares no columns here, and its reason is dropped;
        // Retrieve reads it again and reports it.
        auto given
            = vmSelectedColumns(*connected, bands.Gridsheet().select, reason).value_or(SelectedColumns());
        FindDateForms(*connected, given);
        for (auto const& column : given.columns)
            bands.Declare(DeclaredColumn(column));
    }
    ForgetRows();
    return connected != nullptr;
}

static bool IsSameColumn(SelectedColumns const& selected, std::string_view name, SelectedColumn const& other)
{
    return std::ranges::any_of(selected.columns, [&](SelectedColumn const& column) {
        // The name is the one in the result, table and column are where it comes from. A column
        // shown as "buyer" is found by that name only if its origin agrees as well.
        return SameName(column.name, name) && column.table == other.table && column.column == other.column;
    });
}

// A new row gets a key of its own beside the list of its own table, or of one that refers to it. Else it
// begins with the key that all have in common: at worst it is refused, and never becomes somebody else's.
static bool AreOfOther(Connection& database, RowSet const& leading, std::string const& table)
{
    auto const& tables = leading.Selected().tables;
    // A leader that only shows rows has no table to update, so the first table of its SELECT
    // stands in for it.
    auto const leader = leading.Updated().table || tables.empty()
        ? leading.Updated()
        : UpdatedTable(database, leading.Selected(), tables.front(), {}); // it takes no changes
    // If the leader lists orders, which refer to customers, a form for customers is not of
    // another: false. If it lists customers and the form is for orders, the result is true.
    return !SameName(leader.name, table) && !(leader.table && RefersTo(*leader.table, table));
}

// Forms give their details only what joins them to their master. What else their SELECT asks for is left out.
std::string GridWindow::LeftOutArgument(
    Connection& database, SelectedColumns const& columns, std::span<Value const> given) const
{
    auto const* const first = Master();
    // Compared as plain text, so a number and a text that read alike are equal, and so are a
    // missing value and an empty text.
    auto const isOfMaster = [&](Value const& value, ColumnPair const& link) {
        return PlainText(value)
            == PlainText(gsGetItem(masterWindow, first->current.row, link.from).value_or(Value()));
    };
    // Only the exact link values of the master's current row are looked into. One value more or a
    // different one means that the caller chose the arguments himself, and nothing is held against
    // them.
    if (!first || links.empty() || columns.arguments.empty() || !std::ranges::equal(given, links, isOfMaster))
        return {};
    std::string reason;
    auto const ofMaster
        = vmSelectedColumns(database, first->bands.Gridsheet().select, reason).value_or(SelectedColumns());
    auto const joins = [&](std::string const& argument) { // it may be compared with the master's own column
        auto const compared = ComparedWith(database, bands.Gridsheet().select, argument);
        return compared && std::ranges::any_of(links, [&](ColumnPair const& link) {
            return IsSameColumn(columns, link.to, *compared) || IsSameColumn(ofMaster, link.from, *compared);
        });
    };
    // With a link on order_id, a SELECT that compares order_id with :id and year with :year passes
    // the first argument and returns the second.
    auto const other = std::ranges::find_if_not(columns.arguments, joins);
    return other == columns.arguments.end() ? std::string() : *other;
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
    // A detail has to stay in the connection it is given, since it is stored together with its
    // master; others may go on in a renewed one.
    auto const database = first ? connection.shared_from_this() : connection.Renewed(reason);
    if (!database) {
        ForgetRows();
        // Failures are noted at the connection that the caller passed, as that is the one he asks.
        // The rows are forgotten on each of these ways out, so false means that there are none.
        return connection.Fail(reason);
    }
    auto const columnsOfSelect = vmSelectedColumns(*database, gridsheet.select, reason);
    auto const asked = columnsOfSelect ? columnsOfSelect->arguments.size() : 0;
    auto const leftOut
        = columnsOfSelect ? LeftOutArgument(*database, *columnsOfSelect, arguments) : std::string();
    if (!leftOut.empty()) {
        ForgetRows();
        return connection.Fail("Its SELECT asks for arguments: " + leftOut);
    }
    // A master with stored rows supplies the link values from its current row. Otherwise the
    // arguments left over by the SELECT do: with 1 asked for and 5, 7, 8 given, the link columns a
    // and b get 7 and 8.
    if (first && first->StoredRows())
        request.master = { first->StoredRows(), first->current.row, links };
    else
        for (std::size_t i = asked; i < arguments.size() && i - asked < gridsheet.linkColumns.size(); ++i)
            request.common.emplace_back(gridsheet.linkColumns[i - asked], arguments[i]);
    auto const* const leader = Of(leaderWindow);
    if (auto const* const leading = leader ? leader->StoredRows() : nullptr)
        request.areOfOther = AreOfOther(*database, *leading, request.updateTable);
    auto retrieved = RowSet::Retrieve(*database, std::move(request), reason);
    if (!retrieved) {
        ForgetRows();
        return connection.Fail(reason);
    }
    LoadChoices(*database);
    SetRows(std::move(retrieved));
    // The others in the family change over to the same connection, but one that was never
    // connected stays so.
    for (auto* const grid : Family())
        if (grid->connected)
            grid->connected = database;
    return true;
}

void GridWindow::Join(GridWindow& second, ColumnPairs pairs)
{
    detailWindow = second.window;
    second.masterWindow = window;
    second.links = std::move(pairs);
}

std::vector<GridWindow*> GridWindow::Family()
{
    // A detail answers for its master, so both give the same list with the master in front. Update
    // relies on that order.
    if (auto* const first = Master())
        return first->Family();
    auto* const second = Detail();
    return second ? std::vector { this, second } : std::vector { this };
}

bool GridWindow::IsChanged()
{
    auto* const second = Detail();
    // Typed text counts only in rows from a database. A detail is included but a master is not, so
    // whoever wants to know about both asks the master.
    return rows->IsChanged() || (StoredRows() && field.IsChanged()) || (second && second->IsChanged());
}

bool GridWindow::IsUnstored() const
{
    auto const* const stored = StoredRows();
    return stored && current.row > 0 && stored->Held().IsNew(stored->Held().NumberAt(current.row));
}

bool GridWindow::BelongsElsewhere() const
{
    auto const* const first = Master();
    auto const* const stored = StoredRows();
    // True also for a detail that has no stored rows yet while its master has; false when the
    // master's own rows come from no database.
    return first && first->StoredRows()
        && !(stored && stored->BelongsTo(*first->StoredRows(), first->current.row));
}

// They belong to a row of a master or leader.
std::string GridWindow::WhyNoNewRows() const
{
    auto* const first = Master();
    auto const* const leader = Of(leaderWindow);
    auto const* const stored = StoredRows();
    // A master is certain here, because BelongsElsewhere is false without one. This comes first,
    // as the next refusal would also apply but would not tell him what to do.
    if (BelongsElsewhere() && first->RowOfChangedDetails() > 0)
        return "The changes to these rows have to be saved first.";
    bool const isLinked = !bands.Gridsheet().linkColumns.empty();
    auto const* const leading = leader ? leader->StoredRows() : nullptr;
    // Beside the list of the same table: whom somebody looked for there in vain is new.
    bool const isForm = leading && stored && stored->Updated().table
        && SameName(leading->Updated().name, stored->Updated().name)
        && (!isLinked || stored->HaveCommonKey());
    if (BelongsElsewhere() || (leader && leader->current.row == 0 && !isForm))
        return "There is no row yet to which a new one could belong.";
    if (leader && leader->IsUnstored() && isLinked)
        return "The row to which a new one would belong has to be saved first.";
    return {};
}

bool GridWindow::AreDetailsChanged()
{
    auto* const second = Detail();
    return (second && second->IsChanged())
        || std::ranges::any_of(Followers(), [](auto* grid) { return grid->IsChanged(); });
}

int GridWindow::RowOfChangedDetails()
{
    auto* const second = Detail();
    auto const *const stored = StoredRows(), *const details = second ? second->StoredRows() : nullptr;
    // The details keep the number of their master's row, and its present place is looked up. It
    // can differ from the current row while changed details are held in sight.
    return stored && details && second->IsChanged() ? stored->Held().PlaceOf(details->GetMaster().number) : 0;
}

void GridWindow::ClearDetails()
{
    if (auto* const joined = Detail())
        joined->Reset();
    for (auto* const grid : Followers())
        if (grid->Count() > 0 || grid->IsChanged()) // they may lead each other
            grid->Reset();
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
    if (leadsElsewhere && second && !second->IsChanged()) {
        // Cleared before the parent is told, so that a call which comes back here does not tell it
        // again.
        leadsElsewhere = false;
        Notify(GridNotify::RowChanged);
    }
}

bool GridWindow::Update()
{
    // All typed text is taken over before anything is stored; the first refusal ends it with the
    // database untouched.
    auto const family = Family();
    if (!std::ranges::all_of(family, [](auto* grid) { return grid->typing.Apply(); }))
        return false;
    std::vector<RowSet*> sets;
    for (auto* const grid : family)
        if (auto* const stored = grid->StoredRows())
            sets.push_back(stored);
    if (sets.empty() && Count() == 0)
        return true;
    if (sets.empty())
        return typing.Decline("These rows come from no database.");
    // Has to be read now: once stored, the row is no longer new.
    bool const wasUnstored = IsUnstored();
    auto const refused = StoreRows(sets);
    for (auto* const grid : family)
        if (grid->connected && grid->StoredRows())
            grid->connected = grid->StoredRows()->Held().GetConnection().shared_from_this();
    // Backwards through the family, so a detail drops its rows before its master does.
    std::for_each(family.rbegin(), family.rend(), [](auto* grid) { grid->DropGoneRows(); });
    for (auto* const grid : family) {
        for (auto const& [set, row] : refused ? refused->returned : std::vector<StoringFailure::Row>())
            if (set == grid->rows.get())
                grid->RowCame(row);
        grid->currentCell.Refresh();
        grid->Redraw();
    }
    if (!refused) {
        family.front()->FollowLinks();
        if (wasUnstored && !followers.empty() && !AreDetailsChanged()) // they can refer to it now
            Notify(GridNotify::RowChanged);
        return true;
    }
    // A deleted row that has to stay needs no mending: he types on where he was, and sees it if he has not
    // gone to work on another one.
    bool const comesIntoSight = !refused->isBack || !family.front()->IsChanged();
    // GoToRefused is called before isBack is looked at, so a deleted row that came back is shown
    // but not treated as a typing error; its reason is declined below.
    for (auto* const grid : family)
        if ((comesIntoSight || grid->current.row == 0) && refused->refused.row
            && refused->refused.rows == grid->rows.get()
            && grid->GoToRefused({ refused->refused.row, refused->column }) && !refused->isBack)
            return grid->typing.Refuse(refused->reason);
    return typing.Decline(refused->reason);
}

// The value that is to blame, if it can be typed. Changed details of another row stay in sight meanwhile:
// they cannot be stored before. False: nothing has come into sight that he could mend.
bool GridWindow::GoToRefused(Cell cell)
{
    bool const isOther = current.row != cell.row;
    if (isOther && !AreDetailsChanged()) {
        EnterRow(cell.row);
    } else if (isOther && Detail() && std::ranges::none_of(Followers(), &GridWindow::IsChanged)) {
        // The details still belong to the former row. FollowLinks makes up for the message to the
        // parent once they are stored.
        leadsElsewhere = true;
        Enter({ cell.row, current.column }, false);
    }
    if (current.row == cell.row && std::ranges::count(bands.TypedColumns(), cell.column) > 0)
        SetCurrent(cell);
    // If row 4 is current and the refused column cannot be typed in, nothing new is seen and the
    // result is false. Coming from row 4 to row 7 is enough for true, even without the column.
    return current == cell || (current.row == cell.row && (isOther || !IsWindowVisible(window)));
}

bool GridWindow::Leave(std::vector<GridWindow*> const& grids, unsigned buttons)
{
    for (auto* const grid : grids)
        for (auto* const each : grid->Family())
            if (!each->typing.Apply())
                return false;
    return AskToStore(grids, buttons);
}

bool GridWindow::Close(std::vector<GridWindow*> const& grids)
{
    for (auto* const grid : grids)
        for (auto* const each : grid->Family())
            each->typing.ApplyUnlessRefused();
    return AskToStore(grids, MB_YESNOCANCEL);
}

bool GridWindow::AskToStore(std::vector<GridWindow*> const& grids, unsigned buttons)
{
    auto const changed = std::ranges::find_if(grids, &GridWindow::IsChanged);
    if (changed == grids.end())
        return true;
    int const answer
        = MessageBox((*changed)->window, "There are changes that have not been saved. Save them now?",
            "Korvane", buttons | MB_ICONQUESTION, unsavedRows);
    // "No" leaves the changes in place, and callers that go on with the grid have to drop them.
    // "Yes" stops at the first grid that fails; those before it remain stored.
    return answer == IDNO || (answer == IDYES && std::ranges::all_of(grids, [](auto* grid) {
        return !grid->IsChanged() || grid->Update();
    }));
}

std::vector<GridWindow*> GridWindow::WithFollowers()
{
    auto grids = Followers();
    // Itself in front, so that its new rows are stored before rows that refer to them.
    grids.insert(grids.begin(), this);
    return grids;
}

bool GridWindow::LeavesRows(unsigned buttons) { return Leave(WithFollowers(), buttons); }

bool GridWindow::LeavesDetails(int& meant)
{
    auto* const second = Detail();
    auto grids = Followers();
    if (second)
        grids.insert(grids.begin(), second);
    // Storing can move rows, so the row he wants to go to is tracked meanwhile. The pointer has to
    // be taken off before any return, as it belongs to the caller.
    trackedRows.push_back(&meant);
    bool const leaves = Leave(grids, MB_YESNOCANCEL);
    trackedRows.pop_back();
    if (!leaves)
        return false;
    if (auto* const stored = StoredRows(); stored && second && second->IsChanged()) {
        stored->TakeBack(current.row); // "No" was said to the row, too
        Redraw();
    }
    for (auto* const grid : grids)
        if (grid->IsChanged()) // or it would be asked for again
            grid->Reset();
    return true;
}

bool GridWindow::Lead(GridWindow& follower)
{
    // Neither itself, its own detail nor one that already follows is taken. A follower knows just
    // one leader, the latest.
    bool const isNew = &follower != this && Detail() != &follower
        && std::ranges::find(followers, follower.window) == followers.end();
    if (isNew) {
        followers.push_back(follower.window);
        follower.leaderWindow = window;
    }
    return isNew;
}

std::vector<GridWindow*> GridWindow::Followers() const
{
    std::vector<GridWindow*> found;
    auto const add = [&](GridWindow const& leading) {
        for (Window const each : leading.followers)
            if (auto* const grid = Of(each); grid && grid != this && std::ranges::count(found, grid) == 0)
                found.push_back(grid);
    };
    add(*this);
    if (auto const* const second = Detail())
        add(*second);
    // Goes by index because add appends to the list. Leaving out itself and those already found
    // ends it when grids lead each other: A leads B and C, B leads A and D gives B, C, D.
    for (std::size_t i = 0; i < found.size(); ++i)
        add(*found[i]);
    return found;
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
        // In SQL no row equals a missing value, so this fetches none. What is wanted is the empty
        // set of rows, which knows its table and can take a new row.
        Condition const fitsNone { columnsOfSelect->columns.front().name, "=", {} };
        if (Retrieve(*connected, {}, { &fitsNone, 1 }))
            return true;
        // Retrieve replaces the connection only when it succeeds, so the one that failed is still
        // at hand.
        reason = connected->Failure();
    }
    return typing.Decline(reason);
}
