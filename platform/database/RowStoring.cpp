#include "platform/database/RowStoring.h"

#include "platform/CodePage.h"
#include "platform/database/JoinedRows.h"
#include "platform/database/RowRefresh.h"
#include "platform/database/StoringStep.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <utility>

class RowStoring {
public:
    explicit RowStoring(std::span<RowSet* const> masterAndDetail)
        : sets(masterAndDetail)
        , connection(sets.front()->Held().GetConnection())
    {
    }
    std::optional<StoringFailure> Run();

private:
    std::string ReasonAgainst(RowSet&) const;
    std::string ReasonForNoTable(std::string const& name) const;
    void Plan();
    void PlanKey(RowSet& master, RowSet& detail);
    std::optional<ForeignKey> FindUndeclared() const;
    void FindOthersChanges(RowSet const&);
    std::string ReasonNotToFind(RowSet const&) const;
    void FindMisunderstandings(RowSet const&);
    void StoreAll();
    bool StoreEach(bool deletes);
    bool Store(std::vector<StoringStep*> const& together);
    bool Change(StoringStep&);
    bool LeavesDetails(StoringStep const&) const;
    void Blame();
    bool IsTypedKept();
    std::int64_t CountChanges();
    bool MakeRoom();
    bool LeavePlace(StoringStep const&);
    bool Try(auto const& change);
    bool TakeKey(StoringStep const&);
    bool CarryAlong(StoringStep const&, auto const& newValue);
    bool FollowKey(StoringStep const&);
    bool Failed(StoringStep&);
    StoringFailure RefuseAll(RowSet&, std::string reason);
    std::string NothingStored() const;
    StoringFailure Refuse();

    std::span<RowSet* const> const sets;
    Connection& connection;
    std::vector<StoringStep> steps;
    struct {
        RowSet *from = nullptr, *to = nullptr;
        std::int64_t owner = 0; // the row that has the key
        std::int64_t taker = 0; // and the one that needs it; 0: all new ones
        std::vector<std::pair<std::string, std::string>> columns; // from there, into the other
    } passed;
    std::optional<ForeignKey> undeclared; // by which details refer to their master: only the form knows it
    std::string failure; // that lies in no row
    bool isOver = false; // the database has ended the transaction
};

// A file that could only be read when it was opened may be writable now. Or another one has its name:
// programs that copy folders put each new state there so, and what was typed belongs into that one.
static void RenewConnection(std::span<RowSet* const> sets)
{
    auto& connection = sets.front()->Held().GetConnection();
    std::string reason;
    auto const present = connection.Renewed(reason);
    for (auto* const rows : sets)
        if (present && present.get() != &connection)
            rows->MoveTo(*present);
}

std::optional<StoringFailure> StoreRows(std::span<RowSet* const> sets)
{
    if (std::ranges::none_of(sets, [](auto const* rows) { return rows->IsChanged(); }))
        return {};
    RenewConnection(sets);
    return RowStoring(sets).Run();
}

std::optional<StoringFailure> RowStoring::Run()
{
    for (auto* const rows : sets)
        if (auto const reason = ReasonAgainst(*rows); rows->IsChanged() && !reason.empty())
            return RefuseAll(*rows, reason);
    // StoreAll sees to the references: rows can refer to each other in a ring.
    if (!connection.Begin() || !connection.Run("PRAGMA defer_foreign_keys = on"))
        return StoringFailure { connection.Failure() + NothingStored(), {}, {} };
    Plan();
    for (auto const* const rows : sets)
        if (rows->Updated().KnowsKey()) {
            FindOthersChanges(*rows);
            FindMisunderstandings(*rows);
        }
    if (failure.empty()
        && std::ranges::all_of(steps, [](StoringStep const& step) { return step.refusal.empty(); }))
        StoreAll();
    if (failure.empty() && std::ranges::all_of(steps, &StoringStep::isDone)) {
        if (connection.Commit()) {
            for (auto const& step : steps)
                step.rows->Held().BecomeStored(step.number);
            RowRefresh(sets).Run();
            return {};
        }
        failure = connection.Failure();
    }
    connection.Run("ROLLBACK");
    return Refuse();
}

