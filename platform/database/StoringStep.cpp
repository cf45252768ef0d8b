/*
 * Stores one held row in its table of the database or deletes it, by SQL that lets SQLite compare
 * and copy the values itself. A held row exists in a former and a present state, usually "f" and
 * "r" in the SQL, while "t" is a row of a table in the database. The difference between the two
 * tells what to write, and the former key finds the stored row. BrokenReference judges the
 * outcome, so it belongs after Save or Delete. Refusals found here are left in refusal and
 * refusedColumn; a failure without one comes from the database.
 */
#include "platform/database/StoringStep.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

// Ends within the WHERE, so that callers can go on with AND.
std::string StoringStep::BothRows() const
{
    return FormatText(R"(%s AS r, %s AS f WHERE r." row" = %ld AND f." row" = %ld)", Held().Present(),
        Held().Former(), number, number);
}

// `condition` takes the name of the column twice. One query asks it for all columns, and the
// answer at place i belongs to column i: if only b of a and b fits, the answers are 0 and 1.
// Nothing is chosen unless the row is in both held tables.
std::vector<UpdatedTable::Column> StoringStep::ColumnsWhere(std::string_view condition) const
{
    auto const ask = [&](auto const& column) {
        auto const name = QuotedName(column.selected);
        return FormatText(condition, name, name);
    };
    Statement answers(Held().GetConnection(),
        FormatText("SELECT %s FROM %s", JoinedSql(Updated().columns, ask), BothRows()));
    Columns chosen;
    if (answers.Next())
        for (std::size_t i = 0; i < Updated().columns.size(); ++i)
            if (answers.Get(static_cast<int>(i)).Integer())
                chosen.push_back(Updated().columns[i]);
    return chosen;
}

// Goes by the former key, since the present one may have been edited. A row that is already gone
// counts as deleted. The same condition is asked again afterwards, because a trigger can ignore a
// deletion without an error.
bool StoringStep::Delete()
{
    auto const isSame = [&](std::string const& column) {
        return FormatText("%s = (SELECT %s FROM %s%s)", QuotedName(column),
            QuotedName(Updated().SelectedName(column)), Held().Former(), HeldRows::RowIs(number));
    };
    auto const row
        = FormatText("FROM %s WHERE %s", Updated().Sql(), JoinedSql(Updated().Key(), isSame, " AND "));
    if (!Held().GetConnection().Run("DELETE " + row))
        return false;
    if (Statement(Held().GetConnection(), "SELECT 1 " + row).Next())
        refusal = "The database keeps it.";
    return refusal.empty();
}

// What was left empty in a new row gets the default of the table, and a trigger may choose even the key, or
// another number by which details refer to it.
bool StoringStep::Save()
{
    // An existing row without changes is a success and nothing is written. A new row is not asked
    // for its key here, as the database may still supply it; the last line sees to that.
    auto const columns = ChangedColumns();
    if (!IsNew() && (columns.empty() || !HasKey()))
        return columns.empty();
    auto const& target = *Updated().table;
    auto const identity = target.rowNumber.empty() ? target.key : std::vector { target.rowNumber };
    Statement storing(Held().GetConnection(),
        FormatText("%s RETURNING %s", IsNew() ? Inserting(columns) : Updating(columns),
            JoinedSql(identity, QuotedName)));
    // Done without a row means no error: a trigger has ignored the change, or the former key fits
    // no row any more.
    if (!storing.Next()) {
        if (storing.IsDone())
            refusal = IsNew() ? "The database does not take it." : "The database keeps it as it is.";
        return false;
    }
    auto const take = [&](std::string const& column) {
        return FormatText("%s = t.%s", QuotedName(Updated().SelectedName(column)), QuotedName(column));
    };
    std::set<std::string> chosen(target.key.begin(), target.key.end());
    for (auto const& unique : target.unique)
        for (auto const& column : unique)
            if (IsNew() && !Updated().SelectedName(column).empty())
                chosen.insert(column);
    auto const isStored
        = [](std::string const& column) { return FormatText("t.%s = ?", QuotedName(column)); };
    // Copies the key, and for a new row its unique columns, back into the held row: if the table
    // has numbered it 7, the held row gets the 7 too. `storing` must still stand on its row here,
    // as its values are bound below.
    Statement key(Held().GetConnection(),
        FormatText(R"(UPDATE %s AS r SET %s FROM %s AS t WHERE r." row" = %ld AND %s)", Held().Present(),
            JoinedSql(chosen, take), Updated().Sql(), number, JoinedSql(identity, isStored, " AND ")));
    for (int i = 0; i < std::ssize(identity); ++i)
        key.Bind(i + 1, storing, i);
    if (!key.Run())
        return false;
    if (key.ChangedRows() == 0)
        refusal = "The database has not kept it.";
    return refusal.empty() && HasKey();
}

