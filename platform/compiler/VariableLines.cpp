/*
 * Reads declarations of variables token by token and adds each variable to the names of the
 * script. ReadAll goes through a text of nothing but declarations; where other statements may
 * stand as well, BeginsHere decides and ReadLine reads. A line has one type, then names parted by
 * commas, each with its own bounds and first value. After a fault in a line ReadAll skips the rest
 * of it and goes on with the next.
 */
#include "platform/compiler/VariableLines.h"

#include "platform/runtime/Scripts.h"
#include "platform/source/ReservedWords.h"
#include "platform/values/Formats.h"

#include <utility>

namespace {

// Not what goes on with a statement behind a name.
bool CanBeName(ScriptToken const& token)
{
    // Other words pass, even reserved ones: the line still counts as a declaration then, and
    // ReadVariable can tell that the name is reserved.
    switch (token.word) {
    case Word::And:
    case Word::Or:
    case Word::Then:
    case Word::Else:
    case Word::ElseIf:
    case Word::To:
    case Word::Step:
        return false;
    default:
        return token.kind == TokenKind::name;
    }
}

}

VariableReader::VariableReader(
    ScriptTokens& scriptTokens, ScriptNames& scriptNames, Findings& found, MemberNames allowedNames)
    : tokens(scriptTokens)
    , names(scriptNames)
    , findings(found)
    , expressions(scriptTokens, scriptNames, found)
    , memberNames(allowedNames)
{
}

// Nothing has to stand between a label and what follows, so "private: long n" is read in two
// rounds. Behind a declaration the statement has to end.
void VariableReader::ReadAll()
{
    while (tokens.Current().kind != TokenKind::end) {
        if (tokens.IsStatementEnd()) {
            findings.BeginStatement();
            tokens.Next();
        } else if (!ReadAccessLabel() && !(ReadLine() && (tokens.IsStatementEnd() || tokens.Refuse())))
            tokens.SkipLine();
    }
}

// "private:" holds for the lines below it.
bool VariableReader::ReadAccessLabel()
{
    // Looks ahead before it takes anything, so that "private long n" stays whole for ReadLine.
    bool const isLabel = tokens.Is(Word::VariableQualifier) && ScriptTokens::IsSign(tokens.Following(), ':');
    if (isLabel) {
        tokens.Next();
        tokens.Next();
    }
    return isLabel;
}

bool VariableReader::BeginsHere()
{
    auto const& first = tokens.Current();
    if (first.word == Word::VariableQualifier)
        return true;
    if (first.kind != TokenKind::name || first.word != Word::None || first.text.ends_with('-'))
        return false;
    auto const& second = tokens.Following();
    // With an ancestor, four tokens decide: in "w_main`cb_ok button" the third is the type and the
    // fourth the variable.
    if (ScriptTokens::IsSign(second, '`'))
        return tokens.Following(2).kind == TokenKind::name && CanBeName(tokens.Following(3));
    return CanBeName(second) || ScriptTokens::IsSign(second, '{');
}

bool VariableReader::ReadLine()
{
    while (tokens.Take(Word::VariableQualifier)) { }
    ScriptNames::Variable variable;
    if (!ReadType(variable))
        return false;
    // ReadVariable gets a copy, so each name starts from the type alone: "long a, b" gives two
    // variables of type long, and bounds or a value of the first do not touch the second.
    do
        if (!ReadVariable(variable))
            return false;
    while (tokens.Take(','));
    return true;
}

bool VariableReader::ReadType(ScriptNames::Variable& variable)
{
    if (tokens.Current().kind != TokenKind::name || tokens.Current().isReserved)
        return tokens.Refuse();
    variable.type = { tokens.Current().text, tokens.Place() };
    tokens.Next();
    if (tokens.Take('`')) { // an object of an ancestor
        variable.type = { tokens.Current().text, tokens.Place() };
        tokens.Next();
    }
    return !tokens.Take('{') || ReadSize(variable.type.name);
}

// The decimals of a number, or the length of a blob
bool VariableReader::ReadSize(std::string_view type)
{
    auto const& token = tokens.Current();
    auto const size = ParseInteger(token.text);
    if (token.kind != TokenKind::number || !size.whole)
        return tokens.Refuse();
    // The limit is one for decimals; the length of a blob may be greater.
    if (size.value > mostDecimals && !SameName(type, "blob"))
        return findings.Fail(token.begin, tooManyDecimals);
    tokens.Next();
    return tokens.Take('}') || findings.Fail(tokens.Place(), "The closing bracket is missing.");
}

bool VariableReader::ReadVariable(ScriptNames::Variable variable)
{
    auto const& token = tokens.Current();
    variable.variable = { token.text, token.begin };
    if (token.kind != TokenKind::name)
        return findings.Fail(token.begin, "Here stands no name.");
    if (token.isReserved && memberNames == MemberNames::plain)
        return findings.Fail(token.begin, FormatText("%s is a reserved word.", token.text));
    if (IsTooLongForName(token.text) && memberNames == MemberNames::plain)
        findings.Add(MessageKind::warning, token.begin, nameIsTooLong);
    // Added before its bounds and value are read, so that the variable is known even if these turn
    // out wrong.
    names.variables.push_back(variable);
    tokens.Next();
    return (!tokens.IsSign('[') || ReadBounds()) && (!tokens.Take('=') || expressions.ReadValue());
}

// [], [10], [1 to 10], [-5 to 5, 3]
bool VariableReader::ReadBounds()
{
    auto const place = tokens.Place();
    tokens.Next();
    bool isGood = true;
    while (!tokens.IsSign(']') && !tokens.IsStatementEnd()) {
        // A single number is the upper bound: [10] is compared as 1 to 10, and [0] is bad as 1 to
        // 0. A bound whose value is not known is not compared.
        auto from = ReadBound(isGood);
        auto const isRange = tokens.Take(Word::To);
        auto const to = isRange ? ReadBound(isGood) : std::exchange(from, 1);
        isGood = isGood && (!from || !to || *from <= *to);
        if (!tokens.IsSign(']') && !tokens.Take(',')) {
            isGood = false;
            // ReadBound leaves a token it cannot use where it is; without this step the loop would
            // meet it again and again.
            tokens.Next();
        }
    }
    // One warning for the whole brackets, however many bounds are bad, and the reading goes on.
    if (!isGood)
        findings.Add(MessageKind::warning, place, "These bounds make no array.");
    return tokens.Take(']') || findings.Fail(tokens.Place(), "The closing bracket is missing.");
}

// None for a constant, whose value is not known here.
std::optional<std::int64_t> VariableReader::ReadBound(bool& isGood)
{
    bool const isNegative = tokens.Take('-');
    auto const number = ParseInteger(tokens.Current().text);
    bool const isNumber = tokens.Current().kind == TokenKind::number && number.whole;
    if (!isNumber && tokens.Current().kind != TokenKind::name) {
        // The empty answer alone is no sign of a fault, as a constant gives one, too; only isGood
        // tells them apart. A number that is not whole also ends here.
        isGood = false;
        return {};
    }
    tokens.Next();
    return isNumber ? std::optional(isNegative ? -number.value : number.value) : std::nullopt;
}
