#include "platform/runtime/SavedDeclarations.h"

#include "platform/libraries/Replacing.h"
#include "platform/runtime/ClassStore.h"

#include <algorithm>

// An empty piece goes. A new one comes where it stands when all are written.
static std::string WithPiece(std::string stored, PieceKind kind, std::string_view piece)
{
    if (!stored.ends_with('\n'))
        stored += "\r\n";
    SourceSections const sections(stored);
    auto const& pieces = sections.Pieces();
    auto const placeOf
        = [&](std::string_view part) { return static_cast<std::size_t>(part.data() - stored.data()); };
    if (auto const former = std::ranges::find(pieces, kind, &Piece::kind); former != pieces.end())
        return std::string(stored).replace(placeOf(former->text), former->text.size(), piece);
    auto const next = std::ranges::find_if(pieces, [&](Piece const& each) { return each.kind > kind; });
    return std::string(stored).insert(placeOf(next == pieces.end() ? sections.Rest() : next->gap), piece);
}

static std::string StoredPiece(std::string_view stored, PieceKind kind)
{
    SourceSections const sections(stored);
    auto const found = std::ranges::find(sections.Pieces(), kind, &Piece::kind);
    return found == sections.Pieces().end() ? std::string() : std::string(found->text);
}

std::string vmSaveDeclarations(Runtime& runtime, EntryId entry, PieceKind kind, std::string_view former)
{
    auto& store = runtime.classes();
    auto* const classes = store.Open(entry);
    if (!classes)
        return DescribeFailure(store.Failure());
    auto const& place = *store.entries.At(entry);
    auto const fail = [&](std::string_view reason) { return place.file + ": " + std::string(reason); };
    auto const* const known = classes->Find(classes->main)->FindPiece(kind);
    auto const piece = known ? known->source.Content() : std::string_view();
    if (known && !IsWholePiece(piece, kind))
        return fail("The source text has no proper end.");
    auto const library = vmOpenLibrary(place.library, LibraryAccess::Write);
    if (!library)
        return fail(LibraryFailure());
    LibraryTransaction step(*library);
    bool const isKnown = !store.entries.FindNewerText(entry);
    auto const stored = vmLibReadEntry(*library, place.file);
    if (!stored)
        return fail(LibraryFailure().empty() ? "There is no such object." : LibraryFailure());
    if (!isKnown && StoredPiece(*stored, kind) != former)
        return fail(
            "Another program has changed these declarations. Close the painter of the application, so "
            "that they are read again.");
    auto text = WithPiece(*stored, kind, piece);
    if (!vmLibWriteEntry(*library, place.file, text, {}))
        return fail(LibraryFailure());
    WhenStored(*library, [&store, entry, isKnown, text = std::move(text)] {
        if (isKnown) // else what another program has changed is still to be read
            store.entries.NoteText(entry, MarkOf(text));
    });
    return step.Commit() ? std::string() : fail(LibraryFailure());
}
