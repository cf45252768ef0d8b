/*
 * Reads from SQLite what tables, keys and declared types a database has, and describes the columns
 * that a SELECT gives. The loaders put columns first, then unique indexes, foreign keys and the
 * row number into a Table, since each later step looks at what the earlier ones found.
 * vmSelectedColumns prepares the SELECT without running it; FindTypes and FindDateForms then
 * refine its result in place by reading stored values. The functions at the end work on the text
 * of a declared type alone and need no connection.
 */
#include "platform/database/Tables.h"

#include "platform/CodePage.h"
#include "platform/database/SelectSources.h"
#include "platform/database/SqlWords.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"
#include "platform/values/StoredDates.h"

#include <sqlite3.h>

#include <algorithm>
#include <utility>

namespace {

// Takes the first number within the brackets: 40 for "varchar(40)", and 8 for "decimal(8, 2)",
// where it counts the digits before and after the comma together. A type without a bracket gives
// 0, which stands for any length.
int LengthOf(std::string_view type)
{
    auto const bracket = type.find('(');
    return bracket == std::string_view::npos ? 0
                                             : static_cast<int>(ParseInteger(type.substr(bracket + 1)).value);
}

// A number, a quoted text or a word for one, written so that it is the same in every statement.
std::string ConstantIn(std::string_view expression)
{
    if (ParseDouble(expression).whole)
        return std::string(expression);
    if (SameName(expression, "true") || SameName(expression, "false"))
        return SameName(expression, "true") ? "1" : "0";
    // A text of one character could be a quote that is its own front and back, so anything shorter
    // than two gets a blank here and is turned down by the next check.
    char const quote = expression.size() < 2 ? ' ' : expression.front();
    if ((quote != '\'' && quote != '"') || expression.back() != quote)
        return {};
    std::string text = "'";
    for (std::size_t i = 1; i + 1 < expression.size(); ++i) {
        // Within the text a quote counts only when it is doubled. In 'it''s' the second one is
        // skipped and the pair is written as two again. In 'a' || 'b' a blank follows the quote,
        // so the expression is no constant and gives an empty result.
        if (expression[i] == quote && (++i + 1 >= expression.size() || expression[i] != quote))
            return {}; // there is more than one text
        // The result is quoted with ' whatever the source used, so an apostrophe has to be
        // doubled: "it's" becomes 'it''s'.
        text.append(expression[i] == '\'' ? 2 : 1, expression[i]);
    }
    return text + '\'';
}

// Appends to the columns, the key and the unique lists of the table, so it expects them to be
// empty. It has to come before LoadUniqueIndexes, which looks up columns and key.
void LoadColumns(Connection& connection, Table& table)
{
    // SQLite marks hidden columns of virtual tables with 1, and generated ones with 2 or 3. The
    // former are left out, the latter are kept and flagged.
    Statement columns(connection,
        "SELECT name, type, \"notnull\", pk, dflt_value, hidden > 1 FROM pragma_table_xinfo(?)"
        " WHERE hidden <> 1 ORDER BY cid");
    columns.Bind(1, table.name);
    std::vector<std::pair<std::int64_t, std::string>> key;
    while (columns.Next()) {
        // A column whose name cannot be written in a statement is left out; CountUnlisted counts
        // it.
        if (!columns.IsName(0))
            continue;
        auto const type = columns.Text(1);
        table.columns.push_back({ .name = columns.Text(0),
            .type = type,
            .length = LengthOf(type),
            .notNull = columns.Get(2).Integer() != 0,
            .isGenerated = columns.Get(5).Integer() != 0,
            .constant = columns.IsWhole(4) ? ConstantIn(columns.Text(4)) : std::string() });
        if (auto const place = columns.Get(3).Integer())
            key.emplace_back(place, columns.Text(0));
    }
    // The pk field gives the place within the key, counted from 1, and 0 for other columns. With
    // columns a, b and PRIMARY KEY (b, a) the rows arrive as (2, a), (1, b), and sorting yields b,
    // a.
    std::ranges::sort(key);
    for (auto& [place, name] : key)
        table.key.push_back(std::move(name));
    // An INTEGER PRIMARY KEY has no index of its own, so LoadUniqueIndexes would not find it; it
    // has to be entered here.
    if (!key.empty())
        table.unique.push_back(table.key);
}

// Without a primary key it is the first unique index in which no value can be missing.
void LoadUniqueIndexes(Connection& connection, Table& table)
{
    // Partial indexes are skipped because they keep only some of the rows apart. The names of one
    // index come joined by line ends, one row for each index.
    Statement indexes(connection,
        "SELECT i.name, group_concat(c.name, char(10)) FROM pragma_index_list(?) i, "
        "pragma_index_info(i.name) c"
        " WHERE i.\"unique\" AND NOT i.partial GROUP BY i.seq"
        " HAVING count(c.name) = count(*) ORDER BY i.seq DESC"); // "lower(name)" has no name
    indexes.Bind(1, table.name);
    while (indexes.Next()) {
        std::vector<std::string> names;
        auto const joined = indexes.Text(1);
        // Cuts the joined names apart. The last one ends at the end of the text, and begin then
        // lies one past it, which ends the loop: for "a\nb" begin is 0, 2 and 4.
        for (std::size_t begin = 0; begin <= joined.size();) {
            auto const end = std::min(joined.find('\n', begin), joined.size());
            names.push_back(joined.substr(begin, end - begin));
            begin = end + 1;
        }
        // SQLite lets several rows with NULL into a unique index, so one nullable column is enough
        // to make it unfit as a key. A name that LoadColumns left out makes it unfit, too.
        bool const isKey = std::ranges::all_of(names, [&](auto const& name) {
            auto const column = std::ranges::find(table.columns, name, &TableColumn::name);
            return column != table.columns.end() && column->notNull;
        });
        // A primary key, or a fitting index found earlier, stays. The names are copied here
        // because they are moved into the unique list next, whether or not they became the key.
        if (isKey && table.key.empty())
            table.key = names;
        table.unique.push_back(std::move(names));
    }
}

void LoadColumnsAndKeys(Connection& connection, Table& table)
{
    LoadColumns(connection, table);
    LoadUniqueIndexes(connection, table);
}

void LoadForeignKeys(Connection& connection, Table& table)
{
    Statement keys(connection,
        "SELECT id, \"table\", \"from\", \"to\", on_update = 'CASCADE' FROM pragma_foreign_key_list(?)"
        " ORDER BY id DESC, seq");
    keys.Bind(1, table.name);
    std::int64_t former = -1;
    while (keys.Next()) {
        if (std::exchange(former, keys.Get(0).Integer()) != former)
            table.foreignKeys.push_back({ .table = keys.Text(1), .followsKey = keys.Get(4).Integer() != 0 });
        table.foreignKeys.back().columns.push_back(keys.Text(2));
        // A declaration such as "REFERENCES town" names no columns, and "to" is NULL. tableColumns
        // then stays empty until vmLoadTableList or vmLoadTable fills in the key of the other
        // table.
        if (!keys.Get(3).IsMissing())
            table.foreignKeys.back().tableColumns.push_back(keys.Text(3));
    }
}

// SQLite knows the row number by three names, and a real column of such a name hides it. With a
// column "rowid" the choice falls on "_rowid_". Needs the columns to be loaded.
void FindRowNumber(Connection& connection, Table& table)
{
    for (std::string const name : { "rowid", "_rowid_", "oid" }) {
        bool const isColumn = std::ranges::any_of(
            table.columns, [&](TableColumn const& column) { return SameName(column.name, name); });
        if (isColumn || table.isView)
            continue;
        // A table WITHOUT ROWID has none of the three, so the statement cannot be prepared and
        // rowNumber stays empty. Trying the other names would change nothing, hence the return
        // after the first free one.
        if (Statement(connection, "SELECT t." + name + " FROM " + QuotedName(table.name) + " AS t").IsValid())
            table.rowNumber = name;
        return;
    }
}

// A statement that is only prepared relies on the tables as they were when they were last read.
bool ReadSchema(Connection& connection)
{
    // What the row holds does not matter. Running the statement makes SQLite compare its cached
    // schema with the database and read it again if another connection has changed it.
    Statement schema(connection, "SELECT 1 FROM main.sqlite_schema LIMIT 1");
    return schema.IsValid() && schema.Run();
}

// How a result calls its table: "w" in "w.name".
std::string AliasIn(std::string_view result)
{
    // former trails one word behind, so at each point it holds what stands before it. A result
    // without a point at depth 0 gives an empty alias.
    std::string alias, former;
    for (auto const& word : WordsOfSql(result)) {
        if (word.depth == 0 && word.Is(".")) // the last one counts: main.people.name
            alias = former;
        former = word.text;
    }
    return alias;
}

// SQLite returns null for the table and the origin of a result that is worked out. That becomes an
// empty text, which the rest of the code tests for.
std::string TextOf(char const* utf8) { return utf8 ? FromUtf8(utf8) : std::string(); }

// Tables and views, without those in which others keep their index.
constexpr auto listed = " FROM main.sqlite_schema WHERE type IN ('table', 'view')"
                        " AND name NOT LIKE 'sqlite\\_%' ESCAPE '\\'"
                        " AND name NOT IN (SELECT name FROM pragma_table_list WHERE type = 'shadow')";

// All, or the one of that name. None: they cannot be read.
std::optional<std::vector<Table>> LoadTables(Connection& connection, std::string_view name)
{
    std::vector<Table> tables;
    Statement names(connection,
        std::string("SELECT name, type = 'view'") + listed
            + " AND (?1 = '' OR name = ?1 COLLATE NOCASE) ORDER BY name COLLATE NOCASE");
    names.Bind(1, std::string(name));
    while (names.Next())
        if (names.IsName(0))
            tables.push_back({ .name = names.Text(0), .isView = names.Get(1).Integer() != 0 });
    // The loop also ends when reading fails. Without this check a list that broke off would pass
    // for a complete one.
    if (!names.IsDone())
        return {};
    for (auto& table : tables) {
        LoadColumnsAndKeys(connection, table);
        LoadForeignKeys(connection, table);
        FindRowNumber(connection, table);
    }
    return tables;
}

}

