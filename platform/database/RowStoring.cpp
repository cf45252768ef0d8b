#include "platform/database/RowStoring.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <utility>

class RowStoring {
public:
    explicit RowStoring(std::span<RowSet* const> masterAndDetail)
        : sets(masterAndDetail)
        , connection(*sets.front()->connection)
    {
    }
    std::optional<StoringFailure> Run();

private:
    struct Step {
        RowSet* rows;
        std::int64_t number;
        bool deletes;
        enum class Others : std::uint8_t { leftIt, changedIt, deletedIt } others = Others::leftIt;
        bool isDone = false;
        bool hasMadeRoom = false;
        bool wantsOther = false; // row, to which it refers
        std::string refusal {};
    };
    using Columns = std::vector<RowSet::StoredColumn>;

    std::string ReasonAgainst(RowSet&) const;
    void Plan();
    void PlanKey(RowSet& master, RowSet& detail);
    void FindOthersChanges(RowSet const&);
    void StoreAll();
    bool MakeRoom();
    bool PostponeReferences();
    bool LeavePlace(Step const&);
    bool Try(auto const& change);
    bool Store(Step&);
    bool TakeKey(Step const&);
    bool Delete(Step&);
    bool Save(Step&);
    bool HasKey(Step&);
    bool Failed(Step&);
    void Blame();
    std::string BrokenReference(Step const&);
    void ReadBack(RowSet&);

    StoringFailure RefuseAll(RowSet&, std::string reason);
    StoringFailure Refuse();
    std::string NameOf(Step const&) const;
    void ReadAgain(Step const&);
    static int BringBack(Step const&);

    Columns ColumnsWhere(Step const&, auto const& condition);

    std::span<RowSet* const> const sets;
    Connection& connection;
    std::vector<Step> steps;
    struct {
        RowSet *from = nullptr, *to = nullptr;
        std::int64_t owner = 0; // the row that has the key
        std::int64_t taker = 0; // and the one that needs it; 0: all new ones
        std::vector<std::pair<std::string, std::string>> columns; // from there, into the other
    } passed;
    std::string failure; // that lies in no row
    bool isOver = false; // the database has ended the transaction
    bool arePostponed = false; // references, until the end
};

std::optional<StoringFailure> StoreRows(std::span<RowSet* const> sets)
{
    if (std::ranges::none_of(sets, [](auto const* rows) { return rows->IsChanged(); }))
        return {};
    return RowStoring(sets).Run();
}

std::optional<StoringFailure> RowStoring::Run()
{
    for (auto* const rows : sets)
        if (auto const reason = ReasonAgainst(*rows); rows->IsChanged() && !reason.empty())
            return RefuseAll(*rows, reason);
    if (!connection.Begin())
        return StoringFailure { connection.Failure(), {}, {} };
    Plan();
    for (auto const* const rows : sets)
        if (rows->target)
            FindOthersChanges(*rows);
    if (std::ranges::all_of(steps, [](Step const& step) { return step.refusal.empty(); }))
        StoreAll();
    if (failure.empty() && std::ranges::all_of(steps, &Step::isDone)) {
        if (connection.Run("COMMIT")) {
            for (auto const& step : steps)
                step.rows->inserted.erase(step.number);
            for (auto* const rows : sets)
                ReadBack(*rows);
            return {};
        }
        Blame();
    }
    connection.Run("ROLLBACK");
    return Refuse();
}

std::string RowStoring::ReasonAgainst(RowSet& rows) const
{
    auto const& name = rows.updateTable;
    if (name.empty())
        return "These rows can be read, but not stored: no table is chosen that takes the changes.";
    if (!rows.target)
        rows.StoreIn(name); // it may have been out of reach
    if (!rows.target)
        return vmLoadTableList(connection) ? formatText("The database has no table %s.", name)
                                           : connection.Failure();
    auto const& key = rows.target->key;
    bool const isKnown = !key.empty()
        && std::ranges::all_of(key, [&](auto const& each) { return !rows.SelectedName(each).empty(); });
    return isKnown ? std::string()
                   : formatText("The rows of %s have no key by which they could be found again.", name);
}

