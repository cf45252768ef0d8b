/*
 * Translates an expression of the script language into SQL and works it out through SQLite. The
 * reader looks one token ahead: Next fetches a token, Take consumes it if it fits, and ReadLevel
 * descends from the weakest operators to single values, each level returning its SQL as text.
 * Totals go into a list of their own, with a "?" left in their place. The first failure turns the
 * token into the end of the source, so the readers run out by themselves and Read drops their
 * text. EvaluateExpression works out the totals first and then binds them into the rest.
 */
#include "platform/database/SqlExpression.h"

#include "platform/CodePage.h"
#include "platform/database/Tables.h"
#include "platform/source/TokenScanner.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int deepest = 30; // SQLite gives up soon after
constexpr std::size_t mostParts = 100; // that a function of SQLite takes

// From the weakest.
enum Level { either, both, negated, compared, added, multiplied, withSign, raised, single };

struct Operator {
    Level level;
    std::string_view word, sql;
};
// The longer signs stand before those they begin with, as Take compares only the characters of the
// word: with "<" first, "a <= b" would lose its "<" and stop at the "=". The division turns 7 / 2
// into 7 * 1.0 / 2, which is 3.5.
constexpr Operator operators[] = { { either, "or", " OR " }, { both, "and", " AND " },
    { compared, "<>", " <> " }, { compared, "<=", " <= " }, { compared, ">=", " >= " },
    { compared, "=", " = " }, { compared, "<", " < " }, { compared, ">", " > " }, { multiplied, "*", " * " },
    { multiplied, "/", " * 1.0 / " } }; // whole numbers keep their fraction

constexpr std::pair<std::string_view, std::string_view> constants[]
    = { { "true", "1" }, { "false", "0" }, { "null", "NULL" } };

// O'Hara becomes 'O''Hara', as a single quote would end the text in SQL.
std::string QuotedText(std::string_view text)
{
    std::string quoted = "'";
    for (char const character : text)
        quoted.append(character == '\'' ? 2 : 1, character);
    return quoted + '\'';
}

class ExpressionReader {
public:
    ExpressionReader(std::string_view text, std::span<std::string const> known)
        : source(text)
        , scanner(text)
        , columns(known)
    {
        Next();
    }

    std::optional<SqlExpression> Read(std::string& reason)
    {
        result.text = ReadLevel(either);
        if (token.kind != TokenKind::end)
            Fail(FormatText("\"%s\" does not belong here.", Word()));
        if (failure.empty())
            return result;
        reason = failure;
        return {};
    }

private:
    std::string ReadLevel(Level);
    std::string ReadNested(Level);
    std::string ReadSum();
    std::string ReadPower();
    std::string ReadSingle();
    std::string ReadName(std::string name);
    std::string ReadCall(std::string const& name);

    void Next();
    bool Take(std::string_view word);
    std::string_view Word() const { return source.substr(token.begin, token.end - token.begin); }
    bool IsColumn(std::string_view name) const
    {
        return std::ranges::any_of(columns, [&](auto const& each) { return SameName(each, name); });
    }
    std::string Fail(std::string reason); // the first one counts, and ends the source

    std::string_view const source;
    TokenScanner scanner;
    std::span<std::string const> const columns;
    SourceToken token;
    SqlExpression result;
    int depth = 0;
    std::string failure;
};

void ExpressionReader::Next()
{
    do
        token = scanner.Next();
    while (token.kind == TokenKind::comment || token.kind == TokenKind::lineEnd
        || token.kind == TokenKind::continuation);
    if (token.isUnclosed)
        Fail(token.kind == TokenKind::text ? "A text never ends." : "A comment never ends.");
    // The name is cut at its first "-" and the scanner goes back there: "price-tax" gives "price",
    // then the sign, then "tax". With a column called "price-tax" it stays whole.
    auto const minus = token.kind == TokenKind::name ? Word().find('-') : std::string_view::npos;
    if (minus != std::string_view::npos && !IsColumn(Word())) { // "a-b" is a subtraction
        token.end = token.begin + minus;
        scanner.MoveTo(token.end);
    }
}

// Signs are tokens of one character each.
bool ExpressionReader::Take(std::string_view word)
{
    // A sign is compared with the source and not with its token, so that "<=" fits although it is
    // two tokens. The scanner then moves behind the whole word.
    bool const isNext = token.kind == TokenKind::sign
        ? source.substr(token.begin).starts_with(word)
        : token.kind == TokenKind::name && SameName(Word(), word);
    if (!isNext)
        return false;
    scanner.MoveTo(token.begin + word.size());
    Next();
    return true;
}

std::string ExpressionReader::Fail(std::string reason)
{
    if (failure.empty())
        failure = std::move(reason);
    token = { TokenKind::end, false, source.size(), source.size() };
    scanner.MoveTo(source.size());
    return {};
}

