#include "platform/system/databases/SelectDialogs.h"

#include "platform/database/SelectParts.h"
#include "platform/database/SqlExpression.h"
#include "platform/system/databases/TextDialog.h"
#include "platform/windows/dialogs/Dialogs.h"

std::optional<std::vector<Table>> LoadTables(Connection& connection, Window owner)
{
    auto tables = vmLoadTableList(connection);
    if (!tables)
        MessageBox(owner, connection.Failure(), "Database", MB_OK | MB_ICONEXCLAMATION);
    return tables;
}

namespace {

std::string BehindOthers(std::string const& name, std::string_view former)
{
    bool const isOther
        = !former.empty() && std::string_view(" \t\r\n,(.=<>+-/|").find(former.back()) == former.npos;
    return (isOther ? ", " : "") + TypedName(name);
}

}

std::optional<std::string> sqlEditSelect(Connection& connection, Window owner, std::string_view select)
{
    auto const tables = LoadTables(connection, owner);
    if (!tables)
        return {};
    TextQuestion question { .caption = "SQL Select",
        .text = std::string(select),
        .firstLabel = "&Tables:",
        .secondLabel = "&Columns:" };
    for (auto const& table : *tables)
        question.first.push_back(table.name);
    question.caret = EndOfResults(select);
    auto const rows = RowsReadBy(select);
    if (auto const* const table = rows.empty() ? nullptr : FindTable(*tables, rows.front().name))
        question.chosen = table->name;
    question.second = [&](std::string const& name) {
        TextQuestion::Names columns;
        if (auto const* const table = FindTable(*tables, name))
            for (auto const& column : table->columns)
                columns.push_back(column.name);
        return columns;
    };
    question.written = BehindOthers;
    question.refusal = [&](std::string const& text) {
        std::string reason;
        return vmSelectedColumns(connection, text, reason) ? std::string() : reason;
    };
    return AskForText(owner, question);
}

std::optional<std::string> gsExpressionDialog(Window owner, std::string_view caption, std::string_view text,
    std::vector<std::string> const& columns, bool mayBeEmpty)
{
    static constexpr std::string_view functions[] = { "abs(x)", "avg(x for all)", "coalesce(x, y)",
        "count(x for all)", "date('now')", "if(condition, x, y)", "instr(text, part)", "length(text)",
        "lower(text)", "max(x for all)", "min(x for all)", "replace(text, part, new)", "round(x, digits)",
        "strftime('%Y', x)", "substr(text, from, length)", "sum(x for all)", "trim(text)", "upper(text)" };
    TextQuestion question { .caption = std::string(caption),
        .text = std::string(text),
        .firstLabel = "&Columns:",
        .secondLabel = "&Functions:",
        .first = columns };
    question.second
        = [](std::string const&) { return TextQuestion::Names(std::begin(functions), std::end(functions)); };
    question.written = [](std::string const& name, std::string_view) { return name; };
    question.refusal = [&](std::string const& expression) {
        return expression.empty() && mayBeEmpty ? std::string() : WhyNoExpression(expression, columns);
    };
    return AskForText(owner, question);
}