// The references are completed in a second pass, because a key may point to a table that comes
// later in the list. When the other table is not listed, tableColumns stays empty.
std::optional<std::vector<Table>> vmLoadTableList(Connection& connection)
{
    auto tables = LoadTables(connection, {});
    if (tables)
        for (auto& table : *tables)
            for (auto& key : table.foreignKeys)
                if (auto const* const other = FindTable(*tables, key.table);
                    other && key.tableColumns.empty())
                    key.tableColumns = other->key; // the usual case need not be written
    return tables;
}

int CountUnlisted(Connection& connection)
{
    // The first half gives the names of tables, the second those of their columns, with the same
    // filters as in loading. A table that cannot be named and has two such columns counts as 3.
    Statement names(connection,
        FormatText(
            "SELECT name%s UNION ALL SELECT c.name FROM (SELECT name AS t%s), pragma_table_xinfo(t) AS c"
            " WHERE c.hidden <> 1",
            listed, listed));
    int count = 0;
    while (names.Next())
        count += !names.IsName(0);
    return count;
}

// Loads only the table asked for, and of those it refers to just the columns and keys, to complete
// references that name no columns.
std::optional<Table> vmLoadTable(Connection& connection, std::string_view name)
{
    // LoadTables takes an empty name as a wish for all tables, and the first of them would be
    // returned here.
    auto tables = name.empty() ? std::nullopt : LoadTables(connection, name);
    if (!tables || tables->empty())
        return {};
    auto& table = tables->front();
    for (auto& key : table.foreignKeys)
        if (key.tableColumns.empty()) {
            Table other { .name = key.table };
            LoadColumnsAndKeys(connection, other);
            key.tableColumns = std::move(other.key);
        }
    // table is a reference into the list, so it would be copied without the move.
    return std::move(table);
}

