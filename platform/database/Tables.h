#pragma once

#include "platform/database/Connection.h"

#include <optional>

struct TableColumn {
    std::string name, type; // as it was declared, "varchar(40)"
    int length = 0; // 0: any
    bool notNull = false;
    bool isGenerated = false; // worked out by the database: nobody stores it
    std::string constant; // its default as SQL writes it; empty when it has to be worked out, or has none

    bool HasEmptyTexts() const { return notNull && constant == "''"; } // in place of missing ones
};

struct ForeignKey {
    std::vector<std::string> columns;
    std::string table;
    std::vector<std::string> tableColumns;
    bool followsKey = false; // to another value: ON UPDATE CASCADE
};

struct Table {
    std::string name;
    bool isView = false;
    std::vector<TableColumn> columns;
    std::vector<std::string> key; // of a row; empty: a changed row could not be found again
    std::vector<std::vector<std::string>> unique; // columns in which no two rows are the same; the key, too
    std::vector<ForeignKey> foreignKeys;
    std::string rowNumber; // the name of what numbers its rows, whatever their key is; some tables have none
};

std::optional<std::vector<Table>> vmLoadTableList(Connection&); // none: the connection knows why
// Tables and columns that are left out there: no statement could name them, since the code page lacks
// characters.
int CountUnlisted(Connection&);
std::optional<Table> vmLoadTable(Connection&, std::string_view name); // alone; none: it cannot be read
std::string ReasonForNoTable(Connection&, std::string const& name); // then: a sentence
bool RefersTo(Table const&, std::string_view other); // by a foreign key
Table const* FindTable(std::vector<Table> const&, std::string_view name); // null when there is none

struct SelectedColumn {
    std::string name; // the second one of a name is called "table.column"
    std::string table, column; // empty when it is worked out
    std::string alias; // by which the SELECT calls the table, as in "w.name"; else empty
    std::string type;
    int length = 0;
    std::string dateForm; // "dd.mm.yyyy", in which the table writes days; empty: the year comes first
    std::string typicalText; // as new ones are written
};

struct SelectedColumns {
    std::vector<SelectedColumn> columns;
    std::vector<std::string> arguments; // names without the colon, in order
    std::vector<std::string> tables;
    std::vector<std::string> updateTables; // those that can take changes
};

// Whether a column is one of the row that takes the changes. Joined to itself, a table has a row for each
// alias, and the first column of its key tells which one is meant.
bool IsOfChangedRow(SelectedColumns const&, SelectedColumn const&, Table const&);

// What a SELECT gives. None: it is no single SELECT, or does not fit the tables; the reason is a sentence.
std::optional<SelectedColumns> vmSelectedColumns(Connection&, std::string_view select, std::string& reason);

// What is worked out has no type, and some columns were declared without one: the first values tell, as far
// as there are rows.
void FindTypes(Connection&, std::string_view select, SelectedColumns&);

void FindDateForms(Connection&, SelectedColumns&); // by what stands in the tables

// A SELECT as a table within another statement. Nothing in it can end that statement.
std::string AsTable(std::string_view select);

// What kind of value a column of this declared type holds.
enum class ColumnKind : std::uint8_t {
    text,
    number,
    longNumber,
    real,
    decimal,
    date,
    time,
    dateTime,
    timestamp
};
ColumnKind KindOfColumn(std::string_view declaredType);
// The type that makes SQLite treat values as it does in a column of that one.
std::string_view AffinityOf(std::string_view declaredType);
bool HoldsBytes(std::string_view declaredType); // such as pictures
std::string TypeText(SelectedColumn const&); // "char(20)", "decimal(2)", "long"
// Of a column that was declared like "decimal(8, 2)".
int DecimalsOf(SelectedColumn const&); // 2
int WholeDigitsOf(SelectedColumn const&); // 6; 0: any number
