#pragma once

#include "platform/runtime/PainterClaims.h"

#include <memory>

// The library entry that a painter edits, and nobody else meanwhile. What was not saved is forgotten when
// this goes, and so is an entry that never was.
class EditedEntry {
public:
    EditedEntry() = default; // none
    EditedEntry(Runtime&, ClassRef object, std::unique_ptr<EntryClaim> = nullptr);

    explicit operator bool() const { return held != nullptr; }
    operator EntryId() const { return Object().entry; }
    ClassRef Object() const { return held ? held->object : ClassRef(); } // its main class

private:
    struct Held {
        ~Held();

        Runtime& runtime;
        ClassRef const object;
        std::unique_ptr<EntryClaim> const claim;
    };

    std::unique_ptr<Held> held;
};
