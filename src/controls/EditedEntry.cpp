/*
 * Binds a library entry's class in the runtime to the life of its holder.
 */
#include "controls/EditedEntry.h"

#include "platform/runtime/Classes.h"

EditedEntry::EditedEntry(Runtime& runtime, ClassRef object, std::unique_ptr<EntryClaim> claim)
    : held(new Held { runtime, object, std::move(claim) })
{
}

// Members go after this body, so the claim still holds while the class is dropped.
EditedEntry::Held::~Held() { vmDropEntryClass(runtime, object.entry); }
