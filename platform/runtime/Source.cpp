#include "platform/runtime/Source.h"

#include "platform/PlannedFailure.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/TypeReader.h"
#include "platform/source/DeclarationMerge.h"
#include "platform/values/Formats.h"

#include <map>

namespace {

// Shared and global variables belong to the whole entry.
ClassRef OwnerOf(Runtime& runtime, ClassRef ref, VariableScope scope)
{
    return scope == VariableScope::instance ? ref : runtime.classes().MainClass(ref.entry);
}

PieceKind KindOf(VariableScope scope)
{
    switch (scope) {
    case VariableScope::global:
        return PieceKind::globalVariables;
    case VariableScope::shared:
        return PieceKind::sharedVariables;
    default:
        return PieceKind::instanceVariables;
    }
}

std::string GetPiece(Runtime& runtime, ClassRef ref, PieceKind kind)
{
    auto* record = runtime.classes().Find(ref);
    auto const* piece = record ? record->FindPiece(kind) : nullptr;
    return piece ? std::string(piece->source.Content()) : std::string();
}

// What a declaration or a create event says, by name.
struct Said {
    Said(ClassStore& store, ClassRecord const& record, PieceKind kind, std::string_view text)
    {
        auto const type = store.SystemType(record.ancestor);
        TokenReader reader(text);
        TypeContent content;
        TypeHeader header;
        isRead = kind == PieceKind::create ? ReadCreateEvent(reader, type, content)
            : kind == PieceKind::type
            ? ReadTypeHeader(reader, header) && ReadTypeBody(reader, type, TypeOrigin::developer, content)
            : true;
        for (auto& value : content.values)
            values.insert_or_assign(std::to_string(value.field), std::move(value.value));
        for (auto& [name, value] : content.variableValues)
            values.insert_or_assign(lowerName(name), std::move(value));
        for (auto const& event : content.events)
            values.insert_or_assign("event " + lowerName(event.name), SignatureOf(event) + event.eventId);
        for (auto const& descriptor : header.descriptors)
            values.insert_or_assign("descriptor " + descriptor.name, descriptor.value);
        for (auto const name : { header.name, header.ancestor, header.member, header.within })
            names += lowerName(name) + ' ';
        for (auto const name : content.order)
            names += lowerName(name) + ' ';
    }
    std::optional<Value> Of(std::string const& name) const
    {
        auto const found = values.find(name);
        return found == values.end() ? std::nullopt : std::optional(found->second);
    }

    bool isRead = false;
    std::map<std::string, Value> values;
    std::string names;
};

// The merged text says what the new one says, but for what the stored one has said otherwise all along.
bool IsMerged(ClassStore& store, ClassRecord const& record, PieceKind kind, std::string_view stored,
    std::string_view before, std::string_view now, std::string_view merged)
{
    auto const read = [&](std::string_view text) { return Said(store, record, kind, text); };
    auto const s = read(stored), b = read(before), n = read(now), m = read(merged);
    if (!m.isRead || !IsWholePiece(merged, kind) || m.names != n.names)
        return false;
    auto all = n.values;
    for (auto const* const other : { &s, &b, &m })
        all.insert(other->values.begin(), other->values.end());
    return std::ranges::all_of(all, [&](auto const& each) {
        auto const& name = each.first;
        return m.Of(name) == (n.Of(name) == b.Of(name) ? s.Of(name) : n.Of(name));
    });
}

// The forward part may name no type that is gone: it would be made from that alone.
bool NamesOnlyKnown(ClassEntry const& classes, std::string_view forward)
{
    std::vector<bool> isWritten(classes.Size());
    for (auto const index : classes.WritingOrder())
        isWritten[index] = !classes.Find(index)->isStale;
    TokenReader reader(forward);
    for (reader.SkipLine(); reader.Kind() != TokenKind::end; reader.SkipLine()) {
        TypeHeader header;
        bool const isType = reader.IsName("type") && ReadTypeHeader(reader, header);
        auto const index
            = header.member.empty() ? classes.FindOwn(header.name) : classes.FindMember(header.name);
        if (isType && (index == noClass || !isWritten[index]))
            return false;
    }
    return !reader.Fault();
}

// As it is stored, with what has changed since it was opened.
std::string Merge(ClassStore& store, ClassRecord const& record, PieceKind kind, OpenedText const& opened,
    std::string_view text)
{
    auto const& [stored, written] = opened;
    auto merged = MergeDeclarations(stored, written, text);
    return merged == stored || merged == text || IsMerged(store, record, kind, stored, written, text, merged)
        ? merged
        : std::string(text);
}

// False: it says what it said.
bool Put(
    ClassStore& store, ClassRecord const& record, PieceKind kind, SourceText& source, std::string_view text)
{
    if (store.notesWritten) {
        source.opened.reset();
        if (text != source.Content())
            source.opened = std::make_shared<OpenedText>(std::string(source.Content()), std::string(text));
        return false;
    }
    auto const merged = source.opened ? Merge(store, record, kind, *source.opened, text) : std::string();
    if (source.opened)
        text = merged;
    if (text == source.Content())
        return false;
    source.text.replace(source.begin, std::string::npos, text);
    return true;
}

// What stood before the old piece stays there. An empty text takes the piece away.
bool SetPiece(Runtime& runtime, ClassRef ref, PieceKind kind, std::string_view text)
{
    auto* record = runtime.classes().Find(ref);
    if (!record || FailsByPlan())
        return false;
    auto* piece = record->FindPiece(kind);
    if (!piece
        && (text.empty() || runtime.classes().notesWritten)) // what is lacking comes with the next save
        return true;
    if (!piece) {
        auto const place = std::ranges::upper_bound(record->pieces, kind, {}, &ClassPiece::kind);
        piece = &*record->pieces.insert(place, ClassPiece { kind, {} });
    }
    if (!Put(runtime.classes(), *record, kind, piece->source, text))
        return true;
    if (piece->source.Content().empty())
        std::erase_if(record->pieces, [&](auto const& each) { return each.kind == kind; });
    record->isInferred = record->isForwardOnly = false;
    if (kind == PieceKind::instanceVariables && record->rare.Find())
        record->rare.Get().variables.reset();
    runtime.classes().Open(ref.entry)->isChanged = true;
    return true;
}

SectionKind SectionOf(Piece const& piece)
{
    switch (piece.kind) {
    case PieceKind::globalVariables:
    case PieceKind::sharedVariables:
        return SectionKind::variables;
    case PieceKind::instanceVariables:
        return SectionKind::instanceVariables;
    case PieceKind::forward:
        return SectionKind::forward;
    case PieceKind::type:
        return SectionKind::type;
    case PieceKind::prototypes:
        return SectionKind::prototypes;
    case PieceKind::function: {
        ScriptPrototype prototype;
        bool const hasValue = ReadScriptDeclaration(piece.text, prototype) && !prototype.returnType.empty();
        return hasValue ? SectionKind::function : SectionKind::subroutine;
    }
    default:
        return SectionKind::event;
    }
}

}

