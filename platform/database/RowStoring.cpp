#include "platform/database/RowStoring.h"

#include "platform/CodePage.h"
#include "platform/database/FreeValues.h"
#include "platform/database/JoinedRows.h"
#include "platform/database/JoiningKey.h"
#include "platform/database/OthersChanges.h"
#include "platform/database/RowRefresh.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <utility>

class RowStoring {
public:
    explicit RowStoring(std::span<RowSet* const> masterAndDetail)
        : sets(masterAndDetail)
        , connection(sets.front()->Held().GetConnection())
        , joiningKey(sets, steps)
    {
    }
    std::optional<StoringFailure> Run();

private:
    std::string ReasonAgainst(RowSet&) const;
    void Plan();
    void FindMisunderstandings(RowSet const&);
    void StoreAll();
    bool StoreEach(bool deletes);
    bool Store(std::vector<StoringStep*> const& together);
    bool Change(StoringStep&);
    void Blame();
    bool IsTypedKept();
    std::int64_t CountChanges();
    bool MakeRoom();
    bool LeavePlace(StoringStep const&);
    bool Try(auto const& change);
    bool Failed(StoringStep&);
    StoringFailure RefuseAll(RowSet&, std::string reason);
    std::string NothingStored() const;
    StoringFailure Refuse();

    std::span<RowSet* const> const sets;
    Connection& connection;
    std::vector<StoringStep> steps;
    JoiningKey joiningKey;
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
            if (failure.empty())
                failure = FindOthersChanges(*rows, steps);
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
        return ReasonForNoTable(connection, name);
    if (rows.Updated().KnowsKey())
        return {};
    return FormatText(rows.Updated().isCertain
            ? "The rows of %s have no key by which they could be found again."
            : "These rows can be read, but not stored: it is not certain which rows of %s they are.",
        name);
}

// What refers to another row goes before it, and is stored after it: a trigger that minds ends all at once.
void RowStoring::Plan()
{
    std::vector<RowSet*> order(sets.begin(), sets.end());
    if (joiningKey.IsOfDetail())
        std::ranges::reverse(order);
    for (bool const deletes : { true, false }) {
        std::ranges::reverse(order);
        for (auto* const rows : order)
            for (auto const& [number, isDeleted] : rows->ChangedRows())
                if (deletes == isDeleted)
                    steps.push_back({ rows, number, deletes });
    }
    joiningKey.Plan();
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
            || std::ranges::any_of(together, [&](auto* step) { return joiningKey.LeavesOthers(*step); });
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
    if (!joiningKey.Give(step)) {
        step.isWaiting = true;
        return false;
    }
    step.refusal = joiningKey.ReasonAgainst(step);
    return step.refusal.empty() && ((step.Store() && joiningKey.TakeAlong(step)) || Failed(step));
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
    for (auto* const step : waiting)
        step->refusal = step->BrokenReference(joiningKey.Tables());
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

bool RowStoring::LeavePlace(StoringStep const& step)
{
    auto const& updated = step.rows->Updated();
    auto const& former = step.rows->Held().Former();
    auto const row = HeldRows::RowIs(step.number);
    return std::ranges::any_of(FreeValues(step, joiningKey.Tables()), [&](FreeValue const& free) {
        return Try([&] {
            auto const name = QuotedName(free.column.name);
            Statement leaving(connection,
                FormatText("UPDATE %s AS t SET %s = %s FROM %s AS f%s AND %s RETURNING quote(%s)",
                    updated.Sql(), name, free.sql, former, row, updated.SameKey("f"), name));
            if (!leaving.Next())
                return false;
            auto const value = leaving.Text(0);
            auto const newValue = [&](std::string const& column) {
                return column == free.column.selected ? value : std::string();
            };
            return joiningKey.TakeAlong(step, newValue) && !connection.HasOpenReferences()
                && connection.Run(FormatText(
                    "UPDATE %s SET %s = %s%s", former, QuotedName(free.column.selected), value, row));
        });
    });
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
    step.refusal = connection.Failure();
    step.refusedColumn = step.ColumnToMend(connection.RefusedColumns());
    return false;
}

// What is told, and what helps the next time

StoringFailure RowStoring::RefuseAll(RowSet& rows, std::string reason)
{
    StoringFailure told { std::move(reason), {}, {} };
    for (auto const& [number, isDeleted] : rows.ChangedRows())
        if (isDeleted)
            told.returned.push_back({ &rows, rows.Held().BringBack(number) });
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
    refusal.isBack = first.deletes;
    return refusal;
}