std::string RowStoring::ReasonAgainst(RowSet& rows) const
{
    auto const& name = rows.Updated().name;
    if (name.empty())
        return "These rows can be read, but not stored: no table is chosen that takes the changes.";
    if (!rows.Updated().table)
        rows.StoreIn(name); // it may have been out of reach
    if (!rows.Updated().table)
        return ReasonForNoTable(name);
    if (rows.Updated().KnowsKey())
        return {};
    return FormatText(rows.Updated().isCertain
            ? "The rows of %s have no key by which they could be found again."
            : "These rows can be read, but not stored: it is not certain which rows of %s they are.",
        name);
}

std::string RowStoring::ReasonForNoTable(std::string const& name) const
{
    return vmLoadTableList(connection) ? FormatText("The database has no table %s.", name)
                                       : connection.Failure();
}

// What refers to another row goes before it, and is stored after it: a trigger that minds ends all at once.
void RowStoring::Plan()
{
    auto& master = *sets.front();
    auto* const detail = sets.size() > 1 && sets.back()->GetMaster().number ? sets.back() : nullptr;
    std::vector<RowSet*> order(sets.begin(), sets.end());
    if (detail && !detail->GetMaster().comesFirst)
        std::ranges::reverse(order);
    for (bool const deletes : { true, false }) {
        std::ranges::reverse(order);
        for (auto* const rows : order) {
            for (auto const& [number, isDeleted] : rows->ChangedRows())
                if (deletes == isDeleted)
                    steps.push_back({ rows, number, deletes });
        }
    }
    if (detail)
        PlanKey(master, *detail);
    undeclared = FindUndeclared();
}

// Details refer to a key, and are no keys themselves: else the master may as well refer to them.
std::optional<ForeignKey> RowStoring::FindUndeclared() const
{
    auto const &master = *sets.front(), &detail = *sets.back();
    if (detail.GetMaster().table != master.Held().Present() || !detail.GetMaster().comesFirst
        || !master.Updated().table || !detail.Updated().table)
        return {};
    ForeignKey key { .columns = {}, .table = master.Updated().table->name, .tableColumns = {} };
    for (auto const& pair : detail.Request().master->columns) {
        key.columns.push_back(detail.Updated().StoredName(pair.to));
        key.tableColumns.push_back(master.Updated().StoredName(pair.from));
    }
    bool const isHere = std::ranges::count(key.columns, std::string()) == 0 // and not in another table
        && master.Updated().HasKey(key.tableColumns) && !detail.Updated().HasKey(key.columns);
    bool const isDeclared = detail.Updated().ReferenceBy(key.columns, master.Updated())
        || master.Updated().ReferenceBy(key.tableColumns, detail.Updated());
    return isHere && !isDeclared ? std::optional(key) : std::nullopt;
}

// New details are stored with their master, even if nothing was typed into that one: somebody else may have
// deleted it. Where the master refers to its detail, it belongs to the last one that was added.
void RowStoring::PlanKey(RowSet& master, RowSet& detail)
{
    auto const added = std::ranges::find_if(steps.rbegin(), steps.rend(), [&](StoringStep const& step) {
        return step.rows == &detail && !step.deletes && detail.Held().IsNew(step.number);
    });
    auto const number = detail.GetMaster().number;
    if (added == steps.rend() || master.Held().PlaceOf(number) == 0)
        return;
    bool const masterFirst = detail.GetMaster().comesFirst;
    passed.from = masterFirst ? &master : &detail;
    passed.to = masterFirst ? &detail : &master;
    passed.owner = masterFirst ? number : added->number;
    passed.taker = masterFirst ? 0 : number;
    for (auto const& pair : detail.Request().master->columns)
        passed.columns.emplace_back(masterFirst ? pair.from : pair.to, masterFirst ? pair.to : pair.from);
    bool const isPlanned = std::ranges::any_of(
        steps, [&](StoringStep const& step) { return step.rows == &master && step.number == number; });
    if (isPlanned)
        return;
    master.Held().Keep(number);
    StoringStep const owner { &master, number, false };
    bool const mayBeOther = master.Held().AreFromFormerFile();
    if (!masterFirst || master.Held().IsNew(number)
        || (master.Updated().KnowsKey() && (mayBeOther || !owner.IsThere())))
        steps.push_back(owner);
}

