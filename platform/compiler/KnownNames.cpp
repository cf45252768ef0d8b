/*
 * Finds out what a name in a script stands for by asking the runtime's classes, the libraries and
 * the open database. FindVariable goes outward from an object through the classes around it, then
 * to shared and global variables, while Gather supplies the members of one class. What was read is
 * kept and not read again, so a class that changes meanwhile needs a new KnownNames. The type
 * names answered for declared variables are views into what is kept and must not outlive it.
 * FindTypeClass and FindPronoun stand alone and keep nothing.
 */
#include "platform/compiler/KnownNames.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/database/Tables.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Variables.h"

#include <algorithm>

KnownNames::KnownNames(Runtime& classes, ClassRef currentApplication, Connection* openConnection)
    : runtime(classes)
    , application(currentApplication)
    , connection(openConnection)
{
}

bool KnownNames::IsTable(std::string_view name)
{
    if (!connection)
        return true;
    // A set that is there but empty means a database without tables. After a failed load it stays
    // unset, so the next call tries again.
    if (!tables) {
        auto loaded = vmLoadTableList(*connection);
        if (!loaded)
            return true; // nobody can tell just now
        tables.emplace();
        for (auto& table : *loaded)
            tables->insert(std::move(table.name));
    }
    return tables->contains(name);
}

KnownNames::Variable KnownNames::FindVariable(ClassRef object, std::string_view name)
{
    // The nearest match wins, so a member hides a shared or global variable of the same name.
    for (auto ref = object; ref.isDeveloper(); ref = vmGetEnclosingClass(runtime, ref))
        if (auto member = FindMember(ref, name)) {
            // FindMember says Scope::object for any class. It is corrected here so that
            // CheckConflicts can tell the object's own members from those of the classes around
            // it.
            member.scope = ref == object ? Scope::object : Scope::outerObject;
            return member;
        }
    auto const [found, isNew] = shared.try_emplace(object.entry);
    if (isNew)
        found->second = Read(object.entry, VariableScope::shared);
    // Without an application this reads from an empty entry and a miss proves little. That is why
    // CheckUses asks AreGlobalsKnown before it calls a name undeclared.
    if (!globals)
        globals = Read(application.entry, VariableScope::global);
    for (auto const& [variables, scope] :
        { std::pair(&found->second, Scope::shared), std::pair(&*globals, Scope::global) })
        if (auto const variable = variables->find(name); variable != variables->end())
            return { scope, variable->second.name, variable->second.entry };
    return {};
}

KnownNames::Variable KnownNames::FindMember(ClassRef ref, std::string_view name)
{
    auto const& known = Gather(ref);
    if (auto const found = known.variables.find(name); found != known.variables.end())
        return { Scope::object, found->second.name, found->second.entry };
    auto const* property = FindProperty(known.type, name);
    // typesFrom stays empty for a system property, so FindClass skips the search near a scope.
    return property ? Variable { Scope::object, SystemTypeName(property->type) } : Variable();
}

// True lets CheckSteps report a member that was not found; false keeps it silent.
bool KnownNames::KnowsAllMembers(ClassRef ref)
{
    auto const type = Gather(ref).type;
    switch (type) {
    case SystemType::Structure:
    case SystemType::Menu:
        return ref.isDeveloper();
    case SystemType::Window:
        return true;
    case SystemType::VisualControl: // any of them, perhaps one whose class is missing
    case SystemType::DrawnShape:
    case SystemType::OleControl:
    case SystemType::OleCustomControl:
    case SystemType::RichTextEdit:
        return false;
    default:
        return DescendsFrom(type, SystemType::VisualControl) || DescendsFrom(type, SystemType::DrawnShape);
    }
}

KnownNames::Variables KnownNames::Read(EntryId entry, VariableScope scope)
{
    Variables variables;
    // The first of two declarations with the same name is kept. The entry goes along because
    // FindClass starts there when it looks for the type.
    for (auto& variable : ReadScopedVariables(runtime.classes(), entry, scope))
        variables.try_emplace(std::move(variable.name), Type { std::move(variable.type), entry });
    return variables;
}

KnownNames::Object const& KnownNames::Gather(ClassRef ref)
{
    // References into an unordered_map survive later insertions, so a caller can hold the result
    // while other classes are gathered.
    auto const [found, isNew] = objects.try_emplace(ref);
    auto& object = found->second;
    if (!isNew)
        return object;
    auto& store = runtime.classes();
    object.type = store.SystemType(ref);
    // Nested objects go in before the instance variables and so win over one of the same name.
    // Their name serves as their type too.
    for (auto const nested : FindNestedObjects(store, ref)) {
        auto const& name = store.Find(nested)->name;
        object.variables.try_emplace(name, Type { name, nested.entry });
    }
    for (auto const& [owner, variable] : FindInstanceVariables(store, ref))
        object.variables.try_emplace(variable->name, Type { variable->type, owner.entry });
    return object;
}

