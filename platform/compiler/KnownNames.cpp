#include "platform/compiler/KnownNames.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/database/Tables.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Variables.h"

#include <algorithm>

namespace {

KnownNames::NameSet ReadNames(ClassStore& store, EntryId entry, VariableScope scope)
{
    KnownNames::NameSet names;
    for (auto& variable : ReadScopedVariables(store, entry, scope))
        names.insert(std::move(variable.name));
    return names;
}

}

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

KnownNames::Scope KnownNames::FindVariable(ClassRef object, std::string_view name)
{
    auto const property = FindPropertyWord(name);
    for (auto ref = object; ref.isDeveloper(); ref = vmGetEnclosingClass(runtime, ref)) {
        auto const& known = Gather(ref);
        if (known.names.contains(name) || FindProperty(known.type, property))
            return ref == object ? Scope::object : Scope::outerObject;
    }
    auto const [found, isNew] = shared.try_emplace(object.entry);
    if (isNew)
        found->second = ReadNames(runtime.classes(), object.entry, VariableScope::shared);
    if (found->second.contains(name))
        return Scope::shared;
    if (!globals)
        globals = ReadNames(runtime.classes(), application.entry, VariableScope::global);
    return globals->contains(name) ? Scope::global : Scope::nowhere;
}

KnownNames::Object const& KnownNames::Gather(ClassRef ref)
{
    auto const [found, isNew] = objects.try_emplace(ref);
    auto& object = found->second;
    if (!isNew)
        return object;
    auto& store = runtime.classes();
    object.type = store.SystemType(ref);
    for (auto const& known : FindInstanceVariables(store, ref))
        object.names.insert(known.variable->name);
    for (auto const nested : FindNestedObjects(store, ref))
        object.names.insert(store.Find(nested)->name);
    return object;
}

bool KnownNames::IsType(EntryId scope, std::string_view name)
{
    return FindSystemType(name) != ClassRef::unknown || vmFindObject(runtime, scope, name)
        || GatherLibraryClasses(scope).contains(name);
}

// Asking the libraries for one name takes as long as asking for all.
KnownNames::NameSet const& KnownNames::GatherLibraryClasses(EntryId scope)
{
    auto const [found, isNew] = libraryClasses.try_emplace(scope);
    if (!isNew)
        return found->second;
    auto libraries = runtime.libraryList;
    auto const own = vmGetClassLibrary(runtime, scope);
    if (!own.empty() && std::ranges::find(libraries, own) == libraries.end())
        libraries.push_back(own);
    for (auto const& path : libraries) {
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
    std::vector<std::string> open { std::string(type) };
    NameSet seen;
    while (!open.empty()) {
        auto const name = std::move(open.back());
        open.pop_back();
        if (sameName(name, structure))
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

std::vector<Argument> KnownNames::ArgumentsOf(ClassRef object, std::string_view event)
{
    auto& store = runtime.classes();
    for (auto ref = object; ref.isDeveloper(); ref = store.Ancestor(ref))
        if (auto const* record = store.Find(ref))
            for (auto const& script : record->scripts)
                if (!script.isFunction && script.declaration != Script::notDeclared
                    && sameName(script.prototype.name, event))
                    return script.prototype.arguments;
    auto const* row = FindSystemEvent(store.SystemType(object), event);
    return row ? ReadArgumentList(row->arguments) : std::vector<Argument>();
}