// Which rows others have changed: their numbers, whether they are gone, and whether they have no key.
static std::string SelectOthersChanges(RowSet const& rows)
{
    auto const& updated = rows.Updated();
    auto const changed = [&](auto const& column) {
        auto const there = "t." + QuotedName(column.name), selected = QuotedName(column.selected);
        if (rows.Held().AreFromFormerFile())
            return FormatText("%s IS NOT f.%s", there, selected);
        return FormatText(
            R"((%s IS NOT f.%s AND (r." row" IS NULL OR (r.%s IS NOT f.%s AND r.%s IS NOT %s))))", there,
            selected, selected, selected, selected, there);
    };
    auto const isMissing = [&](std::string const& column) {
        return FormatText("f.%s IS NULL", QuotedName(updated.SelectedName(column)));
    };
    // Another row may have got the key since then. It has none of the values that were seen here.
    std::string seen = "0", still = "0";
    for (auto const& column : updated.columns) {
        if (std::ranges::find(updated.Key(), column.name) != updated.Key().end())
            continue;
        auto const selected = QuotedName(column.selected);
        auto const isSeen
            = FormatText(" OR (f.%s IS NOT NULL AND r.%s IS f.%s", selected, selected, selected);
        seen += isSeen + ')';
        still += isSeen + FormatText(" AND t.%s IS f.%s)", QuotedName(column.name), selected);
    }
    auto const isUnfound = FormatText("t.%s IS NULL", QuotedName(updated.Key().front()));
    return FormatText(R"(SELECT f." row", %s, %s FROM %s AS f LEFT JOIN %s AS r ON r." row" = f." row")"
                      " LEFT JOIN %s AS t ON %s WHERE %s OR %s OR ((%s) AND NOT (%s))",
        isUnfound, JoinedSql(updated.Key(), isMissing, " OR "), rows.Held().Former(), rows.Held().Present(),
        updated.Sql(), updated.SameKey("f"), isUnfound, JoinedSql(updated.columns, changed, " OR "), seen,
        still);
}

// What a trigger or an earlier step changes is nobody else's doing: so this is asked before anything is
// stored.
void RowStoring::FindOthersChanges(RowSet const& rows)
{
    Statement others(connection, SelectOthersChanges(rows));
    while (others.Next())
        for (auto& step : steps) {
            if (step.rows != &rows || step.number != others.Get(0).Integer()
                || rows.Held().IsNew(step.number))
                continue;
            if (others.Get(2).Integer() != 0) {
                step.refusal = "It has no key by which it could be found again.";
                continue;
            }
            bool const isGone = others.Get(1).Integer() != 0;
            step.others = isGone ? StoringStep::Others::deletedIt : StoringStep::Others::changedIt;
            step.isDone = isGone && step.deletes;
            if (!step.isDone)
                step.refusal = isGone ? "Somebody else has deleted it in the meantime."
                                      : "Somebody else has changed it in the meantime.";
        }
    if (!others.IsDone())
        failure = others.IsStopped() ? connection.Failure() : ReasonNotToFind(rows);
}

