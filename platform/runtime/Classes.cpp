/*
 * Finds entries and the classes within them by name or by ref, and changes them in memory. No
 * state is kept here: the runtime's class store holds it all, where an EntryId leads to a
 * ClassEntry and a ClassRef to a ClassRecord. A miss or a refusal comes back as an empty id, ref,
 * string or list, or as false, so calls can be chained without a test in between. New classes go
 * through AddClass, which checks ancestor and name before the store takes the record. Renaming,
 * moving and deleting end in NoteChange for the entry.
 */
#include "platform/runtime/Classes.h"

#include "platform/PlannedFailure.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/Replacing.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/values/Formats.h"

#include <set>

namespace {

// Inside an entry classes are known by index, outside by number; NumberOf and IndexOf convert
// between them. The test for noClass keeps a missing class from becoming a ref that looks real.
ClassRef RefOf(EntryId entry, ClassIndex index)
{
    return index == noClass ? ClassRef() : ClassRef { entry, ClassEntry::NumberOf(index) };
}

std::string FileName(std::string_view name, TypeCode type)
{
    return std::string(name).append(SourceExtension(type));
}

// A class goes with the one that it lies within.
bool IsThere(ClassEntry const& classes, ClassIndex index)
{
    // Climbs from class to enclosing class. If the climb ends at noClass, each class on the way
    // exists; if class 5 lies in 3 and 3 has no record, it stops at 3 and the answer is false.
    // noClass itself gives true, so callers test for that first. A ring of enclosing classes would
    // never end here, which is why vmMoveClass refuses to make one.
    while (index != noClass && classes.Find(index))
        index = classes.Find(index)->enclosing;
    return index == noClass;
}

// More than a question: a leftover class that has the name may be removed on the way. Ask only
// when the name is about to be taken.
bool IsNameFree(ClassEntry& classes, std::string_view name)
{
    if (name.empty())
        return false;
    // Names that begin with deletedMark are not looked up, so one deleted class never stands in
    // the way of another. The test for an empty name has to come first, as front() needs a
    // character.
    auto const index = name.front() == deletedMark ? noClass : classes.FindName(name);
    if (index == noClass)
        return true;
    // Only a class that is still in its place and no orphan holds on to its name.
    if (IsThere(classes, index) && !classes.Find(index)->isOrphan)
        return false;
    // What is left is an orphan, which stays beside the new owner of the name, or a class whose
    // surroundings are gone, which is removed.
    if (!classes.Find(index)->isOrphan)
        classes.Remove(index);
    return true;
}

bool IsMain(Runtime& runtime, ClassRef ref) { return runtime.classes().MainClass(ref.entry) == ref; }

bool IsLostContainer(Runtime& runtime, ClassRef ref)
{
    auto const* const record = runtime.classes().Find(ref);
    return record && record->IsLostContainer();
}

// The one way in which this code adds a class. An empty ref means that the entry did not open, the
// ancestor does not fit or the name is taken.
ClassRef AddClass(Runtime& runtime, EntryId id, ClassRecord record)
{
    auto& store = runtime.classes();
    auto* classes = store.Open(id);
    // A developer's ancestor must be the main class of its entry, and that entry must not itself
    // be built from this one, or the two would descend from each other. Any other ancestor must be
    // a system class that FindSystemClass knows.
    bool const isKnown = record.ancestor.isDeveloper()
        ? IsMain(runtime, record.ancestor) && !store.IsBuiltFrom(record.ancestor.entry, id)
        : FindSystemClass(record.ancestor.cls) != nullptr;
    // IsNameFree stands last because it needs the opened entry and may remove a class, which must
    // not happen when the request is refused for another reason.
    if (!classes || !isKnown || !IsNameFree(*classes, record.name))
        return {};
    return store.AddClass(id, std::move(record));
}

}

