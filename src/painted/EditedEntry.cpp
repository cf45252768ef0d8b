/*
 * Keeps the claim on the entry until the destructor's body has dropped its class from the runtime;
 * members go after that body.
 */
#include "painted/EditedEntry.h"

#include "platform/runtime/Classes.h"

EditedEntry::EditedEntry(Runtime& owner, ClassRef main, std::unique_ptr<EntryClaim> held)
    : object(main)
    , runtime(owner)
    , claim(std::move(held))
{
}

EditedEntry::~EditedEntry() { vmDropEntryClass(runtime, object.entry); }
