#pragma once

#include "platform/runtime/PainterClaims.h"

// The library entry that a painter edits, and nobody else meanwhile. What was not saved is forgotten when
// this goes, and so is an entry that never was.
class EditedEntry {
public:
    EditedEntry(Runtime&, ClassRef object, std::unique_ptr<EntryClaim>);
    ~EditedEntry();
    EditedEntry(EditedEntry const&) = delete;
    EditedEntry& operator=(EditedEntry const&) = delete;

    ClassRef const object; // its main class

private:
    Runtime& runtime;
    std::unique_ptr<EntryClaim> const claim;
};
