/*
 * Reads a script statement by statement, checks how its blocks nest and gathers names and
 * findings. ReadAll loops over the tokens and ReadStatement picks a reader by the first word;
 * values and declarations are left to `expressions` and `variables`, which get the same tokens.
 * Open blocks lie on the stack `blocks`, with `openBlocks` counting them by kind, while an "if"
 * that fits in one line is merely counted in `openLineIfs`. After a fault a reader returns false
 * and ReadAll skips the rest of the line. Labels are compared once the whole text is read.
 */
#include "platform/compiler/Statements.h"

#include "platform/compiler/Sql.h"
#include "platform/values/Formats.h"

#include <unordered_set>
#include <utility>

namespace {

// Indexed by `Kind`, so the order here must be that of the enum.
constexpr std::string_view blockNames[] = { "if", "choose", "for", "do", "try" };

}

StatementReader::StatementReader(ScriptTokens& scriptTokens, ScriptNames& scriptNames, Findings& found)
    : tokens(scriptTokens)
    , names(scriptNames)
    , findings(found)
    , expressions(scriptTokens, scriptNames, found)
    , variables(scriptTokens, scriptNames, found)
{
}

void StatementReader::ReadAll()
{
    while (tokens.Current().kind != TokenKind::end) {
        if (tokens.IsStatementEnd()) {
            // A ";" does not reset the count, so in "if a then b; else c" the "else" still finds
            // its "if".
            if (tokens.IsLineEnd())
                openLineIfs = 0;
            findings.BeginStatement();
            tokens.Next();
            continue;
        }
        isFollowed = false;
        // Behind "then", "else" or a label another statement may stand in the same line, which
        // `isFollowed` tells. Otherwise whatever stands behind a complete statement is refused.
        if (!ReadStatement() || (!isFollowed && !IsEnd() && !tokens.Refuse()))
            tokens.SkipLine();
    }
    // An unclosed comment or an SQL statement without ";" swallows the rest of the script, perhaps
    // with the ends of these blocks.
    if (!tokens.IsBrokenOff() && !isCutShort)
        TellOpenBlocks();
    CheckLabels();
}

bool StatementReader::ReadStatement()
{
    auto const& token = tokens.Current();
    if (token.isObsolete)
        findings.Add(MessageKind::obsolete, token.begin, FormatText("\"%s\" is obsolete.", token.text));
    // Between "choose case" and its first "case" no other statement may stand. The exchange sets
    // `hasCase`, so a block is told of this once.
    if (!blocks.empty() && blocks.back().kind == Kind::Choose && token.word != Word::Case
        && token.word != Word::End && !std::exchange(blocks.back().hasCase, true))
        tokens.Refuse();
    auto const& following = tokens.Following();
    bool const isAlone = ScriptTokens::IsStatementEnd(following);
    bool const isBeforeName = following.kind == TokenKind::name && !following.isReserved;
    switch (token.word) {
    case Word::If:
        return ReadIf();
    case Word::Else:
        return ReadElse();
    case Word::ElseIf:
        return ReadElseIf();
    case Word::End:
        return ReadEnd();
    case Word::Choose:
        return ReadChoose();
    case Word::Case:
        return ReadCase();
    case Word::For:
        return ReadFor();
    case Word::Next:
        return Close(Kind::For, "next") && (IsEnd() || expressions.ReadOperand());
    case Word::Do:
        return ReadDo();
    case Word::Loop:
        return Close(Kind::Do, "loop") && ReadLoopCondition();
    case Word::Try:
        return isAlone ? ReadTry() : ReadSimple();
    case Word::Catch:
        // In "catch (T e)" the tokens 2 and 3 are T and e. Without two names there, the word is
        // read like an ordinary name.
        return tokens.Following(2).kind == TokenKind::name && tokens.Following(3).kind == TokenKind::name
            ? ReadCatch()
            : ReadSimple();
    case Word::Finally:
        return isAlone ? ReadFinally() : ReadSimple();
    case Word::Goto:
        return ReadGoto();
    case Word::Call:
        tokens.Next();
        return expressions.ReadOperand();
    case Word::Destroy:
        tokens.Next();
        return expressions.ReadValue();
    case Word::Throw:
        if (!isBeforeName && following.word != Word::Create)
            return ReadSimple();
        tokens.Next();
        return expressions.ReadValue();
    case Word::Exit:
    case Word::Continue:
    case Word::Return:
    case Word::Halt:
        return ReadJump();
    case Word::Sql:
    case Word::ShortSql:
        return ReadSql();
    case Word::SqlBeforeName:
        return isBeforeName || following.kind == TokenKind::text || following.word == Word::Qualifier
            ? ReadSql() // "open dynamic c" among them
            : ReadSimple();
    default:
        return ReadSimple();
    }
}