// Somebody else may have changed the table itself.
std::string RowStoring::ReasonNotToFind(RowSet const& rows) const
{
    auto const reason = connection.Failure();
    auto const present = vmLoadTable(connection, rows.Updated().name);
    if (!present)
        return ReasonForNoTable(rows.Updated().name);
    for (auto const& column : rows.Updated().columns)
        if (std::ranges::find(present->columns, column.name, &TableColumn::name) == present->columns.end())
            return FormatText("The table %s has no column \"%s\" any more.", present->name, column.name);
    return reason;
}

// What somebody does to a row of several tables may mean another thing than it would do to the one that takes
// the changes.
void RowStoring::FindMisunderstandings(RowSet const& rows)
{
    JoinedRows const joined(rows);
    auto const contradictions = joined.Contradictions();
    for (auto& step : steps) {
        if (step.rows != &rows || step.isDone || !step.refusal.empty())
            continue;
        if (step.deletes)
            step.refusal = joined.ReasonToKeep(step.number);
        else if (!rows.Held().IsNew(step.number) // their keys may only begin alike
            && std::ranges::find(contradictions, step.number) != contradictions.end())
            step.refusal = "It stands here more than once, and was given different values.";
    }
}

// All references are right after each change. So nobody gets the rows of another one with its key. A row may
// have to wait for others until that is so, its name is free, or a trigger lets it go.
void RowStoring::StoreAll()
{
    for (bool isMoving = true; isMoving;) {
        while (StoreEach(true)) { } // before anybody gets the key of one that goes with another
        isMoving = StoreEach(false) || MakeRoom();
    }
    Blame();
}

// Those that wait may refer to each other, and are stored together. None gets the key that another one of
// them had: that would have been refused when it was alone.
bool RowStoring::StoreEach(bool deletes)
{
    bool isMoving = false;
    std::vector<StoringStep*> waiting;
    for (auto& step : steps) {
        if (step.deletes != deletes || step.isDone || isOver)
            continue;
        step.isWaiting = false;
        if (Store({ &step }))
            isMoving = true;
        else if (step.isWaiting)
            waiting.push_back(&step);
    }
    return (waiting.size() > 1 && !isOver && Store(waiting)) || isMoving;
}

bool RowStoring::Store(std::vector<StoringStep*> const& together)
{
    bool areOpen = false;
    bool const areDone = Try([&] {
        auto const before = CountChanges();
        if (!std::ranges::all_of(together, [&](auto* step) { return step->isDone = Change(*step); }))
            return false;
        areOpen = connection.HasOpenReferences()
            || std::ranges::any_of(together, [&](auto* step) { return LeavesDetails(*step); });
        return !areOpen
            && (!together.front()->deletes || CountChanges() - before <= std::ssize(together)
                || IsTypedKept());
    });
    for (auto* const step : together) {
        step->isDone = areDone;
        step->isWaiting |= areOpen;
    }
    return areDone;
}

bool RowStoring::Change(StoringStep& step)
{
    step.refusal.clear();
    step.refusedColumn.clear();
    if (TakeKey(step))
        return (step.Store() && FollowKey(step)) || Failed(step);
    step.isWaiting = true;
    return false;
}

// The next row with its key would get them.
bool RowStoring::LeavesDetails(StoringStep const& step) const
{
    return undeclared && step.deletes && step.rows == sets.front()
        && step.IsMissedIn(sets.back()->Updated().table->name, *undeclared);
}

// Whose references are still wrong when all are stored that wait for each other.
void RowStoring::Blame()
{
    std::vector<StoringStep*> waiting;
    for (auto& step : steps)
        if (step.isWaiting && !step.isDone && !isOver && Try([&] { return step.isDone = Change(step); }))
            waiting.push_back(&step);
    for (auto* const step : waiting)
        step->isDone = false; // all is taken back
    if (waiting.empty())
        return;
    auto tables = vmLoadTableList(connection).value_or(std::vector<Table>());
    for (auto& table : tables)
        if (undeclared && SameName(table.name, sets.back()->Updated().table->name))
            table.foreignKeys.push_back(*undeclared);
    for (auto* const step : waiting)
        step->refusal = step->BrokenReference(tables);
    if (std::ranges::all_of(waiting, [](auto const* step) { return step->refusal.empty(); }))
        waiting.front()->refusal = waiting.front()->deletes
            ? "Others refer to it, or to what would go with it."
            : "It refers to a row that does not exist, or others refer to it.";
}

