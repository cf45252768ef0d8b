#pragma once

#include "platform/values/Value.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Connection;

// An expression as the script language writes it, for SQLite to work out: `name + ' ' + upper(city)`. Names
// are columns, and functions are those of SQLite and `if`.
struct SqlExpression {
    std::string text; // with a "?" for each total, in their order
    std::vector<std::string> totals; // of `sum(paid for all)` or `sum(paid)`: worked out once for all rows
};

// `columns` tells whether "a-b" is one name. None: the reason is a sentence.
std::optional<SqlExpression> vmExpressionToSql(
    std::string_view expression, std::span<std::string const> columns, std::string& reason);

// A SELECT with computed fields, by name and expression, as further columns. Those without a value are left
// out, and so are totals.
std::string WithComputed(
    Connection&, std::string_view select, std::span<std::pair<std::string, std::string> const> computed);

// Why there can be no value over such columns, as a sentence. Empty: there can be one.
std::string WhyNoExpression(std::string_view expression, std::span<std::string const> columns);

// Works it out for one row of names and values, without a database. None: the reason is a sentence.
std::optional<Value> EvaluateExpression(
    std::string_view expression, std::vector<std::pair<std::string, Value>> const& row, std::string& reason);
