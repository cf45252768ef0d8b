#include "platform/compiler/ExpressionReader.h"

#include "platform/values/Formats.h"

namespace {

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

bool ExpressionReader::ReadRest() { return Read(false); }

bool ExpressionReader::Read(bool isOperandOnly)
{
    brackets.clear();
    while (wantsOperand || !brackets.empty() || GoesOn() || (!isOperandOnly && IsOperator()))
        if (!(wantsOperand ? ReadBegin() : ReadNext()))
            return false;
    return true;
}

bool ExpressionReader::ReadBegin()
{
    bool const isArgument = !brackets.empty() && brackets.back() == Bracket::call;
    if (isArgument && (tokens.IsSign(',') || tokens.IsSign(')'))) {
        findings.Add(MessageKind::warning, tokens.Place(), "An argument is left out here.");
        return FinishOperand(false);
    }
    switch (tokens.Current().kind) {
    case TokenKind::name:
        return ReadName();
    case TokenKind::number:
        CheckLiteral();
        [[fallthrough]];
    case TokenKind::text:
        tokens.Next();
        return FinishOperand(false);
    case TokenKind::sign:
        break;
    default:
        return findings.Fail(tokens.Place(), "Here stands no value.");
    }
    if (tokens.IsSign('('))
        return OpenBracket(Bracket::group);
    if (tokens.IsSign('{'))
        return OpenBracket(Bracket::list);
    if (tokens.Take('-') || tokens.Take('+'))
        return true;
    if (!tokens.IsPair(':', ':')) // "::" before a global variable
        return tokens.IsSign(';') ? findings.Fail(tokens.Place(), "Here stands no value.") : tokens.Refuse();
    tokens.Next();
    tokens.Next();
    return ReadMember();
}

bool ExpressionReader::ReadNext()
{
    if (tokens.Take('.') || tokens.Take('`'))
        return ReadMember();
    if (tokens.IsPair(':', ':')) {
        tokens.Next();
        tokens.Next();
        return ReadMember();
    }
    if (tokens.IsSign('(') && isCallable)
        return OpenBracket(Bracket::call);
    if (tokens.IsSign('['))
        return OpenBracket(Bracket::index);
    if (IsOperator()) {
        TakeOperator();
        wantsOperand = true;
        return true;
    }
    if (brackets.back() != Bracket::group && tokens.Take(','))
        return wantsOperand = true;
    if (tokens.IsSign("))]}"[static_cast<int>(brackets.back())]))
        return CloseBracket();
    return tokens.IsStatementEnd() || tokens.Current().isReserved
        ? findings.Fail(tokens.Place(), "The closing bracket is missing.")
        : tokens.Refuse();
}

bool ExpressionReader::ReadName()
{
    SplitName();
    auto const& token = tokens.Current();
    bool const isCalled = ScriptTokens::IsSign(tokens.Following(), '(');
    if (token.word == Word::Create && !isCalled)
        return ReadCreate();
    if (token.word == Word::Not || (token.word == Word::Qualifier && IsCallable(tokens.Following()))) {
        tokens.Next();
        return true;
    }
    if (token.isReserved && token.word != Word::Value && token.word != Word::Create)
        return token.word == Word::OtherReserved ? tokens.Refuse()
                                                 : findings.Fail(tokens.Place(), "Here stands no value.");
    auto const name = PlacedName { token.text, token.begin };
    bool const isVariable = token.word != Word::Value && !isCalled && !name.name.ends_with('!');
    tokens.Next();
    if (isVariable && !tokens.IsSign('`') && !tokens.IsPair(':', ':'))
        names.used.try_emplace(name.name, name.place);
    return FinishOperand(true);
}

// create CLASS, create using TEXT
bool ExpressionReader::ReadCreate()
{
    tokens.Next();
    if (tokens.Take(Word::Using))
        return true;
    if (tokens.Current().kind != TokenKind::name)
        return findings.Fail(tokens.Place(), "Here stands no class.");
    names.created.push_back({ tokens.Current().text, tokens.Place() });
    tokens.Next();
    return FinishOperand(false);
}

// Every word is a name here, and "post" and the like can stand before that of a function.
bool ExpressionReader::ReadMember()
{
    while (tokens.Is(Word::Qualifier) && tokens.Following().kind == TokenKind::name)
        tokens.Next();
    if (tokens.Current().kind != TokenKind::name)
        return findings.Fail(tokens.Place(), "Here stands no name.");
    SplitName();
    tokens.Next();
    return FinishOperand(true);
}

bool ExpressionReader::OpenBracket(Bracket bracket)
{
    tokens.Next();
    brackets.push_back(bracket);
    wantsOperand = true;
    bool const isEmpty = bracket != Bracket::group && tokens.IsSign("))]}"[static_cast<int>(bracket)]);
    return !isEmpty || CloseBracket();
}

bool ExpressionReader::CloseBracket()
{
    tokens.Next();
    bool const isCall = brackets.back() == Bracket::call;
    brackets.pop_back();
    FinishOperand(false);
    endsInCall = isCall;
    return true;
}

bool ExpressionReader::GoesOn()
{
    return tokens.IsSign('.') || tokens.IsSign('[') || tokens.IsSign('`') || tokens.IsPair(':', ':')
        || (isCallable && tokens.IsSign('('));
}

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
    if ((isLess || isGreater) && !tokens.Take('=') && isLess)
        tokens.Take('>');
}

bool ExpressionReader::FinishOperand(bool canBeCalled)
{
    wantsOperand = endsInCall = false;
    isCallable = canBeCalled;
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
    if (lastDash + 1 == name.size()
        && (isStep || IsOperand(following) || ScriptTokens::IsSign(following, '=')))
        tokens.Cut(name.find_last_not_of('-') + 1);
    else if (following.kind == TokenKind::number && following.begin == tokens.Current().end)
        tokens.Cut(lastDash);
}

void ExpressionReader::CheckLiteral()
{
    auto const text = tokens.Current().text;
    bool const isTime = text.find(':') != text.npos;
    bool const isDate = !isTime && text.find('-') == 4 && text.find('-', 5) != text.npos;
    if ((isTime && !vmParseDateTime(text, DateTimeKind::Time))
        || (isDate && !vmParseDateTime(text, DateTimeKind::Date)))
        findings.Add(MessageKind::warning, tokens.Place(),
            formatText(isTime ? "%s is no time." : "%s is no date.", text));
}
