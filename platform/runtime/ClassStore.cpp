/*
 * Keeps the loaded entries in slots by number and answers questions about their classes by walking
 * from descendant to ancestor. Nearly all of these walks go through Open, which loads an entry on
 * demand and then brings it in line with its ancestors. A store-wide revision steers this:
 * NoteChange raises it, and an entry whose checked value differs is looked at again at its next
 * Open. Parts record which entries one is built from, and loading, dropping and the search for
 * circles rely on them. A caller must therefore report changes with NoteChange, and must expect
 * that a simple question loads files.
 */
#include "platform/runtime/ClassStore.h"

#include "platform/catalogue/Catalogue.h"

ClassStore::ClassStore(std::vector<std::string> const& libraryList)
    : entries(libraryList)
{
}

ClassStore::~ClassStore() = default;

ClassEntry* ClassStore::Open(EntryId id)
{
    if (!entries.At(id))
        return nullptr;
    // This reference stays valid while Load adds slots, because the vector holds pointers to them.
    auto& slot = At(id);
    if (!slot.classes && !Load(id))
        return nullptr;
    if (slot.checked != revision)
        FollowAncestors(id);
    return slot.classes.get();
}

// The entry must already have its place in entries. Classes that were in the slot before are
// destroyed, and pointers to them with them.
ClassEntry& ClassStore::Fill(EntryId id, std::unique_ptr<ClassEntry> classes)
{
    At(id).classes = std::move(classes);
    entries.At(id)->isLoaded = true;
    CollectParts(id);
    NoteChange(id);
    return *At(id).classes;
}

void ClassStore::FillCopy(EntryId copy, EntryId original)
{
    // The script ids are copied along because Fill does not bind scripts. The original has to be
    // loaded.
    scriptIds.Copy(original, copy);
    Fill(copy, std::make_unique<ClassEntry>(*At(original).classes));
    At(copy).isCopy = true;
}

void ClassStore::Drop(EntryId id)
{
    auto const* place = entries.At(id);
    if (!place)
        return;
    auto& slot = At(id);
    // The next load starts with these numbers. If nothing is loaded, those from an earlier Drop
    // remain.
    if (slot.classes)
        slot.numbers = slot.classes->StoredNumbers();
    slot.classes.reset();
    entries.At(id)->isLoaded = false;
    NoteChange(id);
    // A stored entry keeps its slot and can be loaded again. One that exists in memory only
    // disappears with its script ids.
    if (place->isStored)
        return;
    entries.Remove(id); // and nothing of it comes back
    scriptIds.Forget(id);
    slots[id.number].reset();
}

void ClassStore::NoteMissing(std::string file)
{
    // Takes its reason from the last search in entries, so no other search may come between.
    failure = { std::move(file), 0, entries.Failure().empty() ? noSuchObject : entries.Failure() };
}

void ClassStore::ForgetOutdated(std::span<EntryId const> used)
{
    auto outdated = entries.FindOutdated();
    for (std::size_t number = 0; number < slots.size(); ++number)
        if (slots[number] && slots[number]->classes && slots[number]->lacksParts) // they may be back
            outdated.push_back({ static_cast<std::uint16_t>(number) });
    if (outdated.empty())
        return;
    std::vector<bool> isUsed(entries.Size()), isOutdated(entries.Size());
    for (auto const user : used)
        for (auto const part : AllParts(user))
            isUsed[part.number] = true;
    // Whatever a used entry is built from does not count as outdated, not even for others that
    // share it.
    for (auto const id : outdated)
        isOutdated[id.number] = !isUsed[id.number];
    std::vector<EntryId> dropped;
    // An entry goes if it or any of its parts is outdated. If 7 descends from 4 and 4 has changed,
    // both go; if 7 is in use, both stay. Entries that are not stored are spared, since Drop would
    // lose them.
    for (std::uint16_t number = 1; number < slots.size(); ++number)
        if (EntryId const id { number }; slots[number] && slots[number]->classes && !isUsed[number]
            && entries.At(id)->isStored
            && std::ranges::any_of(AllParts(id), [&](auto part) { return isOutdated[part.number]; }))
            dropped.push_back(id);
    std::ranges::for_each(dropped, [&](auto id) { Drop(id); });
}