ClassRef KnownNames::FindClass(EntryId scope, std::string_view type)
{
    // This answer depends on the scope, so it is not kept in classesFound, whose key is the type
    // name alone.
    if (auto const near = scope ? vmFindObject(runtime, scope, type) : ClassRef())
        return near;
    auto const [found, isNew] = classesFound.try_emplace(std::string(type));
    if (isNew)
        found->second = FindTypeClass(runtime, {}, type);
    return found->second;
}

bool KnownNames::IsType(EntryId scope, std::string_view name)
{
    // The library search stands last because it may have to open libraries; the other two can
    // settle the question before it.
    return FindSystemType(name) != ClassRef::unknown || vmFindObject(runtime, scope, name)
        || GatherLibraryClasses(scope).contains(name);
}

// Asking the libraries for one name takes as long as asking for all.
KnownNames::NameSet const& KnownNames::GatherLibraryClasses(EntryId scope)
{
    auto const& list = runtime.libraryList;
    auto own = vmGetClassLibrary(runtime, scope);
    // Scopes in listed libraries share the set under the empty key. With a list of a and b, a
    // scope in either uses that set, while a scope in c gets one of a, b and c under its own key.
    if (std::ranges::find(list, own) != list.end())
        own.clear();
    auto const [found, isNew] = libraryClasses.try_emplace(own);
    if (!isNew)
        return found->second;
    auto libraries = list;
    if (!own.empty())
        libraries.push_back(own);
    for (auto const& path : libraries) {
        // A library that cannot be opened adds nothing here, yet its files in memory still count
        // below.
        auto const library = vmOpenLibrary(path, LibraryAccess::Read);
        for (auto const& entry : library ? vmLibEnumEntries(*library, ".*") : std::vector<std::string>())
            found->second.emplace(WithoutExtension(entry));
        for (auto const& entry : runtime.classes().entries.FilesInMemory(path))
            found->second.emplace(WithoutExtension(entry));
    }
    return found->second;
}

bool KnownNames::IsWithin(EntryId scope, std::string_view structure, std::string_view type)
{
    auto& store = runtime.classes();
    // A stack takes the place of recursion, and seen ends cycles. Take structure a and type b,
    // where b has a member of type c and c has one of type a: the names taken are b, c and a, and
    // the last gives true.
    std::vector<std::string> open { std::string(type) };
    NameSet seen;
    while (!open.empty()) {
        auto const name = std::move(open.back());
        open.pop_back();
        if (SameName(name, structure))
            return true;
        if (!seen.insert(name).second || FindSystemType(name) != ClassRef::unknown)
            continue;
        auto const local = vmFindObject(runtime, scope, name);
        auto const ref = local ? local : vmFindSystemClass(runtime, name);
        if (store.SystemType(ref) == SystemType::Structure)
            for (auto const& member : FindInstanceVariables(store, ref))
                open.push_back(member.variable->type);
    }
    return false;
}

ClassRef FindTypeClass(Runtime& runtime, EntryId scope, std::string_view type)
{
    auto const near = scope ? vmFindObject(runtime, scope, type) : ClassRef();
    return near ? near : vmLookupTypeByName(runtime, type);
}

std::optional<ClassRef> FindPronoun(Runtime& runtime, ClassRef object, std::string_view word)
{
    // The optional separates "no pronoun" from "a pronoun without a class", so ClassOf in
    // NameCheck stops at a pronoun even when the reference in it is empty.
    if (SameName(word, "this"))
        return object;
    if (SameName(word, "parent"))
        return vmGetEnclosingClass(runtime, object);
    if (SameName(word, "super"))
        return vmGetAncestorClass(runtime, object);
    return {};
}

std::vector<Argument> KnownNames::ArgumentsOf(ClassRef object, std::string_view event)
{
    auto& store = runtime.classes();
    // A script that has the event without declaring it is passed over, so the nearest declaration
    // up the ancestors counts. The system event is asked when none of them declares it.
    for (auto ref = object; ref.isDeveloper(); ref = store.Ancestor(ref))
        if (auto const* record = store.Find(ref))
            for (auto const& script : record->scripts)
                if (!script.isFunction && script.declaration != Script::notDeclared
                    && SameName(script.prototype.name, event))
                    return script.prototype.arguments;
    auto const* row = FindSystemEvent(store.SystemType(object), event);
    return row ? ReadArgumentList(row->arguments) : std::vector<Argument>();
}