bool StatementReader::ReadEnd()
{
    auto const word = tokens.Following().kind == TokenKind::name ? tokens.Following().text : "";
    // "for" and "do" are not in this list because "next" and "loop" close them.
    for (auto const kind : { Kind::If, Kind::Choose, Kind::Try })
        if (auto const name = blockNames[static_cast<std::size_t>(kind)]; SameName(word, name))
            return Close(kind, FormatText("end %s", name));
    for (auto const* last : { "event", "function", "subroutine", "on", "variables", "prototypes", "type" })
        if (SameName(word, last))
            return findings.Fail(tokens.Place(), FormatText("\"end %s\" can only be the last line.", last));
    return tokens.Refuse();
}

// A line end behind "then" opens a block; anything else makes it a single line.
bool StatementReader::ReadIf()
{
    Block block { Kind::If, tokens.Place() };
    tokens.Next();
    if (ReadCondition()) {
        isFollowed = !tokens.IsLineEnd();
        if (isFollowed)
            ++openLineIfs;
        else
            Open(block);
        return true;
    }
    // The condition is faulty, but the rest of the line still has to show whether a block begins.
    // A "then" at its end opens one, a "then" with something behind it does not. Without a "then"
    // both are possible, so the block is opened as doubtful and TellOpen stays silent about it.
    bool hasThen = false, isLastThen = false;
    for (; !tokens.IsLineEnd(); tokens.Next()) {
        isLastThen = tokens.Is(Word::Then);
        hasThen |= isLastThen;
    }
    block.isDoubtful = !hasThen;
    if (isLastThen || !hasThen)
        Open(block);
    return false;
}

bool StatementReader::ReadElse()
{
    // In "if a then if b then c else d else e" the count is 2 at the first "else" and 1 at the
    // second: each uses up one "if", the inner one first.
    if (openLineIfs > 0) {
        --openLineIfs;
    } else {
        auto* const block = FindBlock(Kind::If, "else");
        if (!block)
            return false;
        if (std::exchange(block->hasElse, true))
            return tokens.Refuse();
    }
    tokens.Next();
    return isFollowed = true;
}

bool StatementReader::ReadElseIf()
{
    // `openLineIfs` keeps its value here, since an "else" of the same "if" may still follow.
    auto const* const block = openLineIfs > 0 ? nullptr : FindBlock(Kind::If, "elseif");
    if (openLineIfs == 0 && !block)
        return false;
    if (block && block->hasElse)
        return tokens.Refuse();
    tokens.Next();
    return isFollowed = ReadCondition();
}

// With its "then"
bool StatementReader::ReadCondition()
{
    if (tokens.Is(Word::Then) || tokens.IsStatementEnd())
        return findings.Fail(tokens.Place(), "Here stands no condition.");
    return expressions.ReadValue()
        && (tokens.Take(Word::Then) || findings.Fail(tokens.Place(), "\"then\" is missing."));
}

bool StatementReader::ReadChoose()
{
    // Opened before the rest is checked, so that a fault in this line does not leave the matching
    // "end choose" without a beginning. ReadFor and ReadDo keep the same order.
    Open({ Kind::Choose, tokens.Place() });
    tokens.Next();
    return (tokens.Take(Word::Case) || findings.Fail(tokens.Place(), "\"case\" is missing."))
        && expressions.ReadValue();
}

// case 1, 3 to 5, is > 9
bool StatementReader::ReadCase()
{
    auto* const block = FindBlock(Kind::Choose, "case");
    if (!block)
        return false;
    block->hasCase = true;
    if (block->hasElse)
        return tokens.Refuse();
    tokens.Next();
    if (tokens.Take(Word::Else))
        return block->hasElse = true;
    // "3 to 5" takes two calls of ReadValue. Behind "is" the left operand is missing, so ReadRest
    // takes "> 9" by itself.
    do
        if (!(tokens.Take(Word::Is) ? expressions.ReadRest() : expressions.ReadValue())
            || (tokens.Take(Word::To) && !expressions.ReadValue()))
            return false;
    while (tokens.Take(','));
    return true;
}