// A CASCADE or a trigger takes rows along with a deleted one. Those that were typed into may belong elsewhere
// once they are stored.
bool RowStoring::IsTypedKept()
{
    bool isKept = true;
    for (auto& step : steps) {
        if (step.deletes || (!step.isDone && step.rows->Held().IsNew(step.number)))
            continue;
        bool const isThere = step.IsThere();
        step.refusal = isThere ? "" : "It goes with another row that is deleted.";
        isKept &= isThere;
    }
    return isKept;
}

// By triggers and references, too.
std::int64_t RowStoring::CountChanges()
{
    Statement changes(connection, "SELECT total_changes()");
    return changes.Next() ? changes.Get(0).Integer() : 0;
}

// Rows that exchange their names wait for each other until one of them has another name for a while.
bool RowStoring::MakeRoom()
{
    for (auto& step : steps)
        if (!step.isDone && !isOver && !step.deletes && !step.rows->Held().IsNew(step.number)
            && !std::exchange(step.hasMadeRoom, true) && LeavePlace(step))
            return true;
    return false;
}

// What a column can hold for a while, as SQL about the row "t". What refers to others needs one of theirs.
static std::vector<std::string> FreeValues(UpdatedTable const& updated, std::string const& column, bool isKey,
    std::vector<std::string> const& uniqueTogether)
{
    auto const name = QuotedName(column);
    auto const next = FormatText(
        "(SELECT max(coalesce(max(CAST(%s AS INTEGER)), 0), 0) + 1 FROM %s)", name, updated.Sql());
    std::vector<std::string> values { isKey ? next : "NULL", next };
    auto const isSame = [&](std::string const& other) {
        return SameName(other, column) ? "1"
                                       : FormatText("o.%s = t.%s", QuotedName(other), QuotedName(other));
    };
    for (auto const& key : updated.table->foreignKeys)
        for (std::size_t i = 0; i < key.columns.size() && i < key.tableColumns.size(); ++i)
            if (SameName(key.columns[i], column))
                values.push_back(
                    FormatText("(SELECT %s FROM main.%s EXCEPT SELECT o.%s FROM %s AS o WHERE %s)",
                        QuotedName(key.tableColumns[i]), QuotedName(key.table), name, updated.Sql(),
                        JoinedSql(uniqueTogether, isSame, " AND ")));
    return values;
}

bool RowStoring::LeavePlace(StoringStep const& step)
{
    auto const& updated = step.rows->Updated();
    auto const& former = step.rows->Held().Former();
    auto const row = HeldRows::RowIs(step.number);
    for (auto const& column : step.ColumnsWhere("r.%s IS NOT f.%s")) {
        bool const isKey
            = std::ranges::any_of(updated.Key(), [&](auto const& key) { return SameName(key, column.name); });
        auto unique = isKey ? updated.Key() : std::vector<std::string>();
        Statement names(connection,
            "SELECT o.name FROM pragma_index_list(?) AS i, pragma_index_info(i.name) AS c,"
            " pragma_index_info(i.name) AS o WHERE i.\"unique\" AND c.name = ? COLLATE NOCASE");
        names.Bind(1, updated.table->name).Bind(2, column.name);
        while (names.Next())
            unique.push_back(names.Text(0));
        if (unique.empty())
            continue;
        auto const name = QuotedName(column.name), selected = QuotedName(column.selected);
        for (auto const& free : FreeValues(updated, column.name, isKey, unique))
            if (Try([&] {
                    Statement leaving(connection,
                        FormatText("UPDATE %s AS t SET %s = %s FROM %s AS f%s AND %s RETURNING %s",
                            updated.Sql(), name, free, former, row, updated.SameKey("f"), name));
                    return leaving.Next()
                        && CarryAlong(step,
                            [&](std::string const& selectedName) {
                                return selectedName == column.selected ? leaving.Text(0) : std::string();
                            })
                        && !connection.HasOpenReferences()
                        && Statement(connection, "UPDATE " + former + " SET " + selected + " = ?" + row)
                               .Bind(1, leaving, 0)
                               .Run();
                }))
                return true;
    }
    return false;
}