std::string ReasonForNoTable(Connection& connection, std::string const& name)
{
    // Reads the whole list again to tell two cases apart: if that works, the name is missing,
    // otherwise the connection has the reason.
    return vmLoadTableList(connection) ? FormatText("The database has no table %s.", name)
                                       : connection.Failure();
}

bool RefersTo(Table const& table, std::string_view other)
{
    return std::ranges::any_of(
        table.foreignKeys, [&](ForeignKey const& key) { return SameName(key.table, other); });
}

// The pointer leads into the vector that was passed. It must not outlive it or be used after the
// vector has grown.
Table const* FindTable(std::vector<Table> const& tables, std::string_view name)
{
    auto const found
        = std::ranges::find_if(tables, [&](auto const& each) { return SameName(each.name, name); });
    return found == tables.end() ? nullptr : &*found;
}

bool IsOfChangedRow(SelectedColumns const& selected, SelectedColumn const& column, Table const& table)
{
    auto const isKey = [&](SelectedColumn const& each) {
        return SameName(each.table, table.name)
            && std::ranges::any_of(
                table.key, [&](std::string const& key) { return SameName(key, each.column); });
    };
    // The first selected column of the key decides which alias is meant. In "SELECT w.id, w.name,
    // b.name FROM worker w JOIN worker b" that is w, so w.name belongs to the changed row and
    // b.name does not. If no key column is selected or an alias is unknown, the table alone
    // decides.
    auto const key = std::ranges::find_if(selected.columns, isKey);
    return SameName(column.table, table.name)
        && std::ranges::any_of(
            selected.updateTables, [&](std::string const& name) { return SameName(name, table.name); })
        && (key == selected.columns.end() || key->alias.empty() || column.alias.empty()
            || SameName(key->alias, column.alias));
}

