/*
 * Brings the key of one row into the rows that refer to it when a master and its details are
 * stored together. Either side may own the key, so the work is done in terms of an owning and a
 * referring set. Plan runs first: it picks the owner and may add a step for the master, and Needs,
 * Give and ReasonAgainst rely on that owner. TakeAlong instead passes a changed key on to rows
 * that already refer to it. The statements read temporary tables of both sets, so both must lie on
 * one connection.
 */
#include "platform/database/JoiningKey.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>

// There must be at least one set; with just one it is master and detail at once. They count as
// joined only if the detail's master row lies in this very master's table.
JoiningKey::JoiningKey(std::span<RowSet* const> sets, std::vector<StoringStep>& planned)
    : steps(planned)
    , master(*sets.front())
    , detail(*sets.back())
    , isJoined(detail.GetMaster().number && detail.GetMaster().table == master.Held().Present())
    , owning(detail.GetMaster().refers ? detail : master)
    , referring(detail.GetMaster().refers ? master : detail)
{
    // Each pair is turned so that the owning column comes first, whichever side it is on.
    if (isJoined)
        for (auto const& [ofMaster, ofDetail] : detail.Request().master->columns)
            columns.push_back(IsOfDetail() ? Column { ofDetail, ofMaster } : Column { ofMaster, ofDetail });
}

// New details are stored with their master, even if nothing was typed into that one: somebody else may have
// deleted it. Where the master refers to its detail, it belongs to the last one that was added.
void JoiningKey::Plan()
{
    // The search runs from the end, so with new details 7, 8 and 9 it finds 9.
    auto const added = std::ranges::find_if(steps.rbegin(), steps.rend(), [&](StoringStep const& step) {
        return step.rows == &detail && !step.deletes && detail.Held().IsNew(step.number);
    });
    auto const number = detail.GetMaster().number;
    bool const takesKey = !IsOfDetail() || master.Updated().KnowsKey();
    if (!isJoined || added == steps.rend() || master.Held().PlaceOf(number) == 0 || !takesKey)
        return;
    // This is set even if the master has a step already, as Give needs it either way. It also has
    // to be read before push_back, which makes the iterator invalid.
    owner = IsOfDetail() ? added->number : number;
    bool const isPlanned = std::ranges::any_of(
        steps, [&](StoringStep const& step) { return step.rows == &master && step.number == number; });
    if (isPlanned)
        return;
    // The master has to be in the former table before its step is looked at or carried out, since
    // changes are found by comparing with it.
    master.Held().Keep(number);
    StoringStep const step { &master, number, false };
    bool const mayBeOther = master.Held().AreFromFormerFile();
    // A stored master that only lends its key needs no step while it is still there. It gets one
    // if it takes the detail's key, is new, or is missing, or if the file was replaced and its key
    // may now belong to another row.
    if (IsOfDetail() || master.Held().IsNew(number)
        || (master.Updated().KnowsKey() && (mayBeOther || !step.IsThere())))
        steps.push_back(step);
}

bool JoiningKey::Needs(StoringStep const& step) const
{
    // Where the master refers, only that one row takes a key; otherwise each new detail does,
    // while stored ones keep theirs.
    return owner && step.rows == &referring && !step.deletes
        && (IsOfDetail() ? step.number == detail.GetMaster().number : detail.Held().IsNew(step.number));
}

// One that was typed into a detail stays.
bool JoiningKey::Give(StoringStep const& taker) const
{
    if (!Needs(taker))
        return true;
    // False means not yet: the owner's step is still to be done, and its key may only be known
    // afterwards. The taker has to be tried again later.
    if (std::ranges::any_of(steps, [&](StoringStep const& step) {
            return step.rows == &owning && step.number == owner && !step.isDone;
        }))
        return false;
    // Without a former row to compare with, what was typed could not be told from what was there.
    referring.Held().Keep(taker.number);
    for (auto const& column : columns) {
        auto const name = QuotedName(column.referring);
        auto const key = FormatText("(SELECT %s FROM %s%s)", QuotedName(column.owned),
            owning.Held().Present(), HeldRows::RowIs(owner));
        // An empty new detail gets 12 from master 12, as its value is the same as before. If 15
        // was typed, it differs from the former null and stays. A master that refers takes the key
        // whatever it holds.
        auto const whereNothingWasTyped = FormatText("iif(%s IS (SELECT %s FROM %s%s), %s, %s)", name, name,
            referring.Held().Former(), HeldRows::RowIs(taker.number), key, name);
        referring.Held().WriteSql(taker.number, column.referring, IsOfDetail() ? key : whereNothingWasTyped);
    }
    return true;
}