EntryId vmLoadClass(Runtime& runtime, std::string_view library, std::string_view name, TypeCode type)
{
    if (FailsByPlan())
        return {};
    auto& store = runtime.classes();
    std::vector<EntryId> claimed;
    std::ranges::transform(runtime.claims, std::back_inserter(claimed), &HeldClaim::entry);
    // Comes before the look-up, so that neither Find nor Open below answers from an outdated copy.
    // The claimed entries are handed over to be spared.
    store.ForgetOutdated(claimed);
    // BaseObject stands for any kind: the bare name is searched with FindClass. With another type
    // the extension is part of the name, and only a file of that kind fits.
    bool const isOfAnyKind = type == SystemType::BaseObject;
    auto const file = isOfAnyKind ? std::string(name) : FileName(name, type);
    auto const entry
        = isOfAnyKind ? store.entries.FindClass(library, name) : store.entries.Find(library, file);
    if (!entry)
        store.NoteMissing(file);
    // An entry that is found but does not open gives an empty id too. Only one that was not found
    // at all has been passed to NoteMissing.
    return store.Open(entry) ? entry : EntryId();
}

ClassRef vmLoadEntryClass(Runtime& runtime, std::string_view library, std::string_view name, TypeCode type)
{
    return runtime.classes().MainClass(vmLoadClass(runtime, library, name, type));
}

ClassRef vmLoadNamedClass(Runtime& runtime, EntryId user, std::string_view name, TypeCode type)
{
    // The user's own library goes first, so its object wins over one of the same name elsewhere on
    // the list. If the user has no place, its library is empty and the first search already covers
    // the list.
    auto const own = vmLoadEntryClass(runtime, vmGetClassLibrary(runtime, user), name, type);
    return own ? own : vmLoadEntryClass(runtime, {}, name, type);
}

EntryId vmCreateClassEntry(Runtime& runtime, std::string_view library, std::string_view name, TypeCode type)
{
    if (FailsByPlan())
        return {};
    auto& store = runtime.classes();
    // A new entry needs one definite place, so an empty library means the first on the list here,
    // and not a search through all of it.
    if (library.empty() && !runtime.libraryList.empty())
        library = runtime.libraryList.front();
    // Only a file with the same name and extension is in the way. An object of another kind with
    // this name does not stop the creation; vmFindNamesake can tell of it.
    if (name.empty() || store.entries.Find(library, FileName(name, type)))
        return {};
    auto const entry = store.entries.Add(library, FileName(name, type));
    // The entry starts with a fresh ClassEntry. Its main class comes afterwards, from
    // vmCreateDerivedClass.
    if (entry)
        store.Fill(entry, std::make_unique<ClassEntry>());
    return entry;
}

EntryId vmCopyEntry(Runtime& runtime, EntryId entry, std::string_view library, std::string_view name)
{
    if (FailsByPlan())
        return {};
    auto& store = runtime.classes();
    // The original has to open before its place is read below, where the result of At is used
    // without a test.
    if (!store.Open(entry) || name.empty())
        return {};
    auto const original = store.entries.At(entry)->file;
    // The copy keeps the kind of the original by taking over its extension: the name "w_b" for a
    // copy of "w_a.srw" gives "w_b.srw".
    auto const file = std::string(name).append(ExtensionOf(original));
    auto const copy = store.entries.Add(library, file);
    if (copy)
        store.FillCopy(copy, entry);
    return copy;
}

void vmDropEntryClass(Runtime& runtime, EntryId entry) { runtime.classes().Drop(entry); }

bool vmSaveObject(
    Runtime& runtime, EntryId entry, std::string_view library, std::optional<std::string_view> comment)
{
    return runtime.classes().Save(entry, library, comment);
}

std::optional<std::size_t> vmFindNewerText(Runtime& runtime, EntryId entry)
{
    return runtime.classes().entries.FindNewerText(entry);
}

// The mark is the one that vmFindNewerText gave. Handing it back ties the consent to the text that
// was found then, instead of to whatever lies there now.
void vmAcceptNewerText(Runtime& runtime, EntryId entry, std::size_t mark)
{
    runtime.classes().entries.AcceptText(entry, mark);
}