// A table may want everything taken back once one row is refused.
bool RowStoring::Try(auto const& change)
{
    if (!connection.Run("SAVEPOINT one")) {
        failure = connection.Failure();
        isOver = true;
        return false;
    }
    bool const isDone = change();
    isOver |= !connection.Run(isDone ? "RELEASE one" : "ROLLBACK TO one; RELEASE one");
    return isDone && !isOver;
}

// False: nobody knows it yet. One that was typed stays.
bool RowStoring::TakeKey(StoringStep const& step)
{
    bool const takesIt = step.rows == passed.to && !step.deletes
        && (passed.taker ? step.number == passed.taker : passed.to->Held().IsNew(step.number));
    if (!takesIt)
        return true;
    if (std::ranges::any_of(steps, [&](StoringStep const& other) {
            return other.rows == passed.from && other.number == passed.owner && !other.isDone;
        }))
        return false;
    passed.to->Held().Keep(step.number);
    for (auto const& [from, to] : passed.columns) {
        auto const column = QuotedName(to);
        auto const key = FormatText("(SELECT %s FROM %s%s)", QuotedName(from), passed.from->Held().Present(),
            HeldRows::RowIs(passed.owner));
        auto const whereNothingWasTyped = FormatText("iif(%s IS (SELECT %s FROM %s%s), %s, %s)", column,
            column, passed.to->Held().Former(), HeldRows::RowIs(step.number), key, column);
        passed.to->Held().WriteSql(step.number, to, passed.taker ? key : whereNothingWasTyped);
    }
    return true;
}

// The rows that refer to this one go with it to another key, unless the database knows of their relation and
// does not want that. A value is written as SQL; an empty one stays.
bool RowStoring::CarryAlong(StoringStep const& step, auto const& newValue)
{
    auto& master = *sets.front();
    auto& detail = *sets.back();
    bool const masterFirst = detail.GetMaster().comesFirst;
    auto& referring = masterFirst ? detail : master;
    if (!detail.GetMaster().number || !detail.GetMaster().followsKey || step.rows == &referring
        || step.deletes || step.rows->Held().IsNew(step.number))
        return true;
    auto const liesElsewhere = [&](ColumnPair const& pair) { // in a table that takes no changes
        return referring.Updated().StoredName(masterFirst ? pair.to : pair.from).empty();
    };
    if (std::ranges::any_of(detail.Request().master->columns, liesElsewhere))
        return true;
    auto const write = [&](std::string const& table, auto const& nameOf) {
        std::string changes, former;
        for (auto const& pair : detail.Request().master->columns) {
            auto const& key = masterFirst ? pair.from : pair.to;
            auto const name = QuotedName(nameOf(masterFirst ? pair.to : pair.from));
            if (auto const value = newValue(key); !value.empty())
                changes += (changes.empty() ? "" : ", ") + name + " = " + value;
            former += FormatText("%s%s = (SELECT %s FROM %s%s)", former.empty() ? "" : " AND ", name,
                QuotedName(key), step.rows->Held().Former(), HeldRows::RowIs(step.number));
        }
        return changes.empty()
            || connection.Run(FormatText("UPDATE %s SET %s WHERE %s", table, changes, former));
    };
    auto const stored = [&](std::string const& name) { return referring.Updated().StoredName(name); };
    auto const selected = [](std::string const& name) { return name; };
    return write(referring.Updated().Sql(), stored) && write(referring.Held().Present(), selected)
        && write(referring.Held().Former(), selected);
}