bool StatementReader::ReadFor()
{
    Open({ Kind::For, tokens.Place() });
    tokens.Next();
    return ReadVariable() && (tokens.Take('=') || findings.Fail(tokens.Place(), "\"=\" is missing."))
        && expressions.ReadValue()
        && (tokens.Take(Word::To) || findings.Fail(tokens.Place(), "\"to\" is missing."))
        && expressions.ReadValue() && (!tokens.Take(Word::Step) || expressions.ReadValue());
}

bool StatementReader::ReadDo()
{
    Open({ Kind::Do, tokens.Place() });
    tokens.Next();
    return ReadLoopCondition();
}

bool StatementReader::ReadLoopCondition()
{
    // Serves both "do" and "loop". Without "while" or "until" there is nothing to read, which is
    // no fault.
    return (!tokens.Take(Word::While) && !tokens.Take(Word::Until)) || expressions.ReadValue();
}

bool StatementReader::ReadTry()
{
    Open({ Kind::Try, tokens.Place() });
    tokens.Next();
    return true;
}

// catch (TYPE NAME)
bool StatementReader::ReadCatch()
{
    if (!FindBlock(Kind::Try, "catch"))
        return false;
    tokens.Next();
    tokens.Next();
    PlacedName const type { tokens.Current().text, tokens.Place() };
    tokens.Next();
    names.variables.push_back({ type, { tokens.Current().text, tokens.Place() } });
    names.caught.insert(tokens.Place());
    tokens.Next();
    return tokens.Take(')') || findings.Fail(tokens.Place(), "The closing bracket is missing.");
}

bool StatementReader::ReadFinally()
{
    if (!FindBlock(Kind::Try, "finally"))
        return false;
    tokens.Next();
    return true;
}

bool StatementReader::ReadJump()
{
    auto const& token = tokens.Current();
    // Copied because `token` refers to a slot of the token ring, which reading on can overwrite.
    auto const word = token.word;
    if ((word == Word::Exit || word == Word::Continue) && !IsOpen(Kind::For) && !IsOpen(Kind::Do))
        findings.Add(MessageKind::warning, token.begin, FormatText("\"%s\" stands in no loop.", token.text));
    tokens.Next();
    if (word == Word::Halt && tokens.Current().kind == TokenKind::name
        && SameName(tokens.Current().text, "close"))
        tokens.Next();
    return word != Word::Return || IsEnd() || expressions.ReadValue();
}

bool StatementReader::ReadGoto()
{
    tokens.Next();
    if (tokens.Current().kind != TokenKind::name)
        return findings.Fail(tokens.Place(), "Here stands no label.");
    // The label may stand further down, so CheckLabels looks for it at the end.
    wantedLabels.push_back({ tokens.Current().text, tokens.Place() });
    tokens.Next();
    return true;
}

bool StatementReader::ReadSql()
{
    auto const place = tokens.Place();
    // Such a statement may end with its line and without a ";", unless "using" or something else
    // follows it.
    if (tokens.Is(Word::ShortSql) && tokens.Following().word != Word::Using) {
        tokens.Next();
        if (IsEnd())
            return true;
    }
    // The ";" becomes the current token and so ends the statement for ReadAll. Without one,
    // FindSqlEnd returns the end of the text and nothing is left to read.
    tokens.MoveTo(FindSqlEnd(tokens.Source(), place, names));
    isCutShort = !tokens.IsSign(';');
    return !isCutShort || findings.Fail(place, "The SQL statement that begins here has no \";\".");
}

// A label, a declaration, an assignment or a call
bool StatementReader::ReadSimple()
{
    auto const& token = tokens.Current();
    bool const canBegin = token.kind == TokenKind::sign
        || (token.kind == TokenKind::name
            && (!token.isReserved || token.word == Word::Value || token.word == Word::Qualifier
                || token.word == Word::Create));
    if (variables.BeginsHere())
        return variables.ReadLine();
    if (!canBegin)
        return tokens.Refuse();
    // The look at the second token keeps "a::b" from passing as a label a.
    if (token.kind == TokenKind::name && ScriptTokens::IsSign(tokens.Following(), ':')
        && !ScriptTokens::IsSign(tokens.Following(2), ':')) {
        labels.push_back({ token.text, token.begin });
        tokens.Next();
        tokens.Next();
        return isFollowed = true;
    }
    return ReadChange();
}

