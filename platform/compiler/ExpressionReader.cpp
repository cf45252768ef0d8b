/*
 * Reads an expression token by token in one loop instead of by recursion. The flag wantsOperand
 * says which half is due: ReadBegin for the start of an operand, ReadNext for what may follow one.
 * Open brackets wait on a stack together with the operand that stood before them, and the operand
 * read last tells whether it can be called or changed. On the way the names used, created and
 * reached through a dot are noted in ScriptNames; a reader returns false once a finding ends the
 * reading.
 */
#include "platform/compiler/ExpressionReader.h"

#include "platform/values/Formats.h"

namespace {

// Tells SplitName whether a dash at the end of a name has a right-hand side. A sign other than "("
// does not count.
bool IsOperand(ScriptToken const& token)
{
    return token.kind == TokenKind::number || token.kind == TokenKind::text
        || (token.kind == TokenKind::name && (!token.isReserved || token.word == Word::Value))
        || ScriptTokens::IsSign(token, '(');
}

bool IsCallable(ScriptToken const& token)
{
    return token.kind == TokenKind::name
        && (!token.isReserved || token.word == Word::Qualifier || token.word == Word::Create);
}

}

bool ExpressionReader::ReadValue()
{
    wantsOperand = true;
    return Read(false);
}

bool ExpressionReader::ReadOperand()
{
    wantsOperand = true;
    return Read(true);
}

// Relies on the read before it: wantsOperand is still false and operand still holds what was read,
// so the loop starts with what follows.
bool ExpressionReader::ReadRest() { return Read(false); }

bool ExpressionReader::Read(bool isOperandOnly)
{
    brackets.clear();
    hasSign = false;
    // Inside brackets everything is read up to the closing one, even for a single operand.
    // ReadOperand on "a[i + 1] + 2" takes the first plus, because the bracket is open, and stops
    // before the second.
    while (wantsOperand || !brackets.empty() || GoesOn() || (!isOperandOnly && IsOperator()))
        if (!(wantsOperand ? ReadBegin() : ReadNext()))
            return false;
    return true;
}

bool ExpressionReader::ReadBegin()
{
    // The comma or bracket is not taken here, so ReadNext meets it as after any argument. "f(a, ,
    // b)" gives one warning; "f()" gives none, since OpenBracket closes it at once.
    if (IsIn(BracketKind::call) && (tokens.IsSign(',') || tokens.IsSign(')'))) {
        findings.Add(MessageKind::warning, tokens.Place(), "An argument is left out here.");
        return FinishOperand();
    }
    switch (tokens.Current().kind) {
    case TokenKind::name:
        return ReadName();
    case TokenKind::number:
        CheckLiteral();
        [[fallthrough]];
    case TokenKind::text:
        tokens.Next();
        return FinishOperand();
    case TokenKind::sign:
        break;
    default:
        return findings.Fail(tokens.Place(), "Here stands no value.");
    }
    if (tokens.IsSign('('))
        return OpenBracket(BracketKind::group);
    if (tokens.IsSign('{'))
        return OpenBracket(BracketKind::list);
    if (tokens.Take('-') || tokens.Take('+')) {
        // Only a sign outside all brackets counts: "-a" cannot get a value, but "a[-1]" can. An
        // operand is still wanted afterwards.
        hasSign |= brackets.empty();
        return true;
    }
    if (!tokens.IsPair(':', ':')) // "::" before a global variable
        return tokens.IsSign(';') ? findings.Fail(tokens.Place(), "Here stands no value.") : tokens.Refuse();
    tokens.Next();
    tokens.Next();
    return ReadMember(ScriptNames::Step::none);
}