bool vmHasUnsavedText(Runtime& runtime, EntryId entry)
{
    auto const* const classes = runtime.classes().Open(entry);
    // Marks are compared, not texts: that of the text as the classes give it now against the one
    // kept in storedText. An entry that does not open has nothing unsaved.
    return classes && MarkOf(classes->Text()) != classes->storedText;
}

std::string vmFindNamesake(Runtime& runtime, std::string_view library, std::string_view name, TypeCode kind)
{
    auto& entries = runtime.classes().entries;
    auto const* const other = entries.At(entries.FindClass(library, name, SourceExtension(kind)));
    return other ? FormatText("%s in %s", other->file, other->library) : std::string();
}

std::vector<EntryId> vmFindNamesakes(
    Runtime& runtime, std::vector<EntryId> const& used, std::string_view library)
{
    std::vector<EntryId> others;
    for (auto const each : used) {
        // The search goes by name without extension, so an object of another kind counts as well.
        auto const found = runtime.classes().entries.FindClass(library, vmGetEntryName(runtime, each));
        // An entry that finds itself is no namesake. Two used entries may lead to the same object,
        // which is then listed once, at its first place.
        if (found && found != each && std::ranges::find(others, found) == others.end())
            others.push_back(found);
    }
    return others;
}

std::string vmGetEntryName(Runtime& runtime, EntryId entry)
{
    return std::string(WithoutExtension(vmGetEntryFile(runtime, entry)));
}

std::string vmGetEntryFile(Runtime& runtime, EntryId entry)
{
    auto const* const place = runtime.classes().entries.At(entry);
    return place ? place->file : std::string();
}

std::string vmGetEntryTitle(Runtime& runtime, EntryId entry)
{
    auto const* const place = runtime.classes().entries.At(entry);
    auto const name = vmGetEntryName(runtime, entry);
    // Only a stored entry is sure to show its real name; otherwise ShownName decides what to show.
    return place && place->isStored ? name : ShownName(name);
}

std::string vmGetClassLibrary(Runtime& runtime, EntryId entry)
{
    auto const* place = runtime.classes().entries.At(entry);
    return place ? place->library : std::string();
}

std::vector<std::string> vmListLibraryEntries(Runtime& runtime, TypeCode type, std::string_view library)
{
    auto const extension = SourceExtension(type);
    // The set sorts the names and merges both sources, so an entry that is stored and also in
    // memory appears once.
    std::set<std::string, NameOrder> names;
    // A library that cannot be opened is no error: the list then holds just what is in memory for
    // it.
    auto const file = vmOpenLibrary(library, LibraryAccess::Read);
    for (auto const& entry :
        file ? vmLibEnumEntries(*file, std::string(extension) + "$") : std::vector<std::string>())
        names.emplace(WithoutExtension(entry));
    for (auto const& entry : runtime.classes().entries.FilesInMemory(library))
        if (SameName(ExtensionOf(entry), extension))
            names.emplace(WithoutExtension(entry));
    return { names.begin(), names.end() };
}

std::vector<std::string> vmListClassNames(Runtime& runtime, TypeCode kind)
{
    // An object that lies in several libraries is listed once. The order is that of the names, so
    // it does not tell which library comes first.
    std::set<std::string, NameOrder> names;
    for (auto const& library : runtime.libraryList)
        for (auto& name : vmListLibraryEntries(runtime, kind, library))
            names.insert(std::move(name));
    return { names.begin(), names.end() };
}

ClassRef vmFindObject(Runtime& runtime, EntryId entry, std::string_view name)
{
    auto const* classes = runtime.classes().Open(entry);
    auto const index = classes ? classes->FindName(name) : noClass;
    // A class whose enclosing class is gone may still have a record and be found by name; it
    // counts as not there. The test for noClass also covers an entry that did not open, before
    // classes is used.
    return index == noClass || !IsThere(*classes, index) ? ClassRef() : RefOf(entry, index);
}

