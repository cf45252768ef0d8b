/*
 * Carries one piece of declarations between the class in memory and the text in its library.
 * Saving reads the stored text, exchanges that piece with WithPiece and writes the whole back;
 * following takes the stored piece into memory. Both ask IsKnown whether a piece is still the one
 * last noted, and call NoteStored once the two sides agree again.
 */
#include "platform/runtime/SavedDeclarations.h"

#include "platform/libraries/Replacing.h"
#include "platform/runtime/ClassStore.h"

#include <algorithm>

// An empty piece goes. A new one comes where it stands when all are written.
static std::string WithPiece(std::string stored, PieceKind kind, std::string_view piece)
{
    if (!stored.ends_with('\n'))
        stored += "\r\n";
    // The pieces are views into `stored`, and placeOf turns them into offsets. So `stored` must
    // not change from here on, and the edits below are made on a copy.
    SourceSections const sections(stored);
    auto const& pieces = sections.Pieces();
    auto const placeOf
        = [&](std::string_view part) { return static_cast<std::size_t>(part.data() - stored.data()); };
    if (auto const former = std::ranges::find(pieces, kind, &Piece::kind); former != pieces.end())
        return std::string(stored).replace(placeOf(former->text), former->text.size(), piece);
    // Relies on the pieces standing in the order of PieceKind. The new one goes before the gap of
    // the first later kind, or before the rest when there is none.
    auto const next = std::ranges::find_if(pieces, [&](Piece const& each) { return each.kind > kind; });
    return std::string(stored).insert(placeOf(next == pieces.end() ? sections.Rest() : next->gap), piece);
}

static std::string StoredPiece(std::string_view stored, PieceKind kind)
{
    SourceSections const sections(stored);
    auto const found = std::ranges::find(sections.Pieces(), kind, &Piece::kind);
    return found == sections.Pieces().end() ? std::string() : std::string(found->text);
}

void vmFollowDeclarations(Runtime& runtime, EntryId entry, PieceKind kind)
{
    auto& store = runtime.classes();
    auto* const classes = store.Open(entry);
    // A piece changed here and not saved yet is left alone.
    if (!classes || !classes->IsKnown(kind, classes->Declarations(kind)))
        return;
    auto const& place = *store.entries.At(entry);
    auto const library = vmOpenLibrary(place.library, LibraryAccess::Read);
    auto const text = library ? vmLibReadEntry(*library, place.file) : std::nullopt;
    if (!text)
        return;
    auto const piece = StoredPiece(*text, kind);
    if (classes->IsKnown(kind, piece))
        return;
    // NoteStored has to follow Set, so that it is the new text that counts as stored.
    classes->Find(classes->main)->SourceOf(kind).Set(piece);
    classes->isChanged = true;
    classes->NoteStored(kind);
}

std::string vmSaveDeclarations(Runtime& runtime, EntryId entry, PieceKind kind)
{
    auto& store = runtime.classes();
    auto* const classes = store.Open(entry);
    if (!classes)
        return DescribeFailure(store.Failure());
    auto const& place = *store.entries.At(entry);
    auto const fail = [&](std::string_view reason) { return place.file + ": " + std::string(reason); };
    auto const piece = classes->Declarations(kind);
    if (!piece.empty() && !IsWholePiece(piece, kind))
        return fail("The source text has no proper end.");
    auto const library = vmOpenLibrary(place.library, LibraryAccess::Write);
    if (!library)
        return fail(LibraryFailure());
    LibraryTransaction step(*library);
    // Newer text in the library does not refuse the save by itself. It does so when this very
    // piece differs from what was last noted, as writing would then replace it.
    bool const isKnown = !store.entries.FindNewerText(entry);
    auto const stored = vmLibReadEntry(*library, place.file);
    // A read that fails without a library failure means that the entry is not there.
    if (!stored)
        return fail(LibraryFailure().empty() ? noSuchObject : LibraryFailure());
    if (!isKnown && !classes->IsKnown(kind, StoredPiece(*stored, kind)))
        return fail(
            "Another program has changed these declarations, and so has the painter of the application. "
            "Save or close that one first.");
    auto text = WithPiece(*stored, kind, piece);
    if (!vmLibWriteEntry(*library, place.file, text, {}))
        return fail(LibraryFailure());
    // Opens the entry again instead of keeping `classes`, and owns its copy of the text, because
    // it runs after the write.
    WhenStored(*library, [&store, entry, kind, isKnown, text = std::move(text)] {
        if (isKnown) // else what another program has changed is still to be read
            store.entries.NoteText(entry, MarkOf(text));
        if (auto* const saved = store.Open(entry))
            saved->NoteStored(kind);
    });
    return step.Commit() ? std::string() : fail(LibraryFailure());
}