// Its master may have been left without what joins them. What somebody has taken away from a master that has
// it stands alone.
std::string JoiningKey::ReasonAgainst(StoringStep const& step) const
{
    if (!Needs(step) || IsOfDetail() || !detail.GetMaster().reference)
        return {};
    auto const isEmpty = [](RowSet const& rows, std::int64_t row, std::string const& column) {
        return Statement(rows.Held().GetConnection(),
            FormatText("SELECT 1 FROM %s%s AND %s IS NULL", rows.Held().Present(), HeldRows::RowIs(row),
                QuotedName(column)))
            .Next();
    };
    // Both sides must be null. A value typed into the detail is enough, and so is one in the
    // master, which Give passes on.
    auto const found = std::ranges::find_if(columns, [&](Column const& column) {
        return isEmpty(detail, step.number, column.referring) && isEmpty(master, owner, column.owned);
    });
    return found == columns.end() ? std::string()
                                  : FormatText("The row to which it belongs has no \"%s\".", found->owned);
}

bool JoiningKey::TakeAlong(StoringStep const& step) const
{
    // An empty text from the function below means that the column keeps its value, so it is left
    // out of the SET part.
    auto const changed = step.ColumnsWhere("r.%s IS NOT f.%s");
    return TakeAlong(step, [&](std::string const& name) {
        bool const isChanged = std::ranges::any_of(
            changed, [&](auto const& column) { return SameName(column.selected, name); });
        return isChanged ? FormatText("(SELECT %s FROM %s%s)", QuotedName(name), step.rows->Held().Present(),
                   HeldRows::RowIs(step.number))
                         : std::string();
    });
}

bool JoiningKey::TakeAlong(StoringStep const& step, NewValue const& newValue) const
{
    auto const liesElsewhere = [&](Column const& column) { // in a table that takes no changes
        return referring.Updated().StoredName(column.referring).empty();
    };
    auto const& reference = detail.GetMaster().reference;
    // A new row has no former key to which others could refer. All joining columns must be stored
    // in the referring table, or its rows could be found only by a part of the key.
    if (!isJoined || !reference || !reference->followsKey || step.rows != &owning || step.deletes
        || owning.Held().IsNew(step.number) || std::ranges::any_of(columns, liesElsewhere))
        return true;
    // The WHERE part names all joining columns, the SET part only those that change. If the key
    // goes from 12 to 15, rows with 12 get 15; for a key of two columns, both must match though
    // one may stay.
    auto const write = [&](std::string const& table, auto const& nameOf) {
        std::string changes, former;
        for (auto const& column : columns) {
            auto const name = QuotedName(nameOf(column.referring));
            if (auto const value = newValue(column.owned); !value.empty())
                changes += (changes.empty() ? "" : ", ") + name + " = " + value;
            former += FormatText("%s%s = (SELECT %s FROM %s%s)", former.empty() ? "" : " AND ", name,
                QuotedName(column.owned), owning.Held().Former(), HeldRows::RowIs(step.number));
        }
        return changes.empty()
            || step.rows->Held().GetConnection().Run(
                FormatText("UPDATE %s SET %s WHERE %s", table, changes, former));
    };
    auto const stored = [&](std::string const& name) { return referring.Updated().StoredName(name); };
    auto const selected = [](std::string const& name) { return name; };
    // The held rows follow in both states, so that the new key is not taken for a change that
    // somebody made there. Only the stored table needs the stored names. A failure stops the rest.
    return write(referring.Updated().Sql(), stored) && write(referring.Held().Present(), selected)
        && write(referring.Held().Former(), selected);
}

bool JoiningKey::LeavesOthers(StoringStep const& step) const
{
    auto const& joined = detail.GetMaster();
    // This is asked only for a join that the table list lacks, since the database cannot watch
    // over a reference that it does not know.
    return isJoined && joined.isUndeclared && step.deletes && step.rows == &owning
        && step.IsMissedIn(referring.Updated().table->name, *joined.reference);
}

std::vector<Table> const& JoiningKey::Tables()
{
    if (tables)
        return *tables;
    // The list is read once; after a failure it stays empty for the life of this object.
    tables = vmLoadTableList(master.Held().GetConnection()).value_or(std::vector<Table>());
    // The undeclared join is added to the foreign keys of the referring table, so whoever goes
    // through them finds it like a declared one.
    if (auto const& joined = detail.GetMaster(); isJoined && joined.isUndeclared)
        for (auto& table : *tables)
            if (SameName(table.name, referring.Updated().table->name))
                table.foreignKeys.push_back(*joined.reference);
    return *tables;
}