// IS NOT also compares NULL. A column of a new row that is empty in both states is left out, which
// lets the default apply; one that had a value and was emptied is written as NULL.
StoringStep::Columns StoringStep::ChangedColumns() const
{
    return ColumnsWhere(IsNew() ? "r.%s IS NOT NULL OR f.%s IS NOT NULL" : "r.%s IS NOT f.%s");
}

// Others may have deleted it, or a CASCADE has taken it.
bool StoringStep::IsThere() const
{
    // Once the step is done the row is found by its present key, before that by the former one.
    return Statement(Held().GetConnection(),
        FormatText(R"(SELECT 1 FROM %s AS t, %s AS r WHERE r." row" = %ld AND %s)", Updated().Sql(),
            isDone ? Held().Present() : Held().Former(), number, Updated().SameKey("r")))
        .Next();
}

std::string StoringStep::Inserting(Columns const& columns) const
{
    if (columns.empty())
        return FormatText("INSERT INTO %s DEFAULT VALUES", Updated().Sql());
    return FormatText("INSERT INTO %s(%s) SELECT %s FROM %s%s", Updated().Sql(),
        JoinedSql(columns, [](auto const& each) { return QuotedName(each.name); }),
        JoinedSql(columns, [](auto const& each) { return QuotedName(each.selected); }), Held().Present(),
        HeldRows::RowIs(number));
}

// The former key finds the row, so the key itself can change: from 5 to 7 it sets 7 where the key
// is still 5.
std::string StoringStep::Updating(Columns const& columns) const
{
    auto const set = [](auto const& column) {
        return FormatText("%s = r.%s", QuotedName(column.name), QuotedName(column.selected));
    };
    return FormatText("UPDATE %s AS t SET %s FROM %s AND %s", Updated().Sql(), JoinedSql(columns, set),
        BothRows(), Updated().SameKey("f"));
}

// Some tables would take a row without.
bool StoringStep::HasKey()
{
    // If several columns of the key are empty, the last of them is named.
    for (auto const& column : Updated().Key()) {
        auto const name = Updated().SelectedName(column);
        if (!Statement(Held().GetConnection(),
                FormatText("SELECT 1 FROM %s%s AND %s IS NULL", Held().Present(), HeldRows::RowIs(number),
                    QuotedName(name)))
                 .Next())
            continue;
        refusal = FormatText("\"%s\" must not be empty.", name);
        refusedColumn = column;
    }
    return refusal.empty();
}

// A row "t" refers to one that is not there.
static std::string IsBroken(ForeignKey const& key)
{
    // One NULL among the columns means that there is no reference. Otherwise it is broken if no
    // row "o" has all the values. The leading 1 lets each part begin with AND.
    std::string isSet = "1", isSame = "1";
    for (std::size_t i = 0; i < key.columns.size() && i < key.tableColumns.size(); ++i) {
        auto const column = QuotedName(key.columns[i]);
        isSet += FormatText(" AND t.%s IS NOT NULL", column);
        isSame += FormatText(" AND o.%s = t.%s", QuotedName(key.tableColumns[i]), column);
    }
    return FormatText(
        "%s AND NOT EXISTS (SELECT 1 FROM main.%s AS o WHERE %s)", isSet, QuotedName(key.table), isSame);
}

static auto FindAmong(std::vector<UpdatedTable::Column> const& columns, std::vector<std::string> const& names)
{
    return std::ranges::find_if(columns, [&](auto const& column) {
        return std::ranges::any_of(names, [&](auto const& name) { return SameName(name, column.name); });
    });
}

// Other references may have been broken for long.
std::string StoringStep::BrokenReference(std::vector<Table> const& all)
{
    auto const changed = ChangedColumns();
    for (auto const& key : Updated().table->foreignKeys) {
        auto const column = FindAmong(changed, key.columns);
        if (column == changed.end())
            continue;
        Statement broken(Held().GetConnection(),
            FormatText(R"(SELECT t.%s FROM %s AS r, %s AS t WHERE r." row" = %ld AND %s AND %s)",
                QuotedName(column->name), Held().Present(), Updated().Sql(), number, Updated().SameKey("r"),
                IsBroken(key)));
        if (!broken.Next())
            continue;
        refusedColumn = column->name;
        return FormatText("\"%s\" is %s, which is not in %s.", column->selected, broken.Text(0), key.table);
    }
    return WhoMissesIt(all);
}