ClassRef vmFindSystemClass(Runtime& runtime, std::string_view name)
{
    // System classes win over a developer's object of the same name. The second step searches the
    // library list, so the result can be a developer's main class in spite of the function's name.
    if (auto const* system = FindSystemClass(name))
        return systemClass(system->code);
    return runtime.classes().MainClass(runtime.classes().entries.FindClass({}, name));
}

ClassRef vmLookupTypeByName(Runtime& runtime, std::string_view name)
{
    auto const type = FindSystemType(name);
    if (type != ClassRef::unknown)
        return systemClass(type);
    auto const found = vmFindSystemClass(runtime, name);
    return found ? found : systemClass(ClassRef::unknown);
}

bool vmIsTypeDefined(Runtime& runtime, EntryId scope, std::string_view name)
{
    auto& store = runtime.classes();
    if (FindSystemType(name) != ClassRef::unknown)
        return true;
    auto const local = vmFindObject(runtime, scope, name);
    // A nested class counts as a type only if it is a structure. Beyond that, an object of the
    // scope's own library will do, and it is not loaded for the answer.
    return (local && store.SystemType(local) == SystemType::Structure)
        || store.entries.FindClass(vmGetClassLibrary(runtime, scope), name);
}

bool vmIsSystemClass(std::string_view name) { return FindSystemClass(name) != nullptr; }

std::vector<NamedClass> vmListClassesOfKind(Runtime& runtime, EntryId entry, TypeCode kind)
{
    auto& store = runtime.classes();
    std::vector<NamedClass> result;
    auto const* classes = store.Open(entry);
    for (auto const index : classes ? classes->WritingOrder() : std::vector<ClassIndex>()) {
        auto const& record = *classes->Find(index);
        // Left out are the main class and orphans. The kind is judged by the ancestor's system
        // type, so a class that descends from `kind` through several developer's classes is found,
        // too.
        if (index != classes->main && !record.isOrphan
            && DescendsFrom(store.SystemType(record.ancestor), kind))
            result.push_back({ record.name, RefOf(entry, index) });
    }
    return result;
}

ClassRef vmNormalizeTypeRef(Runtime& runtime, ClassRef ref)
{
    auto& store = runtime.classes();
    if (ref.cls == ClassRef::none)
        return {};
    if (!ref.isDeveloper())
        return systemClass(ref.cls);
    // An object that was saved over another one has its place.
    auto const current = store.entries.Current(ref.entry);
    // Where another entry has taken the place, the class is sought there by its name, since its
    // number may differ. If the new entry has no class of that name, the result is empty. A ref
    // whose old record cannot be found comes back unchanged.
    auto const* record = current == ref.entry ? nullptr : store.Find(ref);
    return record ? vmFindObject(runtime, current, record->name) : ref;
}

bool vmIsEnumeratedType(ClassRef ref) { return ref.isSystem() && !EnumeratedWords(ref.cls).empty(); }

std::string vmGetClassName(Runtime& runtime, ClassRef ref)
{
    if (!ref.isDeveloper())
        return std::string(SystemTypeName(ref.cls));
    auto const* record = runtime.classes().Find(ref);
    return record ? record->name : std::string();
}

std::string vmGetQualifiedClassName(Runtime& runtime, ClassRef ref)
{
    auto const name = vmGetClassName(runtime, ref);
    // System classes and main classes need no prefix. A nested cb_ok in w_main becomes
    // "w_main`cb_ok".
    if (!ref.isDeveloper() || IsMain(runtime, ref))
        return name;
    return vmGetClassName(runtime, runtime.classes().MainClass(ref.entry)) + "`" + name;
}

TypeCode vmGetSystemType(Runtime& runtime, ClassRef ref) { return runtime.classes().SystemType(ref); }

ClassRef vmGetAncestorClass(Runtime& runtime, ClassRef ref) { return runtime.classes().Ancestor(ref); }

ClassRef vmGetEnclosingClass(Runtime& runtime, ClassRef ref)
{
    auto const* record = runtime.classes().Find(ref);
    // A class that nothing encloses gives an empty ref, by way of RefOf.
    return record ? RefOf(ref.entry, record->enclosing) : ClassRef();
}