ClassRecord* ClassStore::Find(ClassRef ref)
{
    if (!ref.isDeveloper())
        return nullptr;
    // This may load the entry, and a failure then shows only as null.
    auto* classes = Open(ref.entry);
    return classes ? classes->Find(ClassEntry::IndexOf(ref.cls)) : nullptr;
}

int ClassStore::LevelsOf(EntryId id)
{
    auto const* classes = Open(id);
    return classes ? classes->levels : 1;
}

ClassRef ClassStore::MainClass(EntryId id)
{
    auto* classes = Open(id);
    return classes && classes->main != noClass ? ClassRef { id, ClassEntry::NumberOf(classes->main) }
                                               : ClassRef();
}

ClassRef ClassStore::Ancestor(ClassRef ref)
{
    // System classes have their ancestor in the catalogue, the others in their record. What is
    // found in neither has none.
    if (auto const* system = ref.isSystem() ? FindSystemClass(ref.cls) : nullptr)
        return systemClass(system->ancestor);
    auto const* record = Find(ref);
    return record ? record->ancestor : ClassRef();
}

ClassRef ClassStore::FirstClass(ClassRef ref)
{
    // Stops below the first system class: for w_a from w_b from a window class the result is w_b.
    // Without a developer's ancestor it is the class itself.
    for (auto ancestor = Ancestor(ref); ancestor.isDeveloper(); ancestor = Ancestor(ref))
        ref = ancestor;
    return ref;
}

TypeCode ClassStore::SystemType(ClassRef ref)
{
    while (ref.isDeveloper())
        ref = Ancestor(ref);
    return ref.cls;
}

bool ClassStore::LacksAncestor(ClassRef ref)
{
    for (; ref.isDeveloper(); ref = Ancestor(ref))
        if (auto const* record = Find(ref); record && record->lacksAncestor)
            return true;
    return false;
}

ClassRef ClassStore::Counterpart(EntryId descendant, ClassRef ref)
{
    std::vector<ClassEntry const*> line; // from the descendant up to the entry of the class
    // If the way up does not lead to the entry of the class, or an entry on it cannot be opened,
    // there is no counterpart. AncestorOf sees loaded classes only, so each entry is opened before
    // the next step.
    for (auto id = descendant; id != ref.entry; id = AncestorOf(id)) {
        line.push_back(Open(id));
        if (!line.back())
            return {};
    }
    auto index = ClassEntry::IndexOf(ref.cls);
    // Goes back down, one table for each entry. If class 2 is number 4 in the next entry and that
    // one number 3 in the descendant, the result is 3. Once there is no counterpart, noClass is
    // passed on down.
    for (; !line.empty(); line.pop_back())
        index = index < line.back()->counterparts.size() ? line.back()->counterparts[index] : noClass;
    return index == noClass ? ClassRef() : ClassRef { descendant, ClassEntry::NumberOf(index) };
}

std::vector<EntryId> ClassStore::AllParts(EntryId id) const
{
    std::vector<bool> seen(entries.Size());
    std::vector<EntryId> parts;
    auto const add = [&](EntryId part) {
        if (!seen[part.number])
            parts.push_back(part);
        seen[part.number] = true;
    };
    add(id);
    // The list grows during the walk, hence the index. If 5 has the parts 3 and 8, and 8 has 3,
    // the result is 5, 3, 8. Nothing is loaded here, so entries without a slot add no parts of
    // their own.
    for (std::size_t place = 0; place < parts.size(); ++place)
        if (auto const number = parts[place].number; number < slots.size() && slots[number])
            std::ranges::for_each(slots[number]->parts, add);
    return parts;
}

bool ClassStore::IsBuiltFrom(EntryId id, EntryId part) const
{
    auto const parts = AllParts(id);
    return std::ranges::find(parts, part) != parts.end();
}

bool ClassStore::HasAllParts(EntryId id)
{
    // A copy, since Open may load or compile entries, and CollectParts clears the list in a slot.
    auto const parts = At(id).parts;
    return std::ranges::all_of(parts, [&](auto part) { return Open(part) != nullptr; });
}

ClassRef ClassStore::AddClass(EntryId id, ClassRecord record)
{
    auto& slot = At(id);
    // Has to happen before the record is moved away. The entry itself must be loaded.
    if (record.ancestor.isDeveloper()
        && std::ranges::find(slot.parts, record.ancestor.entry) == slot.parts.end())
        slot.parts.push_back(record.ancestor.entry);
    auto const index = slot.classes->Add(std::move(record));
    if (index == noClass)
        return {};
    // The first class that is added becomes the main one.
    if (slot.classes->main == noClass)
        slot.classes->main = index;
    NoteChange(id);
    return { id, ClassEntry::NumberOf(index) };
}

