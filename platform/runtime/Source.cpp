/*
 * Reads and replaces the stored source texts of a class, one piece per kind, and cuts a whole
 * source into sections. The getters and setters for classes go through GetPiece and SetPiece,
 * which look up the class record in the store. The forward text is different: it belongs to the
 * entry, is stored with its frame lines and is handed out without them. A text that differs from
 * the stored one marks the entry as changed.
 */
#include "platform/runtime/Source.h"

#include "platform/PlannedFailure.h"
#include "platform/runtime/ClassStore.h"
#include "platform/source/ScriptParts.h"
#include "platform/source/WordMerge.h"
#include "platform/values/Formats.h"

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

// A class that is gone and a piece that was never set both give an empty string, so callers cannot
// tell them apart.
std::string GetPiece(Runtime& runtime, ClassRef ref, PieceKind kind)
{
    auto* record = runtime.classes().Find(ref);
    auto const* piece = record ? record->FindPiece(kind) : nullptr;
    return piece ? std::string(piece->source.Content()) : std::string();
}

// An empty text takes the piece away.
bool SetPiece(Runtime& runtime, ClassRef ref, PieceKind kind, std::string_view text)
{
    auto* record = runtime.classes().Find(ref);
    // Refused before the first write, so false leaves the record as it was.
    if (!record || FailsByPlan())
        return false;
    auto const* const piece = record->FindPiece(kind);
    // A missing piece counts as empty: setting "" where there is none succeeds without marking the
    // entry as changed.
    if (text == (piece ? piece->source.Content() : ""))
        return true;
    record->SourceOf(kind).Set(text);
    record->isInferred = record->isForwardOnly = false;
    // What rare holds as variables must not outlive the text it stood beside. Other kinds of piece
    // leave it alone.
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
    // Both kinds share one piece kind, so the declaration decides: with a return type it is a
    // function, without one, or when it cannot be read, a subroutine.
    case PieceKind::function: {
        ScriptPrototype prototype;
        bool const hasValue = ReadScriptDeclaration(piece.text, prototype) && !prototype.returnType.empty();
        return hasValue ? SectionKind::function : SectionKind::subroutine;
    }
    // Create and destroy pieces end here, too, and count as events.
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
    // A line end is added only where text lacks one, so "end forward" begins its own line. An
    // empty text gives just the two frame lines.
    auto const written = std::string("forward\r\n")
                             .append(text)
                             .append(text.empty() || text.ends_with('\n') ? "" : "\r\n")
                             .append("end forward\r\n");
    auto const whole = MergeFrame(classes->forward.Last(), written, written);
    // Compared before Set replaces the content. The |= keeps the mark of an earlier change when
    // this text is the same.
    classes->isChanged |= whole != classes->forward.Content();
    classes->forward.Set(whole);
    return true;
}

bool vmSetObjectSource(Runtime& runtime, ClassRef ref, std::string_view text)
{
    return SetPiece(runtime, ref, PieceKind::type, text);
}

std::string vmGetObjectSource(Runtime& runtime, ClassRef ref)
{
    return GetPiece(runtime, ref, PieceKind::type);
}

std::string vmGetCreateSource(Runtime& runtime, ClassRef ref)
{
    return GetPiece(runtime, ref, PieceKind::create);
}

std::string vmGetDestroySource(Runtime& runtime, ClassRef ref)
{
    return GetPiece(runtime, ref, PieceKind::destroy);
}

std::string vmGetEntryForwardSource(Runtime& runtime, EntryId entry)
{
    auto const* const classes = runtime.classes().Open(entry);
    auto const text = classes ? classes->forward.Content() : std::string_view();
    auto const parts = SplitScript(text);
    // Cuts the frame off by length: with 42 characters in all, a header of 9 and a last line of
    // 13, it returns 20 characters from offset 9.
    return std::string(
        text.substr(parts.header.size(), text.size() - parts.header.size() - parts.lastLine.size()));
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
    return failure.line ? FormatText("%s, line %i: %s", failure.entry, failure.line, failure.reason)
                        : FormatText("%s: %s", failure.entry, failure.reason);
}

std::vector<SourceSection> vmParseSource(std::string_view source)
{
    std::vector<SourceSection> result;
    SourceSections const sections(source);
    for (auto const& piece : sections.Pieces()) {
        auto text = piece.text;
        // The order matters: "\r" is last only once "\n" is gone. At most one line end goes, so a
        // blank line before it stays.
        for (char const end : { '\n', '\r' })
            if (text.ends_with(end))
                text.remove_suffix(1);
        result.push_back({ SectionOf(piece), std::string(text) });
    }
    return result;
}
