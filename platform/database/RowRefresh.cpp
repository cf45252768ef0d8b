#include "platform/database/RowRefresh.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>

void RowRefresh::Run() const
{
    for (auto* const rows : sets)
        ReadBack(*rows);
}

// What is stored may change other rows: by a trigger that names their table, by a reference that follows its
// key, or as the same row of the table.
bool RowRefresh::MayChangeOthers(RowSet const& rows) const
{
    bool const isElsewhere = std::ranges::any_of(sets, [&](RowSet const* other) {
        return other != &rows && SameName(other->Updated().name, rows.Updated().name);
    });
    constexpr auto others = R"(
        SELECT 1 FROM main.sqlite_schema WHERE type = 'trigger'
            AND instr(substr(lower(sql), instr(lower(sql), 'begin')), lower(?1)) UNION ALL
        SELECT 1 FROM pragma_foreign_key_list(?1)
            WHERE on_update NOT IN ('NO ACTION', 'RESTRICT') OR on_delete NOT IN ('NO ACTION', 'RESTRICT'))";
    return isElsewhere || !rows.IsPlain()
        || Statement(connection, others).Bind(1, rows.Updated().table->name).Next();
}

// What was typed into, and whatever else may have changed with it. New ones that nobody has touched stay as
// they are.
void RowRefresh::ReadBack(RowSet& rows) const
{
    auto& held = rows.Held();
    auto const touched
        = FormatText(R"(SELECT " row" FROM %s WHERE " row" NOT IN (%s))", held.Former(), held.NewRows());
    if (rows.Updated().KnowsKey()) {
        bool const mayBeOthers = MayChangeOthers(rows);
        ReadStored(rows,
            mayBeOthers ? FormatText(R"(r." row" NOT IN (%s))", held.NewRows())
                        : FormatText(R"(r." row" IN (%s))", touched));
        if (mayBeOthers)
            DropGone(rows);
        if (rows.IsPlain())
            DropReplaced(rows, touched);
        ForgetFormerOwners(rows);
        ReadJoined(rows, touched);
    }
    held.ForgetFormer();
    rows.Forget();
}

void RowRefresh::ReadStored(RowSet const& rows, std::string const& condition) const
{
    auto const take = [](auto const& column) {
        return FormatText("%s = t.%s", QuotedName(column.selected), QuotedName(column.name));
    };
    auto const differs = [](auto const& column) {
        return FormatText("r.%s IS NOT t.%s", QuotedName(column.selected), QuotedName(column.name));
    };
    connection.Run(FormatText("UPDATE %s AS r SET %s FROM %s AS t WHERE %s AND %s AND (%s)",
        rows.Held().Present(), JoinedSql(rows.Updated().columns, take), rows.Updated().Sql(), condition,
        rows.Updated().SameKey("r"), JoinedSql(rows.Updated().columns, differs, " OR ")));
}

// The town of the former customer is not that of the next one. If the SELECT still gives the row, it tells.
void RowRefresh::ForgetFormerOwners(RowSet const& rows) const
{
    auto const& updated = rows.Updated();
    for (auto const& key : updated.table->foreignKeys) {
        auto const isOther = [&](std::string const& column) {
            auto const name = updated.SelectedName(column);
            return name.empty() ? "0" : FormatText("r.%s IS NOT f.%s", QuotedName(name), QuotedName(name));
        };
        std::string forgotten;
        for (auto const& column : rows.Selected().columns)
            if (SameName(column.table, key.table) && updated.StoredName(column.name).empty())
                forgotten += (forgotten.empty() ? "" : ", ") + QuotedName(column.name) + " = NULL";
        if (!forgotten.empty())
            connection.Run(FormatText(R"(UPDATE %s AS r SET %s FROM %s AS f WHERE r." row" = f." row")"
                                      R"( AND r." row" NOT IN (%s) AND (%s))",
                rows.Held().Present(), forgotten, rows.Held().Former(), rows.Held().NewRows(),
                JoinedSql(key.columns, isOther, " OR ")));
    }
}

