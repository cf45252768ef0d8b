/*
 * Turns script text into tokens, with a ring of four slots for looking ahead. Read folds comments
 * and "&" into the token that follows them. The constructor, Next and MoveTo hand the new current
 * token to TellFault, so a fault in a token that was merely looked at stays untold until its turn
 * comes. Cut and MoveTo drop what was read ahead and send the scanner to a new place.
 */
#include "platform/compiler/ScriptTokens.h"

#include "platform/values/Formats.h"

// `source` is cut at `end` but not at `begin`, so places count from the start of `text`.
ScriptTokens::ScriptTokens(std::string_view text, std::size_t begin, std::size_t end, Findings& found)
    : source(text.substr(0, end))
    , scanner(source, begin)
    , findings(found)
{
    tokens[0] = Read();
    count = 1;
    TellFault();
}

// Slots wrap around: with `first` 3 and `count` 1, a distance of 2 fills slots 0 and 1 and returns
// slot 1. A distance of 4 would overwrite the current token.
ScriptToken const& ScriptTokens::Following(std::size_t distance)
{
    while (count <= distance) {
        tokens[(first + count) % tokens.size()] = Read();
        ++count;
    }
    return tokens[(first + distance) % tokens.size()];
}

bool ScriptTokens::IsPair(char firstSign, char secondSign)
{
    return IsSign(firstSign) && IsSign(Following(), secondSign) && Following().begin == Current().end;
}

void ScriptTokens::Next()
{
    Following();
    first = (first + 1) % tokens.size();
    --count;
    TellFault();
}

bool ScriptTokens::Take(Word word)
{
    bool const is = Is(word);
    if (is)
        Next();
    return is;
}

bool ScriptTokens::Take(char sign)
{
    bool const is = IsSign(sign);
    if (is)
        Next();
    return is;
}

void ScriptTokens::SkipLine()
{
    while (!IsLineEnd())
        Next();
}

bool ScriptTokens::Refuse()
{
    return findings.Fail(Place(),
        IsLineEnd() ? "The line ends too early."
                    : FormatText("\"%s\" does not belong here.", Current().text));
}

void ScriptTokens::Cut(std::size_t length)
{
    auto& token = tokens[first];
    scanner.MoveTo(token.begin + length);
    token = MakeToken(TokenKind::name, token.begin, token.begin + length);
    count = 1;
}

void ScriptTokens::MoveTo(std::size_t place)
{
    scanner.MoveTo(place);
    tokens[first] = Read();
    count = 1;
    TellFault();
}

ScriptToken ScriptTokens::Read()
{
    std::optional<std::size_t> continuation;
    auto next = scanner.Next();
    while (next.kind == TokenKind::continuation || (next.kind == TokenKind::comment && !next.isUnclosed)) {
        if (next.kind == TokenKind::continuation)
            continuation = next.begin;
        next = scanner.Next();
    }
    // An end behind "&" is moved back to that "&", where TellFault then reports it.
    if (next.kind == TokenKind::end && continuation)
        next.begin = *continuation;
    auto token
        = MakeToken(next.kind == TokenKind::comment ? TokenKind::end : next.kind, next.begin, next.end);
    token.isUnclosed = next.isUnclosed;
    token.isContinued = continuation.has_value();
    return token;
}

ScriptToken ScriptTokens::MakeToken(TokenKind kind, std::size_t begin, std::size_t end) const
{
    ScriptToken token;
    token.kind = kind;
    token.text = source.substr(begin, end - begin);
    token.begin = begin;
    token.end = end;
    if (kind == TokenKind::name)
        static_cast<WordMeaning&>(token) = FindWord(token.text);
    return token;
}

void ScriptTokens::TellFault()
{
    auto const& token = Current();
    if (token.isUnclosed && token.kind == TokenKind::text)
        findings.Fail(token.begin, "A text begins here and does not end in its line.");
    else if (token.isUnclosed)
        findings.Add(MessageKind::error, token.begin, "A comment begins here and never ends.");
    else if (token.isContinued && token.kind == TokenKind::end)
        findings.Fail(token.begin, "Nothing follows \"&\".");
    // Read gives an unclosed comment the kind `end`; an unclosed text keeps its own kind and
    // breaks nothing off.
    isBrokenOff |= token.isUnclosed && token.kind == TokenKind::end;
}
