#pragma once

#include "platform/system/libraries/LibraryDialogs.h"

#include <span>

class PainterRecord;

// Where a painted object is to lie, as the developer knows it. Other programs may put something else there,
// or take away what was there.
class KnownPlace {
public:
    KnownPlace(PainterRecord&, SaveChoice const&, bool isNew); // else the object lies there already

    // What is to be asked before the entries may be written there; null: nothing.
    Question Look(Library const&, std::span<EntryId const>);

private:
    Question LookForOtherObject(Library const&);
    Question LookForNewerText(EntryId);
    bool MayReplace(FoundInPlace, std::string const& name) const;

    PainterRecord& painter;
    std::string const name, library;
    bool const isNew;
    ObjectContent replaced; // of another object: the developer has agreed
};