// The line end closes a comment.
std::string AsTable(std::string_view select)
{
    // Drops semicolons and blanks at the end: "SELECT 1;" becomes "(SELECT 1", a line end and ")".
    // A semicolon further in stays and makes the enclosing statement invalid, by which
    // vmSelectedColumns notices a second statement.
    return "(" + std::string(select.substr(0, select.find_last_not_of("; \t\r\n") + 1)) + "\n)";
}

// "name", else "town.name", else "town.name:2".
static std::string FreeName(SelectedColumn const& column, SelectedColumns const& others)
{
    auto const isTaken = [&](std::string const& name) {
        return std::ranges::any_of(
            others.columns, [&](auto const& each) { return SameName(each.name, name); });
    };
    auto name = column.name;
    // A column that is worked out has no table to put in front, so it goes straight on to the
    // numbers.
    if (isTaken(name) && !column.table.empty())
        name = column.table + '.' + name;
    // Each round cuts off the number of the one before, so "name:2" is followed by "name:3" and
    // not by "name:2:3".
    for (int number = 2; isTaken(name); ++number)
        name = name.substr(0, name.rfind(':')) + ':' + std::to_string(number);
    return name;
}

// SQLite names the real table here and not its alias, which is why the alias has to be found in
// the text of the SELECT. These functions exist only if SQLite was built with
// SQLITE_ENABLE_COLUMN_METADATA.
static SelectedColumn GivenColumn(sqlite3_stmt* select, int place)
{
    SelectedColumn column { .name = TextOf(sqlite3_column_name(select, place)),
        .table = TextOf(sqlite3_column_table_name(select, place)),
        .column = TextOf(sqlite3_column_origin_name(select, place)),
        .type = TextOf(sqlite3_column_decltype(select, place)) };
    column.length = LengthOf(column.type);
    return column;
}