bool ExpressionReader::ReadNext()
{
    // After a call or a group the step is none, so the member is read but not noted.
    if (tokens.Take('.'))
        return ReadMember(operand.step);
    if (tokens.Take('`'))
        return ReadMember(ScriptNames::Step::none);
    if (tokens.IsPair(':', ':')) {
        tokens.Next();
        tokens.Next();
        return ReadMember(ScriptNames::Step::none);
    }
    if (tokens.IsSign('(') && operand.isCallable)
        return OpenBracket(BracketKind::call);
    if (tokens.IsSign('['))
        return OpenBracket(BracketKind::index);
    if (IsOperator()) {
        TakeOperator();
        wantsOperand = true;
        return true;
    }
    // A group holds one value, so a comma in it is refused further down.
    if (!IsIn(BracketKind::group) && tokens.Take(','))
        return wantsOperand = true;
    // A bracket is surely open here: with none open, Read comes here only for signs and operators
    // that the branches above have handled.
    if (IsClosing(brackets.back().kind))
        return CloseBracket();
    return tokens.IsStatementEnd() || tokens.Current().isReserved
        ? findings.Fail(tokens.Place(), "The closing bracket is missing.")
        : tokens.Refuse();
}

bool ExpressionReader::ReadName()
{
    // This must come before the look at the following token, since cutting the name changes what
    // follows.
    SplitName();
    auto const& token = tokens.Current();
    bool const isCalled = ScriptTokens::IsSign(tokens.Following(), '(');
    if (token.word == Word::Create && !isCalled)
        return ReadCreate();
    // An operand is still wanted after these words, so the loop comes back for the name or value
    // behind them.
    if (token.word == Word::Not || (token.word == Word::Qualifier && IsCallable(tokens.Following()))) {
        tokens.Next();
        return true;
    }
    if (token.isReserved && token.word != Word::Value && token.word != Word::Create)
        return token.word == Word::OtherReserved ? tokens.Refuse()
                                                 : findings.Fail(tokens.Place(), "Here stands no value.");
    auto const name = PlacedName { token.text, token.begin };
    bool const isValue = token.word == Word::Value || name.name.ends_with('!');
    tokens.Next();
    // A name that is called, or stands before "`" or "::", is not noted as a variable.
    if (isCalled || tokens.IsSign('`') || tokens.IsPair(':', ':'))
        return FinishOperand({ .isCallable = true });
    // The first place where a name is used is kept; later uses do not replace it.
    if (!isValue)
        names.used.try_emplace(name.name, name.place);
    names.steps.push_back({ name });
    return FinishOperand({ .step = names.steps.size() - 1, .isCallable = true, .isChangeable = !isValue });
}

// create CLASS, create using TEXT
bool ExpressionReader::ReadCreate()
{
    tokens.Next();
    // The text after "using" is an ordinary operand, which the loop reads next.
    if (tokens.Take(Word::Using))
        return true;
    if (tokens.Current().kind != TokenKind::name)
        return findings.Fail(tokens.Place(), "Here stands no class.");
    names.created.push_back({ tokens.Current().text, tokens.Place() });
    tokens.Next();
    return FinishOperand();
}

// Every word is a name here, and "post" and the like can stand before that of a function.
bool ExpressionReader::ReadMember(std::size_t owner)
{
    // A qualifier is skipped only when another name follows; otherwise it is the member's own
    // name.
    while (tokens.Is(Word::Qualifier) && tokens.Following().kind == TokenKind::name)
        tokens.Next();
    if (tokens.Current().kind != TokenKind::name)
        return findings.Fail(tokens.Place(), "Here stands no name.");
    SplitName();
    Operand member { .isCallable = true, .isChangeable = true };
    // Steps form a chain by index: "a.b.c" gives a without an owner, b owned by step 0 and c owned
    // by step 1. A called member adds no step, so the chain ends there.
    if (owner != ScriptNames::Step::none && !ScriptTokens::IsSign(tokens.Following(), '(')) {
        names.steps[owner].hasMembers = true;
        member.step = names.steps.size();
        names.steps.push_back({ { tokens.Current().text, tokens.Place() }, owner });
    }
    tokens.Next();
    return FinishOperand(member);
}

bool ExpressionReader::OpenBracket(BracketKind kind)
{
    tokens.Next();
    brackets.push_back({ kind, operand });
    wantsOperand = true;
    // An empty "()" is accepted only as the arguments of a call; as a group it goes on to
    // ReadBegin, which finds no value.
    bool const isEmpty = kind != BracketKind::group && IsClosing(kind);
    return !isEmpty || CloseBracket();
}

