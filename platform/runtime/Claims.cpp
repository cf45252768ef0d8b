/*
 * Keeps the list of who uses or edits which library entry, and refuses claims that clash. Several
 * holders may use an entry, but an edit shuts out the other holders, from the entry and from what
 * descends from it. vmLockObject and vmUnlockObject work as a pair that counts uses; a ClaimHolder
 * drops what is left of its claims when it goes.
 */
#include "platform/runtime/Claims.h"

#include "platform/PlannedFailure.h"
#include "platform/runtime/ClassStore.h"

#include <algorithm>
#include <set>
#include <utility>

namespace {

bool DescendsFrom(ClassStore& store, EntryId entry, EntryId ancestor)
{
    // The walk begins with the entry itself, so an entry whose main class is a developer class
    // descends from itself, too.
    auto ref = store.MainClass(entry);
    while (ref.isDeveloper() && ref.entry != ancestor)
        ref = store.Ancestor(ref);
    return ref.isDeveloper();
}

// Who has a claim on an entry uses all its ancestors.
bool Refuses(ClassStore& store, HeldClaim const& held, EntryId entry, Claim claim)
{
    if (held.entry == entry)
        return held.edits || claim == Claim::edit;
    // With B descending from A: an edit of A refuses any claim on B, and a use of B refuses an
    // edit of A, but not a use of it.
    return (held.edits && DescendsFrom(store, entry, held.entry))
        || (claim == Claim::edit && DescendsFrom(store, held.entry, entry));
}

auto FindClaim(Runtime& runtime, ClaimHolder const& holder, EntryId entry)
{
    return std::ranges::find_if(
        runtime.claims, [&](auto const& held) { return held.holder == &holder && held.entry == entry; });
}

}

ClaimHolder::ClaimHolder(Runtime& owner)
    : runtime(owner)
{
}

ClaimHolder::~ClaimHolder()
{
    std::erase_if(runtime.claims, [&](auto const& held) { return held.holder == this; });
}

bool vmLockObject(Runtime& runtime, ClaimHolder& holder, EntryId entry, Claim claim)
{
    if (FailsByPlan())
        return false;
    auto& store = runtime.classes();
    if (!store.Open(entry))
        return false;
    for (auto const& held : runtime.claims)
        if (held.holder != &holder && Refuses(store, held, entry, claim))
            return false;
    auto held = FindClaim(runtime, holder, entry);
    if (held == runtime.claims.end())
        held = runtime.claims.insert(held, { &holder, entry });
    // The latest claim decides: a use after an edit ends the edit. Uses are counted, edits are
    // not.
    held->edits = claim == Claim::edit;
    held->uses += claim == Claim::use;
    return true;
}

void vmUnlockObject(Runtime& runtime, ClaimHolder& holder, EntryId entry)
{
    auto const held = FindClaim(runtime, holder, entry);
    if (held == runtime.claims.end())
        return;
    // Gives back the edit first, else one use: after a use and an edit, the first call leaves the
    // use and the second removes the claim.
    if (!std::exchange(held->edits, false))
        --held->uses;
    if (held->uses <= 0)
        runtime.claims.erase(held);
}

bool vmIsOpen(Runtime& runtime, ClaimHolder const& holder, EntryId entry, Claim claim)
{
    auto& store = runtime.classes();
    return std::ranges::any_of(runtime.claims, [&](auto const& held) {
        if (held.holder == &holder || (claim == Claim::edit && !held.edits))
            return false;
        return held.entry == entry || (claim == Claim::use && DescendsFrom(store, held.entry, entry));
    });
}

int vmCountOpenObjects(Runtime& runtime)
{
    // A set, because an entry that several holders claim counts once.
    std::set<std::uint16_t> open;
    for (auto const& held : runtime.claims)
        open.insert(held.entry.number);
    return static_cast<int>(open.size());
}

EntryClaim::EntryClaim(Runtime& owner, ClaimHolder& painter, EntryId claimed)
    : runtime(owner)
    , holder(painter)
    , entry(claimed)
{
}

std::unique_ptr<EntryClaim> EntryClaim::Make(
    Runtime& runtime, ClaimHolder& holder, EntryId entry, Claim claim)
{
    bool const isHeld = vmLockObject(runtime, holder, entry, claim);
    return std::unique_ptr<EntryClaim>(isHeld ? new EntryClaim(runtime, holder, entry) : nullptr);
}