// Raising the store's revision makes every entry check its ancestors at the next Open; the slot's
// own one goes to the descendants in FollowAncestor.
void ClassStore::NoteChange(EntryId id) { At(id).revision = ++revision; }

bool ClassStore::FollowAncestor(ClassEntry& entry)
{
    auto const* main = entry.Find(entry.main);
    if (!main || !main->ancestor.isDeveloper())
        return entry.FollowAncestor({}, nullptr, 0);
    auto const id = main->ancestor.entry;
    auto const& slot = At(id);
    // While the ancestor is not loaded, the entry stays as it is.
    return slot.classes && entry.FollowAncestor(id, slot.classes.get(), slot.revision);
}

ClassStore::KnownScript ClassStore::FindScript(ClassRef ref, ScriptId id)
{
    for (; ref.isDeveloper(); ref = Ancestor(ref)) {
        auto* record = Find(ref);
        auto* script = record ? record->FindScript(id) : nullptr;
        // A script for an event that is declared further up is no answer: the search goes on to
        // the class that declares it.
        if (script && (script->isFunction || script->declaration != Script::notDeclared))
            return { ref, script, nullptr };
    }
    auto const* event = FindSystemEvent(ref.cls, id);
    return { event ? systemClass(event->owner) : ClassRef(), nullptr, event };
}

ScriptId ClassStore::MakeScriptId(ClassRef ref, ScriptPrototype const& prototype, bool isFunction)
{
    // Ids are made for the first class, so a script has the same id in all its descendants. Events
    // of the system keep the id from the catalogue.
    auto const first = FirstClass(ref);
    if (isFunction && SystemType(first) == SystemType::FunctionObject)
        return scriptIds.Make(first, "()"); // it has one function, whatever that is called
    auto const* event = isFunction ? nullptr : FindSystemEvent(SystemType(first), prototype.name);
    return event ? event->id : scriptIds.Make(first, ScriptIds::KeyOf(prototype, isFunction));
}

ClassStore::Slot& ClassStore::At(EntryId id)
{
    // Number 9 with six entries makes ten slots.
    if (id.number >= slots.size())
        slots.resize(std::max<std::size_t>(entries.Size(), id.number + std::size_t { 1 }));
    if (!slots[id.number])
        slots[id.number] = std::make_unique<Slot>();
    return *slots[id.number];
}

EntryId ClassStore::AncestorOf(EntryId id)
{
    auto const& classes = At(id).classes;
    auto const* main = classes ? classes->Find(classes->main) : nullptr;
    return main && main->ancestor.isDeveloper() ? main->ancestor.entry : EntryId();
}

// From the top down, so that each one meets an ancestor that has followed its own.
void ClassStore::FollowAncestors(EntryId first)
{
    std::vector<EntryId> line;
    // Ends at an entry that is up to date or cannot be loaded. The limit on the length keeps a
    // circle from running forever.
    for (auto id = first; id && At(id).checked != revision && line.size() < slots.size(); id = AncestorOf(id))
        if (At(id).classes || Load(id))
            line.push_back(id);
    std::vector<EntryId> changed;
    for (auto id = line.rbegin(); id != line.rend(); ++id) {
        if (FollowAncestor(*At(*id).classes)) {
            // Before the next entry is looked at, so that the descendant meets the new revision of
            // its ancestor.
            NoteChange(*id);
            changed.push_back(*id);
        }
    }
    // Set before the scripts are bound, since BindScripts calls Open, which would otherwise start
    // this walk again.
    for (auto const id : line)
        At(id).checked = revision;
    for (auto const id : changed) {
        BindScripts(id);
        auto const& classes = *At(id).classes;
        // Classes with changes of their own are not compiled here; Save does that.
        if (classes.isOutdated && !classes.isChanged && !Compile(id))
            return;
    }
}

bool ClassStore::Fail(EntryId id, int line, std::string reason)
{
    // Replaces the failure before it and is not cleared by a later success, so it tells something
    // only after a call has failed.
    failure = { entries.At(id)->file, line, std::move(reason) };
    return false;
}