// Reads operands of the next stronger level and joins them while an operator of this level
// follows. In "a or b and c" the second operand of "or" is thus all of "b and c".
std::string ExpressionReader::ReadLevel(Level level)
{
    auto const next = static_cast<Level>(level + 1);
    switch (level) {
    case negated:
        return Take("not") ? "NOT " + ReadNested(negated) : ReadLevel(next);
    case added:
        return ReadSum();
    case withSign:
        // The space behind the minus is needed, as "--" would begin a comment in SQL: a double
        // minus becomes "- - a".
        return Take("-") ? "- " + ReadNested(withSign) : Take("+") ? ReadNested(withSign) : ReadLevel(next);
    case raised:
        return ReadPower();
    case single:
        return ReadSingle();
    default:
        break;
    }
    auto text = ReadLevel(next);
    // The search itself consumes the operator, as Take moves on at the first that fits. The end of
    // the table means that none did.
    auto const takeOne = [&] {
        return std::ranges::find_if(
            operators, [&](auto const& each) { return each.level == level && Take(each.word); });
    };
    for (auto const* taken = takeOne(); taken != std::end(operators); taken = takeOne()) {
        text += taken->sql;
        text += ReadLevel(next);
    }
    return text;
}

// Brackets, arguments, NOT and signs come through here, because they call for their own level or a
// weaker one again. The 30th level still passes, the 31st fails. The depth is not put back after a
// failure, as nothing more is read then.
std::string ExpressionReader::ReadNested(Level level)
{
    if (++depth > deepest)
        return Fail("The expression is nested too deeply.");
    auto text = ReadLevel(level);
    --depth;
    return text;
}

// Adds numbers and joins texts, as the values are.
std::string PlusOf(std::vector<std::string> parts)
{
    // Each round packs up to 100 parts into one call until one part is left: 250 parts become
    // calls of 100, 100 and 50, then one call around the three. A single part stays as it is.
    // There must be at least one.
    while (parts.size() > 1) {
        std::vector<std::string> sums;
        for (std::size_t i = 0; i < parts.size(); ++i)
            if (i % mostParts == 0)
                sums.push_back("plus(" + parts[i]);
            else
                sums.back() += ", " + parts[i];
        for (auto& sum : sums)
            sum += ')';
        parts = std::move(sums);
    }
    return parts.front();
}

// A run of "+" is collected as a flat list, so that long sums do not nest a call for each sign. A
// "-" closes the list and makes the difference its first part: a + b - c + d becomes plus(plus(a,
// b) - c, d).
std::string ExpressionReader::ReadSum()
{
    std::vector<std::string> parts { ReadLevel(multiplied) };
    while (true)
        if (Take("-"))
            parts = { PlusOf(std::move(parts)) + " - " + ReadLevel(multiplied) };
        else if (Take("+"))
            parts.push_back(ReadLevel(multiplied));
        else
            return PlusOf(std::move(parts));
}

// Works from the left: 2 ^ 3 ^ 2 is pow(pow(2, 3), 2), that is 64. A sign in front is weaker and
// negates the whole power.
std::string ExpressionReader::ReadPower()
{
    auto text = ReadLevel(single);
    while (Take("^"))
        text = "pow(" + text + ", " + ReadLevel(single) + ')';
    return text;
}

std::string ExpressionReader::ReadSingle()
{
    if (Take("(")) {
        auto const text = '(' + ReadNested(either) + ')';
        return Take(")") ? text : Fail("The closing bracket is missing.");
    }
    std::string const word(Word());
    auto const kind = token.kind;
    if (kind != TokenKind::number && kind != TokenKind::text && kind != TokenKind::name)
        return Fail(kind == TokenKind::end ? "Something is missing at the end."
                                           : FormatText("\"%s\" does not belong here.", word));
    Next();
    if (kind == TokenKind::name)
        return ReadName(word);
    if (kind == TokenKind::text)
        return QuotedText(UnescapeText(std::string_view(word).substr(1, word.size() - 2)));
    // Such a token becomes a text, since SQL would work out 2024-05-01 as a subtraction and get
    // 2018. The "e" excepts numbers like 1e-5.
    bool const isDate
        = word.find_first_of("-:") != std::string::npos && word.find_first_of("eE") == std::string::npos;
    return isDate ? QuotedText(word) : word;
}

std::string ExpressionReader::ReadName(std::string name)
{
    if (Take("("))
        return ReadCall(name);
    // A column of that name goes before the constant, and a call, asked for above, before both.
    if (auto const found = std::ranges::find_if(
            constants, [&](auto const& each) { return SameName(each.first, name) && !IsColumn(name); });
        found != std::end(constants))
        return std::string(found->second);
    if (Take(".")) {
        name += '.' + std::string(Word());
        Next();
    }
    return QuotedName(name);
}