// What refers to another row goes before it, and is stored after it.
void RowStoring::Plan()
{
    auto& master = *sets.front();
    auto* const detail = sets.size() > 1 && sets.back()->master.number ? sets.back() : nullptr;
    std::vector<RowSet*> order(sets.begin(), sets.end());
    if (detail && !detail->master.comesFirst)
        std::ranges::reverse(order);
    for (bool const deletes : { true, false }) {
        std::ranges::reverse(order);
        for (auto* const rows : order) {
            Statement changes(connection,
                "SELECT f.\" row\", r.\" row\" IS NULL" + rows->Changes() + " ORDER BY f.\" row\"");
            while (changes.Next())
                if (deletes == (changes.Get(1).Integer() != 0))
                    steps.push_back({ rows, changes.Get(0).Integer(), deletes });
        }
    }
    if (detail)
        PlanKey(master, *detail);
}

// New details are stored with their master, even if nothing was typed into that one. Where the master refers
// to its detail, it belongs to the last one that was added.
void RowStoring::PlanKey(RowSet& master, RowSet& detail)
{
    auto const added = std::ranges::find_if(steps.rbegin(), steps.rend(), [&](Step const& step) {
        return step.rows == &detail && !step.deletes && detail.inserted.contains(step.number);
    });
    auto const number = detail.master.number;
    if (added == steps.rend() || master.order.Find(number) == 0)
        return;
    bool const masterFirst = detail.master.comesFirst;
    passed.from = masterFirst ? &master : &detail;
    passed.to = masterFirst ? &detail : &master;
    passed.owner = masterFirst ? number : added->number;
    passed.taker = masterFirst ? 0 : number;
    for (auto const& pair : detail.request.master->columns)
        passed.columns.emplace_back(masterFirst ? pair.from : pair.to, masterFirst ? pair.to : pair.from);
    bool const isPlanned = std::ranges::any_of(
        steps, [&](Step const& step) { return step.rows == &master && step.number == number; });
    if (isPlanned || (masterFirst && !master.inserted.contains(number)))
        return;
    master.KeepFormer(number);
    steps.push_back({ &master, number, false });
}

// Those that a trigger or an earlier step will make are none: so this comes first.
void RowStoring::FindOthersChanges(RowSet const& rows)
{
    auto const changed = [](RowSet::StoredColumn const& column) {
        auto const there = "t." + QuotedName(column.name), selected = QuotedName(column.selected);
        return "(" + there + " IS NOT f." + selected + " AND (r.\" row\" IS NULL OR (r." + selected
            + " IS NOT f." + selected + " AND r." + selected + " IS NOT " + there + ")))";
    };
    auto const hasNoKey = JoinedSql(
        rows.target->key,
        [&](std::string const& column) { return "f." + QuotedName(rows.SelectedName(column)) + " IS NULL"; },
        " OR ");
    Statement others(connection,
        "SELECT f.\" row\", t." + QuotedName(rows.target->key.front()) + " IS NULL, " + hasNoKey + " FROM "
            + rows.former + " AS f LEFT JOIN " + rows.table + " AS r ON r.\" row\" = f.\" row\" LEFT JOIN "
            + rows.TargetTable() + " AS t ON " + rows.SameKey("f") + " WHERE t."
            + QuotedName(rows.target->key.front()) + " IS NULL OR "
            + JoinedSql(rows.stored, changed, " OR "));
    while (others.Next())
        for (auto& step : steps) {
            if (step.rows != &rows || step.number != others.Get(0).Integer()
                || rows.inserted.contains(step.number))
                continue;
            if (others.Get(2).Integer() != 0) {
                step.refusal = "It has no key by which it could be found again.";
                continue;
            }
            bool const isGone = others.Get(1).Integer() != 0;
            step.others = isGone ? Step::Others::deletedIt : Step::Others::changedIt;
            step.isDone = isGone && step.deletes;
            if (!step.isDone)
                step.refusal = !isGone ? "Somebody else has changed it in the meantime."
                                       : "Somebody else has deleted it in the meantime.";
        }
}

// A row may have to wait for another one: that its name gets free, or that nothing refers to it any more.
void RowStoring::StoreAll()
{
    for (bool isMoving = true; isMoving;) {
        isMoving = false;
        for (auto& step : steps)
            if (!step.isDone && !isOver && Store(step))
                isMoving = true;
        isMoving = isMoving || MakeRoom() || PostponeReferences();
    }
}

// New rows may refer to each other in a ring: a team to its leader, who belongs to it.
bool RowStoring::PostponeReferences()
{
    bool const isNeeded = !isOver && std::ranges::any_of(steps, [](Step const& step) {
        return !step.isDone && step.wantsOther && step.rows->inserted.contains(step.number);
    });
    return isNeeded && !std::exchange(arePostponed, true) && connection.Run("PRAGMA defer_foreign_keys = on");
}