bool vmIsInheritedClass(Runtime& runtime, ClassRef ref)
{
    // A lost container counts as inherited whatever ancestor the store gives for it.
    return runtime.classes().Ancestor(ref).isDeveloper() || IsLostContainer(runtime, ref);
}

bool vmIsInheritedMember(Runtime& runtime, ClassRef ref)
{
    auto const ancestor = runtime.classes().Ancestor(ref);
    return (ancestor.isDeveloper() && !IsMain(runtime, ancestor)) || IsLostContainer(runtime, ref);
}

bool vmLacksAncestor(Runtime& runtime, ClassRef ref) { return runtime.classes().LacksAncestor(ref); }

std::string vmNameOfMissing(Runtime& runtime, ClassRef ref)
{
    auto* record = runtime.classes().Find(ref);
    // Climbs to the class that itself lacks its ancestor, which may be far above the one asked
    // about. If the line ends without such a class, nothing is missing and the name is empty.
    // After the loop, ref and record belong to the class that was found.
    for (; record && !record->lacksAncestor; record = runtime.classes().Find(ref))
        ref = record->ancestor;
    if (!record)
        return {};
    // Perhaps only the forward part tells of it.
    auto const* const type = record->FindPiece(PieceKind::type);
    TokenReader reader((type ? type->source : runtime.classes().Open(ref.entry)->forward).Content());
    std::vector<TypeHeader> types;
    // The return value does not matter here: the types that were gathered are searched in either
    // case.
    std::ignore = ReadForwardTypes(reader, types);
    auto const found = std::ranges::find_if(
        types, [&](TypeHeader const& header) { return SameName(header.name, record->name); });
    return found == types.end() ? std::string() : std::string(found->ancestor);
}

ClassRef vmUserAncestor(Runtime& runtime, ClassRef ref)
{
    auto const ancestor = vmGetUnnestedAncestor(runtime, ref);
    return ancestor.isDeveloper() ? ancestor : ClassRef();
}

ClassRef vmGetUnnestedAncestor(Runtime& runtime, ClassRef ref)
{
    // The step comes before the test, so the class itself is never the answer. If cb_1 in w_c
    // inherits from cb_1 in w_b, and that one from the main class u_button, the nested one is
    // passed over and u_button is returned. The climb also ends at the first system class.
    do
        ref = runtime.classes().Ancestor(ref);
    while (ref.isDeveloper() && !IsMain(runtime, ref));
    return ref;
}

bool vmIsAutoInstantiate(Runtime& runtime, ClassRef ref)
{
    // One setting anywhere in the line of developer's classes is enough. A class without a record
    // is passed over and the climb goes on.
    for (; ref.isDeveloper(); ref = runtime.classes().Ancestor(ref))
        if (auto const* record = runtime.classes().Find(ref); record && record->isAutoInstantiate)
            return true;
    return false;
}

bool vmIsBuiltFrom(Runtime& runtime, EntryId entry, std::string_view name)
{
    // The entry itself does not count among its parts, so its own present name gives no match.
    return std::ranges::any_of(runtime.classes().AllParts(entry),
        [&](EntryId part) { return part != entry && SameName(vmGetEntryName(runtime, part), name); });
}

bool vmIsFull(Runtime& runtime, EntryId entry)
{
    auto const* classes = runtime.classes().Open(entry);
    return classes && classes->IsFull();
}

bool vmHoldsDeleted(Runtime& runtime, EntryId entry)
{
    auto const* classes = runtime.classes().Open(entry);
    return classes && classes->HoldsDeleted();
}

