/*
 * Checks one stored text and collects what is wrong with it. The constructor does the whole check:
 * it splits the text, picks a reader by the kind of the beginning, and looks at the last line only
 * if no error was found before. For scripts, variables and structures the names are gathered from
 * the body first and then judged by NameCheck, and both steps write to the same findings. Messages
 * turns these findings into messages with line numbers. Places count from the start of the whole
 * text, not of the body.
 */
#include "platform/compiler/TextCheck.h"

#include "platform/compiler/NameCheck.h"
#include "platform/compiler/Statements.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/TypeReader.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

std::string NotHere(std::string_view word) { return FormatText("\"%s\" does not belong here.", word); }

// library "FILE" [alias for "NAME"], and what a call to a server has instead
bool ReadOrigin(TokenReader& reader)
{
    bool isRemote = reader.TakeName("rpcfunc");
    // TakeName stands first so that "system" is taken even behind "rpcfunc". The other way round,
    // || would skip the call and leave the word standing before "library".
    isRemote = reader.TakeName("system") || isRemote;
    if (reader.TakeName("library")) {
        if (reader.Kind() != TokenKind::text)
            return reader.Fail("Here stands no name of a file in quotes.");
        reader.Next();
    } else if (!isRemote) {
        return reader.Fail("\"library\" is missing.");
    }
    // Reached without a library, too, if the function is a remote one: rpcfunc alias for "NAME" is
    // a complete origin.
    if (!reader.TakeName("alias"))
        return true;
    if (!reader.TakeName("for") || reader.Kind() != TokenKind::text)
        return reader.Fail("Here stands no name in quotes.");
    reader.Next();
    return true;
}

char const* NameOf(PieceKind declaration)
{
    return declaration == PieceKind::globalVariables  ? DeclarationName::globalVariables
        : declaration == PieceKind::sharedVariables   ? DeclarationName::sharedVariables
        : declaration == PieceKind::instanceVariables ? DeclarationName::instanceVariables
                                                      : DeclarationName::localExternals;
}

}

// The text is only viewed, so the source has to outlive the check. Members are initialised in the
// order of their declaration, and parts has to come before bodyBegin, which needs the length of
// the header.
TextCheck::TextCheck(KnownNames& knownNames, ClassRef owner, std::string_view source)
    : known(knownNames)
    , object(owner)
    , text(source)
    , parts(SplitScript(source))
    , bodyBegin(parts.header.size())
    , bodyEnd(source.size())
{
    auto const beginning = ReadPieceBeginning(text);
    if (!beginning) {
        findings.Fail(0, "Here stands no event or function.");
        return;
    }
    // A proper last line is kept out of the body, so that no reader takes "end event" for a
    // statement. Without one the body reaches to the end of the text, and the last line is read
    // like the others.
    if (EndsWith(beginning->lastWord) || EndsWith("function"))
        bodyEnd = bodyBegin + parts.body.size();
    switch (beginning->kind) {
    case PieceKind::globalVariables:
    case PieceKind::sharedVariables:
    case PieceKind::instanceVariables:
        name = NameOf(beginning->kind);
        ReadVariables();
        break;
    case PieceKind::prototypes:
        name = NameOf(beginning->kind);
        ReadExternalFunctions();
        break;
    case PieceKind::type:
        ReadStructure();
        break;
    default:
        ReadScript(beginning->kind);
    }
    if (IsRight())
        CheckEnd(*beginning);
}

// Moves the texts out of the findings, so it is to be called once.
std::vector<CompilerMessage> TextCheck::Messages(std::string_view objectName)
{
    auto& all = findings.All();
    // Stable, so that findings at the same place keep the order in which they were made. The loop
    // below counts line ends in a single pass and needs the places to rise.
    std::ranges::stable_sort(all, {}, &Findings::Finding::place);
    std::vector<CompilerMessage> messages;
    std::size_t counted = bodyBegin;
    int line = 1;
    for (auto& finding : all) {
        for (; counted < finding.place; ++counted)
            line += text[counted] == '\n';
        messages.push_back({ finding.kind, std::string(objectName), name, line, std::move(finding.text), kind,
            shownPrototype });
    }
    return messages;
}

