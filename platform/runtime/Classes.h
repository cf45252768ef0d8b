#pragma once

#include "platform/runtime/Runtime.h"

#include <optional>
#include <string_view>
#include <utility>

// Entries and their classes. An entry holds one main class and the classes declared within it. A ClassRef
// stays good while its entry keeps name and library. A class whose name begins with `deletedMark` is deleted:
// look-ups still give it, the save leaves it out.
constexpr char deletedMark = 7;

// Entries. An empty library means the library list, searched in order. Loading reads anew what other programs
// have changed and no painter has claimed.
[[nodiscard]] EntryId vmLoadClass(Runtime&, std::string_view library, std::string_view name, TypeCode);
[[nodiscard]] ClassRef vmLoadEntryClass(Runtime&, std::string_view library, std::string_view name, TypeCode);
// One that another entry names: of that one's library, else of the library list.
[[nodiscard]] ClassRef vmLoadNamedClass(Runtime&, EntryId user, std::string_view name, TypeCode);
[[nodiscard]] EntryId vmCreateClassEntry(Runtime&, std::string_view library, std::string_view name, TypeCode);
// For Save As: classes keep names and numbers, the original is untouched.
[[nodiscard]] EntryId vmCopyEntry(Runtime&, EntryId, std::string_view library, std::string_view name);
// Forgets the loaded classes and every unsaved change; the next look-up reads the library again.
void vmDropEntryClass(Runtime&, EntryId);
// Without a comment the stored entry keeps the one it has.
[[nodiscard]] bool vmSaveObject(
    Runtime&, EntryId, std::string_view library, std::optional<std::string_view> comment);
// The mark of what another program has put into the object's place since it was read or saved here. A save
// would replace that, and is refused until the developer has accepted it. None: it is as it was.
std::optional<std::size_t> vmFindNewerText(Runtime&, EntryId);
void vmAcceptNewerText(Runtime&, EntryId, std::size_t mark);
bool vmHasUnsavedText(Runtime&, EntryId); // source pieces were handed over that say something else
// An object of another kind that has the name in the library or on the list, as "w_a.srw in a.kvl".
// Descendants find either. Empty: there is none.
std::string vmFindNamesake(Runtime&, std::string_view library, std::string_view name, TypeCode kind);
// Names of stored objects on the list that descend from this one or hold it, and cannot do without.
std::vector<std::string> vmFindDependents(Runtime&, std::string_view name);
// What an object in that library would find in place of these, by their names.
std::vector<EntryId> vmFindNamesakes(Runtime&, std::vector<EntryId> const& used, std::string_view library);
std::string vmGetEntryName(Runtime&, EntryId);
std::string vmGetEntryFile(Runtime&, EntryId); // the same with its extension
std::string vmGetEntryTitle(Runtime&, EntryId); // "(Untitled)" until it is saved
std::string vmGetClassLibrary(Runtime&, EntryId);
// Names without extension; entries that are declared and not yet saved are among them.
std::vector<std::string> vmListLibraryEntries(Runtime&, TypeCode, std::string_view library);
std::vector<std::string> vmListClassNames(Runtime&, TypeCode kind);

// Finding classes and types by name.
ClassRef vmFindObject(Runtime&, EntryId, std::string_view name);
ClassRef vmFindSystemClass(Runtime&, std::string_view name);
ClassRef vmLookupTypeByName(Runtime&, std::string_view name); // ClassRef::unknown when there is none
bool vmIsTypeDefined(Runtime&, EntryId scope, std::string_view name);
bool vmIsSystemClass(std::string_view name);
// Nested classes that descend from `kind`. The main class and deleted classes may be among them.
std::vector<NamedClass> vmListClassesOfKind(Runtime&, EntryId, TypeCode kind);

// What a class is.
ClassRef vmNormalizeTypeRef(Runtime&, ClassRef);
bool vmIsEnumeratedType(ClassRef);
std::string vmGetClassName(Runtime&, ClassRef);
std::string vmGetQualifiedClassName(Runtime&, ClassRef); // a nested class as main class, back-quote, name
TypeCode vmGetSystemType(Runtime&, ClassRef);
ClassRef vmGetAncestorClass(Runtime&, ClassRef);
ClassRef vmGetEnclosingClass(Runtime&, ClassRef);
bool vmIsInheritedClass(Runtime&, ClassRef); // the direct ancestor is a developer's class
bool vmIsInheritedMember(Runtime&, ClassRef); // the direct ancestor is a nested class
// The class from which a nested one was made, or inherited, is missing or damaged. Until an entry is loaded
// that finds it again, a control of it has the type "visualcontrol" and its source text stays as it is.
bool vmLacksAncestor(Runtime&, ClassRef);
std::string vmNameOfMissing(Runtime&, ClassRef); // of the class that it lacks
ClassRef vmUserAncestor(
    Runtime&, ClassRef); // nearest developer's main class; none when a system class comes first
ClassRef vmGetUnnestedAncestor(Runtime&, ClassRef); // nearest ancestor that is not nested
bool vmIsAutoInstantiate(Runtime&, ClassRef);
// It descends from an object of this name or holds one, at any depth: it cannot have the name itself.
bool vmIsBuiltFrom(Runtime&, EntryId, std::string_view name);

// Changing classes in memory.
bool vmIsFull(Runtime&, EntryId); // it can hold no more classes
bool vmHoldsDeleted(Runtime&, EntryId); // classes that would make room
[[nodiscard]] ClassRef vmCreateNestedClass(
    Runtime&, EntryId, std::string_view name, ClassRef ancestor, ClassRef enclosing = {});
// Main class of a descendant, with a class for each nested class of the ancestor.
[[nodiscard]] ClassRef vmCreateDerivedClass(Runtime&, EntryId, std::string_view name, ClassRef ancestor);
void vmSetAutoInstantiate(Runtime&, ClassRef, bool); // its ancestors decide, too
[[nodiscard]] bool vmRenameClass(Runtime&, ClassRef, std::string_view name);
// Another class of the entry encloses it from now on, with all that lies in it. False: it is inherited, or
// would lie within itself.
[[nodiscard]] bool vmMoveClass(Runtime&, ClassRef, ClassRef enclosing);
void vmDeleteClass(Runtime&, ClassRef); // a nested one; what the ancestor declares stays