ClassRef vmCreateNestedClass(
    Runtime& runtime, EntryId entry, std::string_view name, ClassRef ancestor, ClassRef enclosing)
{
    if (FailsByPlan())
        return {};
    ClassRecord record;
    record.name = name;
    record.ancestor = ancestor;
    // Without a given class the main class encloses the new one. If there is no main class yet,
    // `enclosing` stays empty and the record lies within nothing, which is how
    // vmCreateDerivedClass gets a main class. A given class must exist in this same entry.
    if (!enclosing)
        enclosing = runtime.classes().MainClass(entry);
    else if (enclosing.entry != entry || !runtime.classes().Find(enclosing))
        return {};
    if (enclosing)
        record.enclosing = ClassEntry::IndexOf(enclosing.cls);
    return AddClass(runtime, entry, std::move(record));
}

ClassRef vmCreateDerivedClass(Runtime& runtime, EntryId entry, std::string_view name, ClassRef ancestor)
{
    // An entry has one main class, so a second is refused. As there is none yet,
    // vmCreateNestedClass finds nothing to put the new class into.
    return runtime.classes().MainClass(entry) ? ClassRef()
                                              : vmCreateNestedClass(runtime, entry, name, ancestor);
}

bool vmRenameClass(Runtime& runtime, ClassRef ref, std::string_view name)
{
    if (FailsByPlan())
        return false;
    auto& store = runtime.classes();
    auto const* record = store.Find(ref);
    // True for deleting by name as well as for bringing a deleted class back.
    bool const isHidden = name.starts_with(deletedMark) || (record && record->IsDeleted());
    // An inherited class has its name from the ancestor and keeps it. One that lacks its ancestor
    // may only be deleted or brought back, not get another name.
    if (!record || record->isMember || (record->lacksAncestor && !isHidden))
        return false;
    auto& classes = *store.Open(ref.entry);
    // The ancestor may have got one of that name since, and the text can hold both. Who gives a new name has
    // asked before whether it is free.
    bool const isInherited = classes.FindOwn(name) == noClass && classes.FindMember(name) != noClass;
    // A name that SameName takes for the present one skips the check, as the class would find
    // itself and be refused.
    if (!SameName(record->name, name) && !isInherited && !IsNameFree(classes, name))
        return false;
    classes.Rename(ClassEntry::IndexOf(ref.cls), name);
    store.NoteChange(ref.entry);
    return true;
}

void vmSetAutoInstantiate(Runtime& runtime, ClassRef ref, bool isOn)
{
    if (auto* const record = runtime.classes().Find(ref))
        record->isAutoInstantiate = isOn;
}

bool vmMoveClass(Runtime& runtime, ClassRef ref, ClassRef enclosing)
{
    if (FailsByPlan())
        return false;
    auto& store = runtime.classes();
    auto const* record = store.Find(ref);
    // The place of an inherited class is the ancestor's affair, and the main class has none to
    // change. Indexes hold within one entry only, so both refs must name the same one.
    if (!record || record->isMember || IsMain(runtime, ref) || enclosing.entry != ref.entry)
        return false;
    auto const target = ClassEntry::IndexOf(enclosing.cls), moved = ClassEntry::IndexOf(ref.cls);
    auto& classes = *store.Open(ref.entry);
    if (!classes.Find(target))
        return false;
    // Climbs from the target outwards. Meeting the moved class, at once or further out, means that
    // it would come to lie within itself, and IsThere would then go round for ever.
    for (auto outer = target; outer != noClass; outer = classes.Find(outer)->enclosing)
        if (outer == moved)
            return false;
    classes.MoveInto(moved, target);
    store.NoteChange(ref.entry);
    return true;
}

void vmDeleteClass(Runtime& runtime, ClassRef ref)
{
    auto& store = runtime.classes();
    auto const* record = store.Find(ref);
    // What the ancestor still declares cannot be deleted here. An orphan can, though it is a
    // member as well.
    bool const isInherited = record && record->isMember && !record->isOrphan;
    if (!record || isInherited || IsMain(runtime, ref))
        return;
    // A class left inside the removed one no longer passes IsThere, so vmFindObject does not give
    // it any more.
    store.Open(ref.entry)->Remove(ClassEntry::IndexOf(ref.cls));
    store.NoteChange(ref.entry);
}