bool vmSetEntryForwardSource(Runtime& runtime, EntryId entry, std::string_view text)
{
    auto* classes = runtime.classes().Open(entry);
    if (!classes || FailsByPlan())
        return false;
    auto& forward = classes->forward;
    std::string const lineEnd = text.empty() || text.ends_with('\n') ? "" : "\r\n";
    auto const whole = std::string("forward\r\n").append(text).append(lineEnd).append("end forward\r\n");
    bool const isChanged
        = Put(runtime.classes(), *classes->Find(classes->main), PieceKind::forward, forward, whole);
    if (!runtime.classes().notesWritten && forward.opened && !NamesOnlyKnown(*classes, forward.Content()))
        forward.text.replace(forward.begin, std::string::npos, whole);
    else if (!isChanged)
        return true;
    classes->isChanged = true;
    return true;
}

bool vmSetObjectSource(Runtime& runtime, ClassRef ref, std::string_view text)
{
    return SetPiece(runtime, ref, PieceKind::type, text);
}

SourceNotes::SourceNotes(Runtime& classes)
    : runtime(classes)
{
    runtime.classes().notesWritten = true;
}

SourceNotes::~SourceNotes() { runtime.classes().notesWritten = false; }

std::string vmGetObjectSource(Runtime& runtime, ClassRef ref)
{
    return GetPiece(runtime, ref, PieceKind::type);
}

bool vmLosesComments(Runtime& runtime, EntryId entry, EntryId original)
{
    return runtime.classes().LosesComments(entry, original);
}

bool vmSetCreateSource(Runtime& runtime, ClassRef ref, std::string_view text)
{
    return SetPiece(runtime, ref, PieceKind::create, text);
}

bool vmSetDestroySource(Runtime& runtime, ClassRef ref, std::string_view text)
{
    return SetPiece(runtime, ref, PieceKind::destroy, text);
}

std::string vmGetVariablesText(Runtime& runtime, ClassRef ref, VariableScope scope)
{
    return GetPiece(runtime, OwnerOf(runtime, ref, scope), KindOf(scope));
}

void vmSetVariablesText(Runtime& runtime, ClassRef ref, VariableScope scope, std::string_view text)
{
    SetPiece(runtime, OwnerOf(runtime, ref, scope), KindOf(scope), text);
}

std::string vmGetPrototypesText(Runtime& runtime, ClassRef ref)
{
    return GetPiece(runtime, ref, PieceKind::prototypes);
}

void vmSetPrototypesText(Runtime& runtime, ClassRef ref, std::string_view text)
{
    SetPiece(runtime, ref, PieceKind::prototypes, text);
}

SourceFailure const& vmGetSourceFailure(Runtime& runtime) { return runtime.classes().Failure(); }

std::string DescribeFailure(SourceFailure const& failure)
{
    return failure.line ? formatText("%s, line %i: %s", failure.entry, failure.line, failure.reason)
                        : formatText("%s: %s", failure.entry, failure.reason);
}

std::vector<SourceSection> vmParseSource(std::string_view source)
{
    std::vector<SourceSection> result;
    SourceSections const sections(source);
    for (auto const& piece : sections.Pieces()) {
        auto text = piece.text;
        for (char const end : { '\n', '\r' })
            if (text.ends_with(end))
                text.remove_suffix(1);
        result.push_back({ SectionOf(piece), std::string(text) });
    }
    return result;
}