std::optional<SelectedColumns> vmSelectedColumns(
    Connection& connection, std::string_view select, std::string& reason)
{
    if (select.find_first_not_of("; \t\r\n") == select.npos) {
        reason = "There is no SELECT.";
        return {};
    }
    // Has to come before the SELECT is prepared, or its columns could be those of an outdated
    // schema.
    if (!ReadSchema(connection)) {
        reason = connection.Failure();
        return {};
    }
    // Only something that gives rows can stand in brackets after FROM, so an UPDATE fails here
    // although it could be prepared by itself.
    Statement const alone(connection, "SELECT * FROM " + AsTable(select));
    Statement const plain(connection, select); // with the names that the columns really have
    if (!alone.IsValid() || !plain.IsValid()) {
        reason = connection.Failure();
        return {};
    }
    SelectedColumns selected;
    auto const written = WrittenResults(connection, PartsOf(select));
    // Only if there are as many written results as columns does the same place mean the same
    // column. Otherwise the aliases are left empty rather than given to the wrong ones.
    bool const areListed = std::ssize(written) == plain.ColumnCount();
    auto const mixed = MixedColumns(connection, select);
    auto const uncertain = UncertainTables(connection, select);
    for (int i = 0; i < plain.ColumnCount(); ++i) {
        auto column = GivenColumn(plain.Handle(), i);
        column.alias = areListed ? AliasIn(written[static_cast<std::size_t>(i)]) : std::string();
        // Comes before the table may be cleared below, since a repeated name needs it, and before
        // the column is added, since it would then find its own name taken.
        column.name = FreeName(column, selected);
        // From here on such a column counts as one that is worked out: it adds no table and takes
        // no changes.
        if (mixed.contains({ column.table, column.column }))
            column.table = column.column = {};
        if (!column.table.empty()
            && std::ranges::find(selected.tables, column.table) == selected.tables.end()) {
            selected.tables.push_back(column.table);
            if (!uncertain.contains(LowerName(column.table)))
                selected.updateTables.push_back(column.table);
        }
        selected.columns.push_back(std::move(column));
    }
    // SQLite counts parameters from 1. The first character of a name is its mark, so ":from" gives
    // "from"; a plain "?" has no name and gets its number.
    for (int i = 1; i <= sqlite3_bind_parameter_count(plain.Handle()); ++i) {
        auto const* const name = sqlite3_bind_parameter_name(plain.Handle(), i);
        selected.arguments.push_back(name ? FromUtf8(name + 1) : std::to_string(i));
    }
    return selected;
}

// A text counts as a date only if it can be read as one. Missing values are to be sorted out by
// the caller.
static std::string TypeOf(Value const& value)
{
    return std::holds_alternative<std::int64_t>(value)                  ? "INTEGER"
        : std::holds_alternative<double>(value)                         ? "REAL"
        : vmParseDateTime(value.Text(), DateTimeKind::Date).has_value() ? "DATE"
                                                                        : "TEXT";
}

