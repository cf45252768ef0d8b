#pragma once

#include "platform/database/Tables.h"

#include <set>

// The table that takes the changes of rows, as their SELECT shows it.
struct UpdatedTable {
    UpdatedTable() = default;
    // What is selected from another row of the table than the key is not stored: these are known already.
    UpdatedTable(Connection&, SelectedColumns const&, std::string_view name, std::set<std::string> ofOthers);

    struct Column { // one that was selected twice is written once
        std::string name, selected; // in the table, and among the rows
        std::string constant; // that new rows begin with
    };

    std::string name; // empty: none takes them
    std::optional<Table> table; // none: it could not be read
    std::vector<Column> columns;
    std::set<std::string> strangers; // selected from it, but from another row than the key
    bool isCertain = false; // in which of its rows a change belongs

    std::vector<std::string> const& Key() const { return table->key; }
    bool KnowsKey() const; // of its rows: they can be found again
    std::string StoredName(std::string_view selected) const; // empty: it is not written
    std::string SelectedName(std::string_view stored) const; // the other way round
    TableColumn const* Declared(std::string_view selected) const; // null: it is not written

    std::string Sql() const { return "main." + QuotedName(table->name); }
    std::string SameKey(std::string const& rows) const; // a row of it, "t", is the one that is here

    // By which these columns refer to rows of another table; null: they do not, as far as the database knows.
    ForeignKey const* ReferenceBy(std::vector<std::string> const& columns, UpdatedTable const& other) const;
    bool RefersByKey() const; // a row belongs to the one of another table that has its key
    // How these columns tell rows apart. What refers to another table may be unique, too.
    enum class Telling : std::uint8_t { none, unique, key };
    Telling HowTelling(std::vector<std::string> const& columns) const;
};