// Reads the operand first and lets the sign behind it decide. "=" is an assignment here, not a
// comparison; "++" and "--" take no value, while "+=", "-=", "*=" and "/=" need one. Without such
// a sign a call is complete, and another expression, such as "a + 1", gets a warning.
bool StatementReader::ReadChange()
{
    auto const place = tokens.Place();
    if (!expressions.ReadOperand())
        return false;
    if (tokens.IsSign('='))
        return expressions.Change(place) && tokens.Take('=') && expressions.ReadValue();
    for (char const sign : { '+', '-', '*', '/' }) {
        bool const isStep = (sign == '+' || sign == '-') && tokens.IsPair(sign, sign);
        if (!isStep && !tokens.IsPair(sign, '='))
            continue;
        if (!expressions.Change(place))
            return false;
        tokens.Next();
        tokens.Next();
        return isStep || expressions.ReadValue();
    }
    if (expressions.IsCall() && IsEnd())
        return true;
    bool const isRead = expressions.ReadRest();
    if (isRead && IsEnd())
        findings.Add(MessageKind::warning, place, "This statement has no effect.");
    return isRead;
}

bool StatementReader::ReadVariable()
{
    auto const place = tokens.Place();
    return expressions.ReadOperand() && expressions.Change(place);
}

void StatementReader::Open(Block block)
{
    blocks.push_back(block);
    ++openBlocks[static_cast<std::size_t>(block.kind)];
}

bool StatementReader::Close(Kind kind, std::string_view words)
{
    auto const place = tokens.Place();
    tokens.Next();
    // "end if" is two tokens, "next" and "loop" are one. They are passed even when no such block
    // is open.
    if (words.starts_with("end"))
        tokens.Next();
    if (!IsOpen(kind))
        return findings.Fail(place, FormatText("Nothing begins what \"%s\" ends.", words));
    LeaveInner(kind);
    // Take "if a then", then "if b x" without its "then", then a single "end if". The doubtful
    // inner block takes that end, though it may have belonged to the outer one. The count of 1
    // lets TellOpen pass over the outer "if" in silence, which brings it back to 0.
    doubtfulEnds += blocks.back().isDoubtful;
    --openBlocks[static_cast<std::size_t>(kind)];
    blocks.pop_back();
    return true;
}

// Finding a block also gives up those inside it, which are told as open. The pointer leads into
// `blocks`, so use it before another block opens or closes.
StatementReader::Block* StatementReader::FindBlock(Kind kind, std::string_view word)
{
    if (!IsOpen(kind)) {
        findings.Fail(tokens.Place(), FormatText("Nothing begins what \"%s\" continues.", word));
        return nullptr;
    }
    LeaveInner(kind);
    return &blocks.back();
}

// Needs a block of this kind on the stack, as the loop has no other stop; callers ask IsOpen
// first. Each block that is dropped must also leave `openBlocks`, or IsOpen and the stack would
// disagree.
void StatementReader::LeaveInner(Kind kind)
{
    for (; blocks.back().kind != kind; blocks.pop_back()) {
        TellOpen(blocks.back());
        --openBlocks[static_cast<std::size_t>(blocks.back().kind)];
    }
}

void StatementReader::TellOpenBlocks()
{
    for (auto const& block : blocks)
        TellOpen(block);
}

void StatementReader::TellOpen(Block const& block)
{
    // The decrement stands last, so it happens just when an "if" is really excused.
    if (block.isDoubtful || (block.kind == Kind::If && doubtfulEnds > 0 && doubtfulEnds--))
        return;
    findings.Add(MessageKind::error, block.place,
        FormatText(
            "Nothing ends the \"%s\" that begins here.", blockNames[static_cast<std::size_t>(block.kind)]));
}

void StatementReader::CheckLabels()
{
    if (wantedLabels.empty())
        return;
    std::unordered_set<std::string_view, NameHash, NameEqual> known;
    for (auto const& label : labels)
        known.insert(label.name);
    for (auto const& wanted : wantedLabels)
        if (!known.contains(wanted.name))
            findings.Add(
                MessageKind::warning, wanted.place, FormatText("There is no label %s.", wanted.name));
}

// An "else" ends the statement before it when both belong to an "if" of this line.
bool StatementReader::IsEnd() const
{
    return tokens.IsStatementEnd() || (openLineIfs > 0 && (tokens.Is(Word::Else) || tokens.Is(Word::ElseIf)));
}

// Runs the full reader over `body` and keeps the declared variables, those of "catch" included,
// while the findings are dropped. The names in the result are views into `body`, which must
// outlive them.
std::vector<ScriptNames::Variable> CollectDeclarations(std::string_view body)
{
    Findings findings;
    ScriptNames names;
    ScriptTokens tokens(body, 0, body.size(), findings);
    StatementReader(tokens, names, findings).ReadAll();
    return names.variables;
}