// Nobody wants the sum of a single row, so "for all" may be left out.
static bool IsTotal(std::string_view function, int values)
{
    constexpr std::string_view always[] = { "avg", "count", "group_concat", "sum", "total" },
                               ofOne[] = { "max", "min" }; // of several: the greatest of these
    auto const isIn = [&](auto const& names) {
        return std::ranges::any_of(names, [&](auto name) { return SameName(name, function); });
    };
    return isIn(always) || (values == 1 && isIn(ofOne));
}

// Functions that IsTotal knows become totals, and so does any other with "for all" behind its last
// argument. For round(sum(paid) / 2) the text is round(? * 1.0 / 2), and sum(paid) goes into the
// list.
std::string ExpressionReader::ReadCall(std::string const& name)
{
    auto const totals = result.totals.size();
    std::string call = QuotedName(SameName(name, "if") ? "iif" : name) + '(';
    int values = 0;
    bool isForAll = false;
    if (!Take(")")) {
        do
            call += (values++ ? ", " : "") + ReadNested(either);
        while (Take(","));
        isForAll = Take("for");
        if (isForAll && !Take("all"))
            return Fail("\"all\" is missing behind \"for\".");
        if (!Take(")"))
            return Fail("The closing bracket is missing.");
    }
    call += ')';
    if (!isForAll && !IsTotal(name, values))
        return call;
    // The list has grown while the arguments were read, so one of them holds a total. Refusing
    // this also keeps "?" out of the totals, for which EvaluateExpression binds nothing but the
    // row.
    if (result.totals.size() != totals)
        return Fail("One total cannot be worked out within another.");
    result.totals.push_back(call);
    return "?";
}

}

std::optional<SqlExpression> vmExpressionToSql(
    std::string_view expression, std::span<std::string const> columns, std::string& reason)
{
    return ExpressionReader(expression, columns).Read(reason);
}

// An expression sees the columns of the select, but not the other computed fields. A field also
// stays out if its name is taken or SQLite does not accept it, so that one of them cannot spoil
// the query. If none is left, the select comes back unchanged.
std::string WithComputed(Connection& connection, std::string_view select,
    std::span<std::pair<std::string, std::string> const> computed)
{
    std::string reason, further;
    std::vector<std::string> names;
    if (auto const selected = vmSelectedColumns(connection, select, reason))
        for (auto const& column : selected->columns)
            names.push_back(column.name);
    for (auto const& [name, expression] : computed) {
        auto const sql = vmExpressionToSql(expression, names, reason);
        bool const isNew
            = std::ranges::none_of(names, [&](std::string const& each) { return SameName(each, name); });
        if (isNew && sql && sql->totals.empty()
            && Statement(connection, "SELECT " + sql->text + " FROM " + AsTable(select)).IsValid())
            further += ", " + sql->text + " AS " + QuotedName(name);
    }
    return further.empty() ? std::string(select) : "SELECT *" + further + " FROM " + AsTable(select);
}

std::optional<Value> EvaluateExpression(
    std::string_view expression, std::vector<std::pair<std::string, Value>> const& row, std::string& reason)
{
    static Ref<Connection> const nowhere = Connection::Open(":memory:", reason);
    std::vector<std::string> names;
    std::string values = "SELECT 1";
    for (auto const& [name, value] : row) {
        names.push_back(name);
        values += ", ? AS " + QuotedName(name);
    }
    auto const sql = vmExpressionToSql(expression, names, reason);
    if (!sql)
        return {};
    // The text stands before the inner SELECT, so its "?" come first and take the totals, and
    // those of the row follow. For paid / sum(paid) with paid = 5 the total gives 5, and then 5 *
    // 1.0 / 5 gives 1.
    auto const ask = [&](std::string const& text, std::vector<Value> const& totals) -> std::optional<Value> {
        Statement statement(*nowhere, "SELECT " + text + " FROM (" + values + ')');
        int index = 0;
        for (auto const& total : totals)
            statement.Bind(++index, total);
        for (auto const& [name, value] : row)
            statement.Bind(++index, value);
        return statement.Next() ? std::optional(statement.Get(0)) : std::nullopt;
    };
    std::vector<Value> totals;
    for (auto const& total : sql->totals) {
        auto const value = ask(total, {});
        if (!value) {
            reason = nowhere->Failure();
            return {};
        }
        totals.push_back(*value);
    }
    auto const result = ask(sql->text, totals);
    if (!result)
        reason = nowhere->Failure();
    return result;
}

// Tries the expression on one row of default values. Only the lack of a result gives a reason: a
// result that is itself missing counts as a value.
std::string WhyNoExpression(std::string_view expression, std::span<std::string const> columns)
{
    std::vector<std::pair<std::string, Value>> row;
    for (auto const& column : columns)
        row.emplace_back(column, Value());
    std::string reason;
    return EvaluateExpression(expression, row, reason) ? std::string() : reason;
}