bool ExpressionReader::CloseBracket()
{
    tokens.Next();
    auto [kind, before] = brackets.back();
    brackets.pop_back();
    if (kind != BracketKind::index)
        return FinishOperand({ .isCall = kind == BracketKind::call });
    // An index gives back the operand before it, so "a[1].b" still belongs to a, and "a[1]" can
    // get a value if a can. It can no longer be called.
    before.isCallable = false;
    return FinishOperand(before);
}

bool ExpressionReader::GoesOn()
{
    return tokens.IsSign('.') || tokens.IsSign('[') || tokens.IsSign('`') || tokens.IsPair(':', ':')
        || (operand.isCallable && tokens.IsSign('('));
}

// "=" is a comparison here, so ReadValue reads past it, while ReadOperand stops before it outside
// brackets.
bool ExpressionReader::IsOperator() const
{
    auto const& token = tokens.Current();
    return token.word == Word::And || token.word == Word::Or
        || (token.kind == TokenKind::sign
            && std::string_view("=+-*/<>^").find(token.text.front()) != std::string_view::npos);
}

void ExpressionReader::TakeOperator()
{
    bool const isLess = tokens.IsSign('<'), isGreater = tokens.IsSign('>');
    tokens.Next();
    // The tokens are single signs, so "<=", ">=" and "<>" are put together here. After ">" only
    // "=" is taken.
    if ((isLess || isGreater) && !tokens.Take('=') && isLess)
        tokens.Take('>');
}

bool ExpressionReader::FinishOperand(Operand finished)
{
    wantsOperand = false;
    operand = finished;
    return true;
}

bool ExpressionReader::Change(std::size_t place)
{
    if (!operand.isChangeable || hasSign)
        return findings.Fail(place, "Here stands no variable.");
    // Only a variable at the start of a chain is noted as changed. For "a.b" the last step has an
    // owner, so nothing is noted, yet the change is allowed.
    if (operand.step != ScriptNames::Step::none && names.steps[operand.step].owner == ScriptNames::Step::none)
        names.changed.push_back(names.steps[operand.step].name);
    return true;
}

// "a-b" is one name, but in "a- 1" and "a-1.5" the sign is an operator.
void ExpressionReader::SplitName()
{
    auto const name = tokens.Current().text;
    auto const lastDash = name.rfind('-');
    if (lastDash == name.npos)
        return;
    auto const& following = tokens.Following();
    bool const isStep = name.ends_with("--") && ScriptTokens::IsStatementEnd(following); // a--
    bool const isAdjacent = following.begin == tokens.Current().end;
    bool const isChange = isAdjacent && ScriptTokens::IsSign(following, '='); // a-=1
    // Dashes at the end are all cut off: "a--" before the end of a statement leaves "a". In the
    // other branch the name "a-1" with a number directly behind it is cut at its last dash, at 1,
    // and "a" remains.
    if (lastDash + 1 == name.size() && (isStep || isChange || IsOperand(following)))
        tokens.Cut(name.find_last_not_of('-') + 1);
    else if (following.kind == TokenKind::number && isAdjacent)
        tokens.Cut(lastDash);
}

void ExpressionReader::CheckLiteral()
{
    auto const text = tokens.Current().text;
    bool const isTime = text.find(':') != text.npos;
    // A date has its first dash at index 4 and another after it, as in "2024-01-31"; a colon makes
    // the literal a time instead. A wrong one is only warned about, and reading goes on.
    bool const isDate = !isTime && text.find('-') == 4 && text.find('-', 5) != text.npos;
    if ((isTime && !vmParseDateTime(text, DateTimeKind::Time))
        || (isDate && !vmParseDateTime(text, DateTimeKind::Date)))
        findings.Add(MessageKind::warning, tokens.Place(),
            FormatText(isTime ? "%s is no time." : "%s is no date.", text));
}
