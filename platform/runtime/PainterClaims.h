#pragma once

#include "platform/runtime/Runtime.h"

enum class Claim : std::uint8_t { use, edit };

// Tells whose claims on entries they are, and gives them all up when it goes. One member of each painter.
class ClaimHolder {
public:
    explicit ClaimHolder(Runtime&);
    ~ClaimHolder();
    ClaimHolder(ClaimHolder const&) = delete;
    ClaimHolder& operator=(ClaimHolder const&) = delete;

private:
    Runtime& runtime;
};

// `edit` is exclusive, `use` is counted; both refuse each other between painters. A claim on an entry counts
// as use of all that it is built from: its ancestors, the user objects on it, and theirs. Use by the holder
// of the edit claim turns that claim into a use.
[[nodiscard]] bool vmLockObject(Runtime&, ClaimHolder&, EntryId, Claim);
void vmUnlockObject(Runtime&, ClaimHolder&, EntryId); // gives up one claim
// Another painter edits the entry or a part of it; or another one uses it.
bool vmIsOpen(Runtime&, ClaimHolder const&, EntryId, Claim);
// What another painter holds and why it would refuse such a claim. None: nothing is in the way.
EntryId vmFindRival(Runtime&, ClaimHolder const&, EntryId, Claim);
int vmCountOpenObjects(Runtime&);

// A claim that is given up when this goes.
class EntryClaim {
public:
    // Null when another painter refuses it.
    [[nodiscard]] static std::unique_ptr<EntryClaim> Make(Runtime&, ClaimHolder&, EntryId, Claim);
    ~EntryClaim() { vmUnlockObject(runtime, holder, entry); }
    EntryClaim(EntryClaim const&) = delete;
    EntryClaim& operator=(EntryClaim const&) = delete;

private:
    EntryClaim(Runtime&, ClaimHolder&, EntryId);

    Runtime& runtime;
    ClaimHolder& holder;
    EntryId const entry;
};