void TextCheck::ReadScript(PieceKind piece)
{
    TokenReader reader(parts.header);
    ScriptPrototype prototype;
    if (!ReadScriptDeclaration(reader, prototype))
        findings.Fail(0, reader.Fault()->reason);
    else if (!reader.IsLineEnd() && !reader.IsSign(';'))
        findings.Fail(0, NotHere(reader.Token()));
    bool const isFunction = piece == PieceKind::function;
    kind = isFunction ? CheckedText::function : CheckedText::event;
    if (isFunction && parts.header.find('(') == parts.header.npos)
        findings.Fail(0, "The opening bracket is missing.");
    findings.BeginStatement();
    name = prototype.name;
    if (isFunction)
        shownPrototype = libFormatPrototype(prototype);
    NameCheck check(known, object, findings);
    check.CheckPrototype(isFunction ? DeclaredThing::function : DeclaredThing::event, prototype, 0);

    ScriptNames names;
    ScriptTokens tokens(text, bodyBegin, bodyEnd, findings);
    StatementReader(tokens, names, findings).ReadAll();
    // An event written without arguments gets those known for its name in the class. The list of a
    // function holds even if it is empty.
    check.CheckScript(names,
        isFunction || !prototype.arguments.empty() ? prototype.arguments : known.ArgumentsOf(object, name));
}

void TextCheck::ReadVariables()
{
    ScriptNames names;
    ScriptTokens tokens(text, bodyBegin, bodyEnd, findings);
    VariableReader(tokens, names, findings).ReadAll();
    NameCheck(known, object, findings).CheckVariables(names);
}

void TextCheck::ReadExternalFunctions()
{
    for (auto place = bodyBegin; place < bodyEnd;)
        place = ReadExternalFunction(place);
}

// Reads one declaration. Behind a right one the next search begins at its line end or semicolon,
// behind a wrong one at the end of the line with the fault, so one bad line does not hide the
// faults of those below.
std::size_t TextCheck::ReadExternalFunction(std::size_t place)
{
    // Cut off at the end only, so that the places of the reader are those of the whole text.
    TokenReader reader(text.substr(0, bodyEnd), place);
    while (reader.Kind() == TokenKind::lineEnd || reader.IsSign(';'))
        reader.Next();
    auto const begin = reader.Place();
    if (reader.Kind() == TokenKind::end && !reader.Fault())
        return bodyEnd;
    ScriptPrototype prototype;
    if (ReadScriptDeclaration(reader, prototype) && ReadOrigin(reader)) {
        NameCheck(known, object, findings).CheckPrototype(DeclaredThing::externalFunction, prototype, begin);
        if (reader.IsLineEnd() || reader.IsSign(';'))
            return reader.Place();
        reader.Fail(NotHere(reader.Token()));
    }
    findings.Fail(reader.Fault()->at, reader.Fault()->reason);
    findings.BeginStatement();
    // Without a further line end, find gives npos, the largest number, and min turns it into
    // bodyEnd, which ends the loop of the caller.
    return std::min(text.find('\n', reader.Fault()->at), bodyEnd);
}

void TextCheck::ReadStructure()
{
    TokenReader reader(parts.header);
    TypeHeader header;
    if (!ReadTypeHeader(reader, header)) {
        findings.Fail(0, reader.Fault()->reason);
        return;
    }
    name = header.name;
    kind = CheckedText::structure;
    if (!SameName(header.ancestor, "structure"))
        return; // a control or the like, which cmpCompileEntry reads
    ScriptNames names;
    ScriptTokens tokens(text, bodyBegin, bodyEnd, findings);
    VariableReader(tokens, names, findings, MemberNames::anyWord).ReadAll();
    NameCheck(known, object, findings).CheckMembers(names, header.name);
}

// What saving needs to find the end of the text again. The declaration of a global function ends in "end
// function" even when it returns nothing.
void TextCheck::CheckEnd(PieceBeginning const& beginning)
{
    auto const isBlank = parts.body.find_first_not_of(" \t\r\n") == parts.body.npos;
    if (isBlank && TokenReader(text).IsName("global") && EndsWith("function"))
        return;
    auto const lastLine = FormatText("\"end %s\"", beginning.lastWord);
    if (!EndsWith(beginning.lastWord))
        findings.Fail(text.size(), lastLine + " is missing.");
    else if (!IsWholePiece(text, beginning.kind))
        findings.Fail(FirstEnd(), lastLine + " can only be the last line.");
}

bool TextCheck::EndsWith(std::string_view word) const
{
    TokenReader reader(parts.lastLine);
    return reader.TakeName("end") && reader.IsName(word);
}

// Within the line that ends the text too early
std::size_t TextCheck::FirstEnd() const
{
    SourceSections const sections(text);
    // The size of the first piece is the place just behind it; one less is its last character,
    // still within the line in question.
    return sections.Pieces().empty() ? bodyBegin : sections.Pieces().front().text.size() - 1;
}