bool RowStoring::FollowKey(StoringStep const& step)
{
    auto const changed = step.ColumnsWhere("r.%s IS NOT f.%s");
    return CarryAlong(step, [&](std::string const& name) {
        bool const isChanged = std::ranges::any_of(
            changed, [&](auto const& column) { return SameName(column.selected, name); });
        return isChanged ? FormatText("(SELECT %s FROM %s%s)", QuotedName(name), step.rows->Held().Present(),
                   HeldRows::RowIs(step.number))
                         : std::string();
    });
}

// False, with the reason.
bool RowStoring::Failed(StoringStep& step)
{
    if (!step.refusal.empty())
        return false;
    if (!connection.IsFailureOfRow()) {
        failure = connection.Failure();
        isOver = true;
        return false;
    }
    auto const& columns = connection.RefusedColumns();
    auto const isLink = [&](std::string const& column) {
        return step.rows->IsLink(step.rows->Updated().SelectedName(column));
    };
    // Whoever mends a value there would give the row to another master.
    auto const own = std::ranges::find_if_not(columns, isLink);
    step.refusedColumn = own != columns.end() ? *own : columns.empty() ? "" : columns.front();
    step.refusal = connection.Failure();
    return false;
}

// What is told, and what helps the next time

StoringFailure RowStoring::RefuseAll(RowSet& rows, std::string reason)
{
    StoringFailure told { std::move(reason), {}, {} };
    Plan();
    for (auto const& step : steps)
        if (step.rows == &rows && step.deletes)
            told.returned.push_back({ &rows, rows.Held().BringBack(step.number) });
    rows.Forget();
    return told;
}

// A script may have stored rows of other tables before.
std::string RowStoring::NothingStored() const
{
    std::string tables;
    for (auto const* const rows : sets)
        if (tables.empty() || !SameName(tables, rows->Updated().name))
            tables += (tables.empty() ? "" : " or ") + rows->Updated().name;
    return FormatText("\n\nNo changes to %s have been stored yet.", tables);
}

StoringFailure RowStoring::Refuse()
{
    std::vector<StoringStep const*> refused;
    for (auto const& step : steps)
        if (failure.empty() && !step.refusal.empty())
            refused.push_back(&step);
    if (refused.empty())
        return { failure + NothingStored(), {}, {} };
    auto const& first = *refused.front();
    StoringFailure refusal {
        first.Name() + " cannot be " + (first.deletes ? "deleted. " : "stored. ") + first.refusal, {}, {}
    };
    auto const isRefused = [&](auto const& column) { return SameName(column.name, first.refusedColumn); };
    if (!first.deletes && first.rows->Updated().SelectedName(first.refusedColumn).empty()
        && std::ranges::any_of(first.rows->Updated().table->columns, isRefused))
        refusal.reason += FormatText(" This window has no field for \"%s\".", first.refusedColumn);
    if (first.others == StoringStep::Others::deletedIt)
        refusal.reason += " It is kept here as a new one.";
    else if (first.others == StoringStep::Others::changedIt && !first.deletes)
        refusal.reason += " It has been read again, and keeps what was typed.";
    if (refused.size() > 1)
        refusal.reason
            += FormatText("\n\nOther rows that were refused: %i.", static_cast<int>(refused.size()) - 1);
    refusal.reason += NothingStored();
    for (auto const* const step : refused) {
        if (step->others != StoringStep::Others::leftIt)
            step->ReadAgain();
        if (step->deletes)
            refusal.returned.push_back({ step->rows, step->rows->Held().BringBack(step->number) });
        step->rows->Forget();
    }
    refusal.refused = { first.rows, first.rows->Held().PlaceOf(first.number) };
    refusal.column = first.rows->ColumnOf(first.rows->Updated().SelectedName(first.refusedColumn));
    return refusal;
}