// Rows that exchange their names wait for each other until one of them has another name for a while.
bool RowStoring::MakeRoom()
{
    for (auto& step : steps)
        if (!step.isDone && !isOver && !step.deletes && !step.rows->inserted.contains(step.number)
            && !std::exchange(step.hasMadeRoom, true) && LeavePlace(step))
            return true;
    return false;
}

bool RowStoring::LeavePlace(Step const& step)
{
    auto const& rows = *step.rows;
    auto unique = rows.target->key;
    Statement names(connection,
        "SELECT c.name FROM pragma_index_list(?) AS i, pragma_index_info(i.name) AS c WHERE i.\"unique\"");
    names.Bind(1, rows.target->name);
    while (names.Next())
        unique.push_back(names.Text(0));
    auto const row = RowSet::RowIs(step.number);
    for (auto const& column :
        ColumnsWhere(step, [](auto const& name) { return "r." + name + " IS NOT f." + name; })) {
        if (std::ranges::none_of(unique, [&](auto const& name) { return sameName(name, column.name); }))
            continue;
        auto const name = QuotedName(column.name), selected = QuotedName(column.selected);
        auto const next = "(SELECT max(coalesce(max(CAST(" + name + " AS INTEGER)), 0), 0) + 1 FROM "
            + rows.TargetTable() + ')';
        for (auto const& free : { std::string("NULL"), next })
            if (Try([&] {
                    Statement leaving(connection,
                        "UPDATE " + rows.TargetTable() + " AS t SET " + name + " = " + free + " FROM "
                            + rows.former + " AS f" + row + " AND " + rows.SameKey("f") + " RETURNING "
                            + name);
                    return leaving.Next()
                        && Statement(connection, "UPDATE " + rows.former + " SET " + selected + " = ?" + row)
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

bool RowStoring::Store(Step& step)
{
    step.refusal.clear();
    step.isDone = Try([&] { return TakeKey(step) && (step.deletes ? Delete(step) : Save(step)); });
    return step.isDone;
}

// False: nobody knows it yet. One that was typed stays.
bool RowStoring::TakeKey(Step const& step)
{
    bool const takesIt = step.rows == passed.to && !step.deletes
        && (passed.taker ? step.number == passed.taker : passed.to->inserted.contains(step.number));
    if (!takesIt)
        return true;
    if (std::ranges::any_of(steps, [&](Step const& other) {
            return other.rows == passed.from && other.number == passed.owner && !other.isDone;
        }))
        return false;
    passed.to->KeepFormer(step.number);
    for (auto const& [from, to] : passed.columns) {
        auto const column = QuotedName(to), row = RowSet::RowIs(step.number);
        connection.Run("UPDATE " + passed.to->table + " SET " + column + " = (SELECT " + QuotedName(from)
            + " FROM " + passed.from->table + RowSet::RowIs(passed.owner) + ')' + row
            + (passed.taker
                    ? ""
                    : " AND " + column + " IS (SELECT " + column + " FROM " + passed.to->former + row + ')'));
    }
    return true;
}

bool RowStoring::Delete(Step& step)
{
    auto const& rows = *step.rows;
    auto const sameRow = " FROM " + rows.TargetTable() + " WHERE "
        + JoinedSql(
            rows.target->key,
            [&](std::string const& column) {
                return QuotedName(column) + " = (SELECT " + QuotedName(rows.SelectedName(column)) + " FROM "
                    + rows.former + RowSet::RowIs(step.number) + ')';
            },
            " AND ");
    if (!connection.Run("DELETE" + sameRow))
        return Failed(step);
    if (Statement(connection, "SELECT 1" + sameRow).Next())
        step.refusal = "The database keeps it.";
    return step.refusal.empty();
}

// What was left empty in a new row gets the default of the table, and a trigger may choose even the key.
bool RowStoring::Save(Step& step)
{
    auto const& rows = *step.rows;
    auto const& target = *rows.target;
    bool const isNew = rows.inserted.contains(step.number);
    auto const columns = ColumnsWhere(step, [&](std::string const& name) {
        return isNew ? "r." + name + " IS NOT NULL OR f." + name + " IS NOT NULL"
                     : "r." + name + " IS NOT f." + name;
    });
    if (!isNew && (columns.empty() || !HasKey(step)))
        return columns.empty();
    auto const stored = [](RowSet::StoredColumn const& column) { return QuotedName(column.name); };
    auto const selected = [](RowSet::StoredColumn const& column) { return QuotedName(column.selected); };
    auto const identity = target.rowNumber.empty() ? target.key : std::vector { target.rowNumber };
    auto const number = std::to_string(step.number);
    auto sql = isNew ? "INSERT INTO " + rows.TargetTable() : "UPDATE " + rows.TargetTable() + " AS t SET ";
    if (!isNew)
        sql += JoinedSql(columns, [&](auto const& each) { return stored(each) + " = r." + selected(each); })
            + " FROM " + rows.table + " AS r, " + rows.former + " AS f WHERE r.\" row\" = " + number
            + " AND f.\" row\" = " + number + " AND " + rows.SameKey("f");
    else if (columns.empty())
        sql += " DEFAULT VALUES";
    else
        sql += '(' + JoinedSql(columns, stored) + ") SELECT " + JoinedSql(columns, selected) + " FROM "
            + rows.table + RowSet::RowIs(step.number);
    Statement statement(connection, sql + " RETURNING " + JoinedSql(identity, QuotedName));
    if (!statement.Next()) {
        if (!statement.IsDone())
            return Failed(step);
        step.refusal = isNew ? "The database does not take it." : "The database keeps it as it is.";
        return false;
    }
    Statement key(connection,
        "UPDATE " + rows.table + " AS r SET "
            + JoinedSql(target.key,
                [&](std::string const& column) {
                    return QuotedName(rows.SelectedName(column)) + " = t." + QuotedName(column);
                })
            + " FROM " + rows.TargetTable() + " AS t WHERE r.\" row\" = " + number + " AND "
            + JoinedSql(
                identity, [](std::string const& column) { return "t." + QuotedName(column) + " = ?"; },
                " AND "));
    for (int i = 0; i < std::ssize(identity); ++i)
        key.Bind(i + 1, statement, i);
    if (!key.Run())
        return Failed(step);
    if (key.ChangedRows() == 0)
        step.refusal = "The database has not kept it.";
    return step.refusal.empty() && HasKey(step);
}

// Some tables would take a row without.
bool RowStoring::HasKey(Step& step)
{
    for (auto const& column : step.rows->target->key) {
        auto const name = step.rows->SelectedName(column);
        if (Statement(connection,
                "SELECT 1 FROM " + step.rows->table + RowSet::RowIs(step.number) + " AND " + QuotedName(name)
                    + " IS NULL")
                .Next())
            step.refusal = formatText("\"%s\" must not be empty.", name);
    }
    return step.refusal.empty();
}

// False, with the reason.
bool RowStoring::Failed(Step& step)
{
    auto const cause = connection.FailureCause();
    auto const reason = connection.Failure();
    if (cause == Connection::Cause::other) {
        failure = reason;
        isOver = true;
        return false;
    }
    step.wantsOther = cause == Connection::Cause::reference;
    step.refusal = step.wantsOther ? BrokenReference(step) : std::string();
    if (step.refusal.empty())
        step.refusal = reason;
    return false;
}

// Some references are looked at in the end only.
void RowStoring::Blame()
{
    failure = connection.Failure();
    if (connection.FailureCause() != Connection::Cause::reference)
        return;
    for (auto& step : steps)
        step.refusal = BrokenReference(step);
    if (std::ranges::any_of(steps, [](Step const& step) { return !step.refusal.empty(); }))
        failure.clear();
}

// Which row is missing, or which ones need this one; empty: neither.
std::string RowStoring::BrokenReference(Step const& step)
{
    auto const& rows = *step.rows;
    auto const number = std::to_string(step.number);
    // Both sides of a foreign key, one among the rows.
    auto const same
        = [&](ForeignKey const& key, bool refersHere, std::string const& other, std::string const& row) {
              std::string condition;
              for (std::size_t i = 0; i < key.columns.size() && i < key.tableColumns.size(); ++i) {
                  auto const selected = rows.SelectedName(refersHere ? key.tableColumns[i] : key.columns[i]);
                  condition += selected.empty()
                      ? " AND 0"
                      : " AND " + other + QuotedName(refersHere ? key.columns[i] : key.tableColumns[i])
                          + " = " + row + QuotedName(selected);
              }
              return condition;
          };
    for (auto const& key : rows.target->foreignKeys) {
        auto const selected = rows.SelectedName(key.columns.front());
        if (step.deletes || selected.empty())
            continue;
        Statement missing(connection,
            "SELECT r." + QuotedName(selected) + " FROM " + rows.table + " AS r WHERE r.\" row\" = " + number
                + " AND r." + QuotedName(selected) + " IS NOT NULL AND NOT EXISTS (SELECT 1 FROM main."
                + QuotedName(key.table) + " AS o WHERE 1" + same(key, false, "o.", "r.") + ')');
        if (missing.Next())
            return formatText("\"%s\" is %s, which is not in %s.", selected, missing.Text(0), key.table);
    }
    for (auto const& other : vmLoadTableList(connection).value_or(std::vector<Table>()))
        for (auto const& key : other.foreignKeys)
            if (sameName(key.table, rows.target->name) && key.holdsRows
                && Statement(connection,
                    "SELECT 1 FROM " + rows.former + " AS f, main." + QuotedName(other.name)
                        + " AS o WHERE f.\" row\" = " + number + same(key, true, "o.", "f."))
                       .Next())
                return formatText("Rows of %s refer to it.", other.name);
    return {};
}

// All that nobody is changing, since triggers may have touched any row. Joined columns follow the keys that
// were stored.
void RowStoring::ReadBack(RowSet& rows)
{
    connection.Run("DELETE FROM " + rows.former + " WHERE \" row\" NOT IN ("
        + JoinedSql(rows.inserted, [](std::int64_t number) { return std::to_string(number); }) + ')');
    rows.Forget();
    if (!rows.target || rows.stored.empty())
        return;
    auto const atRest = " AND r.\" row\" NOT IN (SELECT \" row\" FROM " + rows.former + ')';
    connection.Run("UPDATE " + rows.table + " AS r SET "
        + JoinedSql(rows.stored,
            [](auto const& column) {
                return QuotedName(column.selected) + " = t." + QuotedName(column.name);
            })
        + " FROM " + rows.TargetTable() + " AS t WHERE " + rows.SameKey("r") + atRest + " AND ("
        + JoinedSql(
            rows.stored,
            [](auto const& column) {
                return "r." + QuotedName(column.selected) + " IS NOT t." + QuotedName(column.name);
            },
            " OR ")
        + ')');
    auto joined = rows.names;
    std::erase_if(joined, [&](std::string const& name) { return !rows.StoredName(name).empty(); });
    if (joined.empty())
        return;
    auto const selectedKey = [&](std::string const& column) { return QuotedName(rows.SelectedName(column)); };
    auto const keys = JoinedSql(rows.target->key, selectedKey);
    auto stored = steps;
    std::erase_if(stored, [&](Step const& step) { return step.rows != &rows || step.deletes; });
    Statement again(connection,
        "WITH \" all\"(" + JoinedSql(rows.names, QuotedName) + ") AS " + AsTable(rows.request.select)
            + ", \" each\" AS (SELECT *, count(*) OVER (PARTITION BY " + keys
            + ") AS \" times\" FROM \" all\" WHERE (" + keys + ") IN (SELECT " + keys + " FROM " + rows.table
            + " WHERE \" row\" IN ("
            + JoinedSql(stored, [](Step const& step) { return std::to_string(step.number); }) + "))) UPDATE "
            + rows.table + " AS r SET "
            + JoinedSql(
                joined, [](auto const& name) { return QuotedName(name) + " = o." + QuotedName(name); })
            + " FROM \" each\" AS o WHERE o.\" times\" = 1 AND "
            + JoinedSql(
                rows.target->key,
                [&](auto const& column) {
                    return "o." + selectedKey(column) + " = r." + selectedKey(column);
                },
                " AND ")
            + atRest);
    for (std::size_t i = 0; i < rows.request.arguments.size(); ++i)
        again.Bind(static_cast<int>(i) + 1, rows.request.arguments[i]);
    again.Run();
}

// What is told, and what helps the next time

StoringFailure RowStoring::RefuseAll(RowSet& rows, std::string reason)
{
    StoringFailure told { std::move(reason), {}, {} };
    Plan();
    for (auto const& step : steps)
        if (step.rows == &rows && step.deletes)
            told.returned.push_back({ &rows, BringBack(step) });
    rows.Forget();
    return told;
}

StoringFailure RowStoring::Refuse()
{
    std::vector<Step const*> refused;
    for (auto const& step : steps)
        if (failure.empty() && !step.refusal.empty())
            refused.push_back(&step);
    if (refused.empty())
        return { failure, {}, {} };
    auto const& first = *refused.front();
    StoringFailure refusal {
        NameOf(first) + " cannot be " + (first.deletes ? "deleted. " : "stored. ") + first.refusal, {}, {}
    };
    if (first.others == Step::Others::deletedIt)
        refusal.reason += " It is kept here as a new one.";
    else if (first.others == Step::Others::changedIt && !first.deletes)
        refusal.reason += " It has been read again, and keeps what was typed.";
    if (refused.size() > 1)
        refusal.reason
            += formatText("\n\nOther rows that were refused: %i.", static_cast<int>(refused.size()) - 1);
    refusal.reason += "\n\nNothing has been stored yet.";
    for (auto const* const step : refused) {
        if (step->others != Step::Others::leftIt)
            ReadAgain(*step);
        if (step->deletes)
            refusal.returned.push_back({ step->rows, BringBack(*step) });
        step->rows->Forget();
    }
    refusal.refused = { first.rows, first.rows->order.Find(first.number) };
    return refusal;
}

// 'The row "5, Anna Berg" of customer'
std::string RowStoring::NameOf(Step const& step) const
{
    constexpr int most = 2;
    auto const& rows = *step.rows;
    Statement values(connection,
        "SELECT "
            + JoinedSql(rows.stored,
                [](auto const& column) {
                    auto const name = QuotedName(column.selected);
                    return "CASE typeof(" + name + ") WHEN 'blob' THEN NULL ELSE substr(" + name
                        + ", 1, 40) END";
                })
            + " FROM " + (step.deletes ? rows.former : rows.table) + RowSet::RowIs(step.number));
    std::string text;
    int shown = 0;
    bool const isThere = values.Next();
    for (int i = 0; isThere && shown < most && i < values.ColumnCount(); ++i)
        if (!values.Get(i).IsMissing())
            text += (shown++ ? ", " : "") + values.Text(i);
    return text.empty() ? "A row of " + rows.target->name
                        : formatText("The row \"%s\" of %s", text, rows.target->name);
}

void RowStoring::ReadAgain(Step const& step)
{
    auto& rows = *step.rows;
    if (step.others == Step::Others::deletedIt) {
        rows.inserted.insert(step.number);
        connection.Run("UPDATE " + rows.former + " SET " + JoinedSql(rows.stored, [](auto const& column) {
            return QuotedName(column.selected) + " = NULL";
        }) + RowSet::RowIs(step.number));
        return;
    }
    auto const untouched
        = ColumnsWhere(step, [](std::string const& name) { return "r." + name + " IS f." + name; });
    connection.Run("UPDATE " + rows.former + " AS f SET "
        + JoinedSql(rows.stored,
            [](auto const& column) {
                return QuotedName(column.selected) + " = t." + QuotedName(column.name);
            })
        + " FROM " + rows.TargetTable() + " AS t WHERE f.\" row\" = " + std::to_string(step.number) + " AND "
        + rows.SameKey("f"));
    for (auto const& column : untouched)
        connection.Run("UPDATE " + rows.table + " SET " + QuotedName(column.selected) + " = (SELECT "
            + QuotedName(column.selected) + " FROM " + rows.former + RowSet::RowIs(step.number) + ')'
            + RowSet::RowIs(step.number));
}

// Among those that it stood between.
int RowStoring::BringBack(Step const& step)
{
    auto& rows = *step.rows;
    rows.connection->Run("INSERT INTO " + rows.table + " SELECT * FROM " + rows.former
        + RowSet::RowIs(step.number) + "; DELETE FROM " + rows.former + RowSet::RowIs(step.number));
    int before = 0;
    for (auto next = step.number + 1; before == 0 && next <= rows.lastNumber; ++next)
        before = rows.order.Find(next);
    rows.order.Insert(before ? before : rows.Count() + 1, step.number);
    return rows.order.Find(step.number);
}

// The condition is asked of the row "r", and of "f" as it was.
RowStoring::Columns RowStoring::ColumnsWhere(Step const& step, auto const& condition)
{
    auto const& rows = *step.rows;
    auto const number = std::to_string(step.number);
    Statement answers(connection,
        "SELECT "
            + JoinedSql(
                rows.stored, [&](auto const& column) { return condition(QuotedName(column.selected)); })
            + " FROM " + rows.table + " AS r, " + rows.former + " AS f WHERE r.\" row\" = " + number
            + " AND f.\" row\" = " + number);
    Columns chosen;
    if (answers.Next())
        for (std::size_t i = 0; i < rows.stored.size(); ++i)
            if (answers.Get(static_cast<int>(i)).Integer())
                chosen.push_back(rows.stored[i]);
    return chosen;
}