// The other columns follow the keys that were stored. Where the SELECT has a key more than once, only what is
// the same in all of its rows is certain.
void RowRefresh::ReadJoined(RowSet const& rows, std::string const& touched) const
{
    auto joined = rows.Held().Columns();
    std::erase_if(joined, [&](std::string const& name) { return !rows.Updated().StoredName(name).empty(); });
    if (joined.empty())
        return;
    bool const isElsewhere
        = std::ranges::any_of(joined, [&](std::string const& name) { return ShowsStored(rows, name); });
    auto const changed
        = isElsewhere ? FormatText(R"(SELECT " row" FROM %s)", rows.Held().Present()) : touched;
    auto const selectedKey
        = [&](std::string const& column) { return QuotedName(rows.Updated().SelectedName(column)); };
    auto const keys = JoinedSql(rows.Updated().Key(), selectedKey);
    auto const isSame = [&](std::string const& column) {
        return FormatText("o.%s = r.%s", selectedKey(column), selectedKey(column));
    };
    auto const isCertain = [](std::string const& name) { return QuotedName(" certain " + name); };
    auto const value = [&](std::string const& name) {
        auto const column = QuotedName(name);
        return FormatText("max(%s) AS %s, min(%s) IS max(%s) AND count(%s) IN (0, count(*)) AS %s", column,
            column, column, column, column, isCertain(name));
    };
    auto const take = [&](std::string const& name) {
        auto const column = QuotedName(name);
        return FormatText("%s = iif(o.%s, o.%s, r.%s)", column, isCertain(name), column, column);
    };
    auto const given = FormatText(
        R"(" all"(%s) AS %s)", JoinedSql(rows.Held().Columns(), QuotedName), AsTable(rows.Request().select));
    auto const once = FormatText( // or SQLite works out a sum for each time that it is named below
        R"(" once" AS MATERIALIZED (SELECT %s, %s FROM " all")"
        R"( WHERE (%s) IN (SELECT %s FROM %s WHERE " row" IN (%s))))",
        keys, JoinedSql(joined, QuotedName), keys, keys, rows.Held().Present(), changed);
    auto const each = FormatText(
        R"(" each" AS (SELECT %s, %s FROM " once" GROUP BY %s))", keys, JoinedSql(joined, value), keys);
    Statement again(connection,
        FormatText(
            R"(WITH %s, %s, %s UPDATE %s AS r SET %s FROM " each" AS o WHERE %s AND r." row" NOT IN (%s))",
            given, once, each, rows.Held().Present(), JoinedSql(joined, take),
            JoinedSql(rows.Updated().Key(), isSame, " AND "), rows.Held().NewRows()));
    for (std::size_t i = 0; i < rows.Request().arguments.size(); ++i)
        again.Bind(static_cast<int>(i) + 1, rows.Request().arguments[i]);
    again.Run();
}

// A new name of a customer or a boss stands beside the rows of others, too, and a sum may be one of any rows.
bool RowRefresh::ShowsStored(RowSet const& rows, std::string const& name) const
{
    auto const column = std::ranges::find(rows.Selected().columns, name, &SelectedColumn::name);
    if (column->table.empty())
        return MayChangeOthers(rows);
    return std::ranges::any_of(
        sets, [&](RowSet const* stored) { return SameName(stored->Updated().name, column->table); });
}

static void Drop(HeldRows& held, std::string const& select)
{
    Statement dropped(held.GetConnection(), select);
    std::vector<std::int64_t> numbers;
    while (dropped.Next())
        numbers.push_back(dropped.Get(0).Integer());
    for (auto const number : numbers)
        held.Drop(number);
}

// A CASCADE or a trigger may have deleted more rows than somebody has here.
void RowRefresh::DropGone(RowSet& rows)
{
    auto const hasKey = [&](std::string const& column) {
        return FormatText("r.%s IS NOT NULL", QuotedName(rows.Updated().SelectedName(column)));
    };
    Drop(rows.Held(),
        FormatText(R"(SELECT r." row" FROM %s AS r WHERE r." row" NOT IN (%s) AND %s)"
                   " AND NOT EXISTS (SELECT 1 FROM %s AS t WHERE %s)",
            rows.Held().Present(), rows.Held().NewRows(), JoinedSql(rows.Updated().Key(), hasKey, " AND "),
            rows.Updated().Sql(), rows.Updated().SameKey("r")));
}

// Somebody else has deleted them, and a row that was stored now has got their key. Beside it, they would be
// taken for the same one. Without a new key there are none, and nothing is looked through.
void RowRefresh::DropReplaced(RowSet& rows, std::string const& touched)
{
    auto const& held = rows.Held();
    auto const selected
        = [&](std::string const& column) { return QuotedName(rows.Updated().SelectedName(column)); };
    auto const keys = JoinedSql(rows.Updated().Key(), selected);
    auto const keysIn = [&](std::string const& table) {
        return FormatText(R"(SELECT %s FROM %s WHERE " row" IN (%s))", keys, table, touched);
    };
    auto const newKeys = keysIn(held.Present()) + " EXCEPT " + keysIn(held.Former());
    if (Statement(held.GetConnection(), newKeys).Next())
        Drop(rows.Held(),
            FormatText(
                R"(SELECT " row" FROM %s WHERE (%s) IN (%s) AND " row" NOT IN (SELECT " row" FROM %s))",
                held.Present(), keys, newKeys, held.Former()));
}