std::string StoringStep::WhoMissesIt(std::vector<Table> const& all)
{
    // A new row has no former values that others could miss. A deletion needs no changed column;
    // `column` is then the end and must not be read.
    auto const changed = deletes || IsNew() ? Columns() : ChangedColumns();
    for (auto const& other : all)
        for (auto const& key : other.foreignKeys) {
            auto const column = FindAmong(changed, key.tableColumns);
            if (!SameName(key.table, Updated().table->name) || (!deletes && column == changed.end())
                || !IsMissedIn(other.name, key))
                continue;
            refusedColumn = deletes ? "" : column->name;
            return FormatText("Rows of %s refer to it.", other.name);
        }
    return {};
}

// Looks for rows that hold the former value while no row offers it any more. If customer 5 becomes
// 7, an order with 5 is found, but not one that a CASCADE has already set to 7.
bool StoringStep::IsMissedIn(std::string const& table, ForeignKey const& key) const
{
    return Statement(Held().GetConnection(),
        FormatText(R"(SELECT 1 FROM %s AS f, main.%s AS t WHERE f." row" = %ld AND %s AND %s)",
            Held().Former(), QuotedName(table), number, ReferredHere(key), IsBroken(key)))
        .Next();
}

// As it was, "f", by a row "t".
std::string StoringStep::ReferredHere(ForeignKey const& key) const
{
    std::string condition = "1";
    for (std::size_t i = 0; i < key.columns.size() && i < key.tableColumns.size(); ++i) {
        // The former value of a column that is not selected is unknown, so no row fits.
        auto const selected = Updated().SelectedName(key.tableColumns[i]);
        condition += selected.empty()
            ? " AND 0"
            : FormatText(" AND t.%s = f.%s", QuotedName(key.columns[i]), QuotedName(selected));
    }
    return condition;
}

// The first name of the lowest rank wins: changed columns, then unchanged ones, then links. Names
// that are no columns of the table are dropped, and an empty text means that none is left. Unlike
// in ChangedColumns, a value that a new row had from the start counts as unchanged.
std::string StoringStep::ColumnToMend(std::vector<std::string> refused) const
{
    std::erase_if(refused, [&](std::string const& name) {
        return std::ranges::none_of(
            Updated().table->columns, [&](TableColumn const& column) { return SameName(column.name, name); });
    });
    auto const changed = ColumnsWhere("r.%s IS NOT f.%s");
    auto const rank = [&](std::string const& name) {
        if (rows->IsLink(Updated().SelectedName(name)))
            return 2; // another value there would give the row to another master
        return FindAmong(changed, { name }) == changed.end() ? 1 : 0;
    };
    auto const best = std::ranges::min_element(refused, {}, rank);
    return best == refused.end() ? std::string() : *best;
}

// Takes the first two values that are not missing, such as "Smith, London", each cut to 40
// characters. Blobs are passed over. A row to be deleted is named by its former state.
std::string StoringStep::Name() const
{
    constexpr int most = 2;
    auto const shorten = [](auto const& column) {
        auto const name = QuotedName(column.selected);
        return FormatText("CASE typeof(%s) WHEN 'blob' THEN NULL ELSE substr(%s, 1, 40) END", name, name);
    };
    Statement values(Held().GetConnection(),
        FormatText("SELECT %s FROM %s%s", JoinedSql(Updated().columns, shorten),
            deletes ? Held().Former() : Held().Present(), HeldRows::RowIs(number)));
    std::string text;
    int shown = 0;
    bool const isThere = values.Next();
    for (int i = 0; isThere && shown < most && i < values.ColumnCount(); ++i)
        if (!values.Get(i).IsMissing())
            text += (shown++ ? ", " : "") + values.Text(i);
    return text.empty() ? "A row of " + Updated().table->name
                        : FormatText("The row \"%s\" of %s", text, Updated().table->name);
}

void StoringStep::ReadAgain() const
{
    auto& connection = Held().GetConnection();
    if (others == Others::deletedIt)
        return Held().BecomeNew(number);
    // This has to be asked before the former state is overwritten. If A, X was read, A edited to
    // B, and C, Y is stored now, the former state becomes C, Y and the present one B, Y: the edit
    // stays and counts as a change of the new values.
    auto const untouched = ColumnsWhere("r.%s IS f.%s");
    auto const take = [](auto const& column) {
        return FormatText("%s = t.%s", QuotedName(column.selected), QuotedName(column.name));
    };
    connection.Run(
        FormatText(R"(UPDATE %s AS f SET %s FROM %s AS t WHERE f." row" = %ld AND %s)", Held().Former(),
            JoinedSql(Updated().columns, take), Updated().Sql(), number, Updated().SameKey("f")));
    for (auto const& column : untouched)
        Held().WriteSql(number, column.selected,
            FormatText("(SELECT %s FROM %s%s)", QuotedName(column.selected), Held().Former(),
                HeldRows::RowIs(number)));
}
