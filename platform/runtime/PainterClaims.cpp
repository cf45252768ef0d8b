/*
 * Keeps the claims of all painters in Runtime::claims, with one record for each pair of holder and
 * entry. A holder is told by its address. vmLockObject asks vmFindRival before it records
 * anything, and vmUnlockObject takes one claim back and erases the record when nothing is left in
 * it. EntryClaim ties such a pair of calls to a lifetime; the runtime must outlive both it and the
 * holders.
 */
#include "platform/runtime/PainterClaims.h"

#include "platform/PlannedFailure.h"
#include "platform/runtime/ClassStore.h"

#include <algorithm>
#include <set>
#include <utility>

namespace {

// Who has a claim on an entry uses all that it is built from.
bool Uses(ClassStore const& store, HeldClaim const& held, EntryId entry)
{
    return store.IsBuiltFrom(held.entry, entry);
}

bool EditsPartOf(ClassStore const& store, HeldClaim const& held, EntryId entry)
{
    // The other direction than in Uses: here the asked entry is built from the held one.
    return held.edits && store.IsBuiltFrom(entry, held.entry);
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
    if (vmFindRival(runtime, holder, entry, claim))
        return false;
    auto held = FindClaim(runtime, holder, entry);
    if (held == runtime.claims.end())
        held = runtime.claims.insert(held, { &holder, entry });
    // An edit claim is a flag and uses are a count. Edit and then use leaves edits false and uses
    // 1; use and then edit leaves edits true and uses 1.
    held->edits = claim == Claim::edit;
    held->uses += claim == Claim::use;
    return true;
}

void vmUnlockObject(Runtime& runtime, ClaimHolder& holder, EntryId entry)
{
    auto const held = FindClaim(runtime, holder, entry);
    if (held == runtime.claims.end())
        return;
    // The edit claim goes first, and a use is counted down only when there was none. From edits
    // true and uses 1, the first call leaves one use and the second erases the record.
    if (!std::exchange(held->edits, false))
        --held->uses;
    if (held->uses <= 0)
        runtime.claims.erase(held);
}

bool vmIsOpen(Runtime& runtime, ClaimHolder const& holder, EntryId entry, Claim claim)
{
    auto const& store = runtime.classes();
    return std::ranges::any_of(runtime.claims, [&](auto const& held) {
        return held.holder != &holder
            && (claim == Claim::edit ? EditsPartOf(store, held, entry) : Uses(store, held, entry));
    });
}

EntryId vmFindRival(Runtime& runtime, ClaimHolder const& holder, EntryId entry, Claim claim)
{
    auto const& store = runtime.classes();
    // Uses does not look at `edits`, so another painter's edit claim on a descendant also stands
    // in the way of editing its ancestor.
    auto const rival = std::ranges::find_if(runtime.claims, [&](auto const& held) {
        return held.holder != &holder
            && (EditsPartOf(store, held, entry) || (claim == Claim::edit && Uses(store, held, entry)));
    });
    return rival == runtime.claims.end() ? EntryId() : rival->entry;
}

int vmCountOpenObjects(Runtime& runtime)
{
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
    // The object exists only after the lock has succeeded, so its destructor gives up nothing that
    // was refused.
    bool const isHeld = vmLockObject(runtime, holder, entry, claim);
    return std::unique_ptr<EntryClaim>(isHeld ? new EntryClaim(runtime, holder, entry) : nullptr);
}
