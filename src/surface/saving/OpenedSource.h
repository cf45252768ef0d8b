#pragma once

#include "platform/source/DeclarationMerge.h"
#include "surface/saving/WrittenSource.h"

#include <map>

class PainterRecord;
class Runtime;

// Source text that somebody has written by hand looks otherwise than what a painter writes, and can say more.
// So a painter writes what it has just opened, and compares: here is kept what it would have written
// otherwise. A save then changes what was changed since, and nothing else.
class OpenedSource {
public:
    OpenedSource(Runtime&, EntryId, WrittenSource const&);

    // Puts the stored text back into what the painter writes now. The lines that go all the same, because
    // what they say cannot stand beside a change.
    std::vector<std::string> MergeInto(WrittenSource&, Runtime&) const;

    EntryId entry; // in which it is edited; a save under another name changes that

private:
    struct Opened {
        std::string stored, written;
    };
    using Pieces = std::map<std::pair<std::uint16_t, PieceKind>, Opened>; // by the numbers of the classes

    PieceVersions VersionsOf(WrittenPiece const&) const;
    bool TakeUnchanged(WrittenSource::iterator begin, WrittenSource::iterator end) const;
    NameMap<std::string> FormerNames(Runtime&) const;

    Pieces pieces; // of the classes that are stored otherwise
    std::map<std::uint16_t, std::string> names; // of the classes
};

// Of the object that was opened, and of all that is edited with it: one of the painter's services.
using OpenedSources = std::vector<OpenedSource>;
void NoteOpenedSources(PainterRecord&);
std::vector<std::string> MergeOpenedSources(PainterRecord const&, WrittenSource&);
void MoveOpenedSource(PainterRecord const&, EntryId from, EntryId to);