void FindTypes(Connection& connection, std::string_view select, SelectedColumns& selected)
{
    constexpr auto rowsToLookAt = " LIMIT 20";
    // Has one entry for each column, at the same place, and null for those whose type is known. If
    // all are null, the loop below reads no row.
    std::vector<SelectedColumn*> untyped;
    for (auto& column : selected.columns)
        untyped.push_back(column.type.empty() ? &column : nullptr);
    auto const isNumber = [](std::string const& type) { return type == "INTEGER" || type == "REAL"; };
    Statement rows(connection, "SELECT * FROM " + AsTable(select) + rowsToLookAt);
    while (std::ranges::count(untyped, nullptr) < std::ssize(untyped) && rows.Next())
        for (int i = 0; i < std::min<int>(rows.ColumnCount(), std::ssize(untyped)); ++i) {
            auto* const column = untyped[static_cast<std::size_t>(i)];
            auto const value = rows.Get(i);
            if (!column || value.IsMissing())
                continue;
            auto const type = TypeOf(value);
            // Joins the types seen so far: INTEGER and REAL make REAL, while INTEGER and DATE make
            // TEXT, which no later value changes. A column with nothing but missing values keeps
            // its empty type.
            column->type = column->type.empty() || column->type == type ? type
                : isNumber(column->type) && isNumber(type)              ? "REAL"
                                                                        : "TEXT";
        }
    // Asks the whole table and not just the first rows, and stops at the first match. For a column
    // that is worked out there is nothing to ask, so the answer is no.
    auto const holds = [&](SelectedColumn const& column, std::string_view type) {
        return !column.table.empty()
            && Statement(connection,
                FormatText("SELECT 1 FROM main.%s WHERE typeof(%s) = '%s'", QuotedName(column.table),
                    QuotedName(column.column), type))
                   .Next();
    };
    for (auto& column : selected.columns) {
        // House numbers: 12, but somewhere also 12a. And "BLOB" may only mean that a text can be long.
        bool const isGuess = isNumber(column.type) && std::ranges::find(untyped, &column) != untyped.end();
        // A declared number type is left alone even if texts are stored there; only a guessed one
        // gives way. A BLOB column becomes TEXT if it holds texts and not a single blob.
        if ((isGuess || (HoldsBytes(column.type) && !holds(column, "blob"))) && holds(column, "text"))
            column.type = "TEXT";
    }
}

void FindDateForms(Connection& connection, SelectedColumns& selected)
{
    // The first limit also closes the bracket of the inner SELECT. It bounds the rows that are
    // read, the second one the texts that are kept from them.
    constexpr auto rowsToLookAt = " LIMIT 1000)", textsToLookAt = " LIMIT 50";
    for (auto& column : selected.columns) {
        auto const kind = KindOfColumn(column.type);
        bool const mayHaveDays = kind == ColumnKind::text || kind == ColumnKind::date
            || kind == ColumnKind::time || kind == ColumnKind::dateTime || kind == ColumnKind::timestamp;
        if (column.table.empty() || !mayHaveDays)
            continue;
        Statement rows(connection,
            "SELECT day FROM (SELECT " + QuotedName(column.column) + " AS day FROM main."
                + QuotedName(column.table) + rowsToLookAt + " WHERE typeof(day) = 'text' AND length(day) < 30"
                + textsToLookAt);
        std::vector<std::string> texts;
        while (rows.Next())
            texts.push_back(rows.Text(0));
        column.dateForm = FormOfStoredDates(texts);
        column.typicalText = TypicalText(texts);
        // Only with the month in front is there a doubt: 03/04/2024 can be read either way.
        if (!column.dateForm.starts_with("mm"))
            continue;
        // All of them may be early in their months. Others tell the day from the month.
        auto const name = QuotedName(column.column);
        // Looks through the table for texts in which one of the first two numbers is above 12. The
        // cast takes the digits in front: "25/03/2024" gives 25 at once, "03/25/2024" gives it
        // after the first slash. The form is then worked out again from the old and the new texts
        // together.
        Statement clear(connection,
            FormatText("SELECT %s FROM main.%s WHERE typeof(%s) = 'text' AND (CAST(%s AS INTEGER) > 12"
                       " OR CAST(substr(%s, instr(%s, '/') + 1) AS INTEGER) > 12)%s",
                name, QuotedName(column.table), name, name, name, name, textsToLookAt));
        while (clear.Next())
            texts.push_back(clear.Text(0));
        column.dateForm = FormOfStoredDates(texts);
        column.typicalText = TypicalText(texts);
    }
}

