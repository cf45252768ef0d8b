// Classes on their way into a library, and what has to hold before.
#include "platform/PlannedFailure.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/libraries/Replacing.h"
#include "platform/runtime/ClassStore.h"
#include "platform/values/Formats.h"

// Builds the classes anew from the pieces they hold. ReadPieces runs before the body of Build, so
// the needed classes are known there.
bool ClassStore::Compile(EntryId id)
{
    auto* classes = Open(id);
    if (!classes)
        return false;
    if (FailsByPlan())
        return Fail(id, 0, plannedReason);
    EntryBuilder builder(*this, *classes);
    if (!Build(id, builder, builder.ReadPieces()))
        return false;
    classes->isChanged = false;
    // From now on PresentPart may take the collected parts, which it refuses for a copy.
    At(id).isCopy = false;
    CollectParts(id);
    NoteChange(id);
    BindScripts(id);
    // With this mark Save can skip its checks as long as the text stays the same. Pieces without a
    // proper end do not fail the compilation, but then the mark is 0 and the checks are left to
    // Save.
    classes->readText = CheckPieces(id) && builder.IsOneText() ? MarkOf(classes->Text()) : 0;
    return true;
}

// Another application may have changed the order of the libraries since. A painter goes on with what it
// shows.
EntryId ClassStore::PresentPart(EntryId id, std::string_view name)
{
    // Empty for a copy, for a name that is not among the parts, and for a part that is no longer
    // the current one; Build then searches with FindNeeded.
    auto const& slot = At(id);
    auto const isIt = [&](EntryId part) {
        return SameName(WithoutExtension(entries.At(part)->file), name) && entries.Current(part) == part;
    };
    auto const found = std::ranges::find_if(slot.parts, isIt);
    return slot.isCopy || found == slot.parts.end() ? EntryId() : *found;
}

// Takes over the result of reading, so that a failure there and one in here are reported in the
// same way. After the first failure nothing more is searched or opened.
bool ClassStore::Build(EntryId id, EntryBuilder& builder, bool isRead)
{
    std::vector<EntryId> needed;
    for (auto const& wanted : builder.NeededClasses()) {
        EntryId part = PresentPart(id, wanted.name);
        isRead = isRead && (part || FindNeeded(id, builder, wanted, part));
        // A part that was found may still fail to open. Its place then stays empty if the entry
        // can lack it.
        if (isRead && part && !Open(part)) {
            part = {};
            isRead = builder.CanLack(wanted)
                || builder.FailNeeded(wanted, FormatText("The class %s cannot be read.", wanted.name));
        }
        // Added in every pass, also when empty, because the builder gets the ids in the order of
        // NeededClasses.
        needed.push_back(part);
    }
    return (isRead && builder.Build(needed)) || Fail(id, builder.Line(), builder.Reason());
}

bool ClassStore::Save(EntryId id, std::string_view library, std::optional<std::string_view> comment)
{
    auto* classes = Open(id);
    if (!classes || (classes->isChanged && !Compile(id)))
        return false;
    AddMissingDeclarations(*classes);
    auto text = classes->Text();
    // An unchanged mark means that Compile has already examined exactly this text. Declarations
    // added just now change the text and so lead to the checks.
    if (MarkOf(text) != classes->readText && (!CheckPieces(id) || !CheckText(id, text)))
        return false;
    auto const& place = *entries.At(id);
    bool const isOwnPlace = library.empty() || IsSameLibrary(library, place.library);
    auto const file = vmOpenLibrary(isOwnPlace ? place.library : library, LibraryAccess::Write);
    if (!file)
        return Fail(id, 0, LibraryFailure());
    LibraryTransaction step(*file);
    // Has to come before the write, which would replace what another program has stored. A
    // different library is not compared.
    if (isOwnPlace && entries.FindNewerText(id))
        return Fail(id, 0, savedMeanwhile);
    if (!vmLibWriteEntry(*file, place.file, text, comment))
        return Fail(id, 0, LibraryFailure());
    // The mark and the id are copied, as the text is gone when Save returns. The classes may have
    // been dropped by the time this runs, hence the test for null.
    WhenStored(*file, [this, id, isOwnPlace, mark = MarkOf(text)] {
        if (isOwnPlace) {
            entries.NoteStored(id);
            entries.NoteText(id, mark);
        }
        if (auto const& stored = At(id).classes)
            stored->NoteStored(mark);
    });
    return step.Commit() || Fail(id, 0, LibraryFailure());
}

// Writes a type declaration for classes that have none, so that the saved text names them.
// Inferred or forward-only classes stay out as long as they have neither sources nor scripts.
void ClassStore::AddMissingDeclarations(ClassEntry& classes)
{
    auto const nameOf = [&](ClassRef ref) {
        return ref.isSystem() ? std::string(SystemTypeName(ref.cls)) : Find(ref)->name;
    };
    for (auto const index : classes.WritingOrder()) {
        auto& record = *classes.Find(index);
        bool const isEmpty = record.Sources().empty() && record.scripts.empty();
        if (record.FindPiece(PieceKind::type) || (isEmpty && (record.isInferred || record.isForwardOnly))
            || record.isOrphan)
            continue;
        auto ancestor = nameOf(record.ancestor);
        // A member names the ancestor of the entry as well. If w_child descends from w_base, its
        // inherited cb_ok becomes: type cb_ok from w_base`cb_ok within w_child.
        if (record.isMember)
            ancestor = nameOf(classes.Find(classes.main)->ancestor) + "`" + ancestor;
        auto const text = index == classes.main
            ? FormatText("global type %s from %s\r\nend type\r\nglobal %s %s\r\n", record.name, ancestor,
                record.name, record.name)
            : FormatText("type %s from %s within %s\r\nend type\r\n", record.name, ancestor,
                classes.Find(record.enclosing)->name);
        record.SourceOf(PieceKind::type).Set(text);
        // The text names the class from here on, so it no longer counts as inferred.
        record.isInferred = record.isForwardOnly = false;
    }
}

bool ClassStore::CheckPieces(EntryId id)
{
    // An empty source passes, since it has no end that could be missing.
    auto const isWhole = [](SourceText const& source, PieceKind kind) {
        return source.Whole().empty() || IsWholePiece(source.Whole(), kind);
    };
    auto& classes = *At(id).classes;
    for (auto const index : classes.WritingOrder()) {
        auto const& record = *classes.Find(index);
        for (auto const& piece : record.pieces)
            if (!isWhole(piece.source, piece.kind))
                return Fail(id, 0, FormatText("The source text of %s has no proper end.", record.name));
        for (auto const& script : record.scripts)
            if (!isWhole(script.source, script.isFunction ? PieceKind::function : PieceKind::event))
                return Fail(id, 0,
                    FormatText("The script %s of %s has no proper end.", script.prototype.name, record.name));
    }
    return true;
}

// What is saved can be opened again, whatever was done to the classes meanwhile.
bool ClassStore::CheckText(EntryId id, std::string const& text)
{
    // Read into an entry of its own that is thrown away, so the classes in the store stay as they
    // are. The id serves to find the parts and to name the entry in a failure.
    ClassEntry classes;
    EntryBuilder reader(*this, classes);
    return Build(id, reader, reader.ReadText(text));
}