ColumnKind KindOfColumn(std::string_view declaredType)
{
    // The first word found in the type wins, so longer words stand before those they contain: with
    // "date" in front, "datetime" would lose its time. A type with none of these words, or an
    // empty one, counts as text.
    constexpr std::pair<std::string_view, ColumnKind> words[] = { { "timestamp", ColumnKind::timestamp },
        { "datetime", ColumnKind::dateTime }, { "date", ColumnKind::date }, { "time", ColumnKind::time },
        { "int", ColumnKind::longNumber }, { "bool", ColumnKind::longNumber }, { "dec", ColumnKind::decimal },
        { "numeric", ColumnKind::decimal }, { "money", ColumnKind::decimal },
        { "currency", ColumnKind::decimal }, { "real", ColumnKind::real }, { "floa", ColumnKind::number },
        { "doub", ColumnKind::number }, { "number", ColumnKind::number } };
    auto const type = LowerName(declaredType);
    auto const found = std::ranges::find_if(
        words, [&](auto const& word) { return type.find(word.first) != std::string::npos; });
    return found == std::end(words) ? ColumnKind::text : found->second;
}

std::string_view AffinityOf(std::string_view declaredType)
{
    // Here, too, the order decides: "int" comes first, so "floating point" is INTEGER. A type
    // without any of the words, such as "date", is NUMERIC, but an empty one is BLOB.
    constexpr std::pair<std::string_view, std::string_view> words[] = { { "int", "INTEGER" },
        { "char", "TEXT" }, { "clob", "TEXT" }, { "text", "TEXT" }, { "blob", "BLOB" }, { "real", "REAL" },
        { "floa", "REAL" }, { "doub", "REAL" }, { "any", "BLOB" } };
    auto const type = LowerName(declaredType);
    auto const found = std::ranges::find_if(
        words, [&](auto const& word) { return type.find(word.first) != std::string::npos; });
    return type.empty() ? "BLOB" : found == std::end(words) ? "NUMERIC" : found->second;
}

bool HoldsBytes(std::string_view declaredType)
{
    // The affinity alone would not do, since a column without a type has it as well. The word
    // alone would not either: it does not count when an earlier one in the list decides.
    return AffinityOf(declaredType) == "BLOB" && LowerName(declaredType).find("blob") != std::string::npos;
}

std::string TypeText(SelectedColumn const& column)
{
    constexpr int longestText = 32766;
    // In the order of ColumnKind, whose value is the index. A new kind needs its word at the same
    // place.
    constexpr std::string_view words[]
        = { "char", "number", "long", "real", "decimal", "date", "time", "datetime", "timestamp" };
    auto const kind = KindOfColumn(column.type);
    std::string const word(words[static_cast<std::size_t>(kind)]);
    if (kind == ColumnKind::text)
        return FormatText("char(%i)", column.length > 0 ? column.length : longestText);
    if (kind != ColumnKind::decimal)
        return word;
    if (column.length == 0) // without digits it takes any number
        return std::string(words[static_cast<std::size_t>(ColumnKind::number)]);
    // The number in the result is that of the decimals and not the total: "decimal(8, 2)" gives
    // "decimal(2)", and "decimal(8)" gives "decimal(0)".
    return FormatText("decimal(%i)", DecimalsOf(column));
}

int DecimalsOf(SelectedColumn const& column)
{
    constexpr std::int64_t most = 15;
    auto const comma = column.type.find(',');
    // Reads what follows the comma and keeps it between 0 and 15. Without a comma, or for another
    // kind, there are no decimals.
    return KindOfColumn(column.type) != ColumnKind::decimal || comma == std::string::npos
        ? 0
        : static_cast<int>(
            std::clamp<std::int64_t>(ParseInteger(column.type.substr(comma + 1)).value, 0, most));
}

int WholeDigitsOf(SelectedColumn const& column)
{
    // From "decimal(8, 2)" it is 8 - 2 = 6. "decimal(2, 2)" would give 0, which stands for any
    // number, so at least 1 is returned.
    return KindOfColumn(column.type) == ColumnKind::decimal && column.length > 0
        ? std::max(column.length - DecimalsOf(column), 1)
        : 0;
}
