/*
 * Finds and gives out the numbers by which scripts are known. Events of system classes have theirs
 * in the catalogue; for the developer's own, KeyOf makes a key, and Make or Find looks it up in
 * the family of the first developer's class.
 */
#include "platform/runtime/ScriptIds.h"

#include "platform/catalogue/Catalogue.h"

namespace {

constexpr ScriptId firstOwnId = 256; // above those of the system classes

template<class Matches>
EventRow const* FindEventRow(TypeCode type, Matches matches)
{
    // Starts at the type itself, so its own row is found before one of an ancestor.
    for (auto const* row = FindSystemClass(type); row; row = FindSystemClass(row->ancestor))
        for (auto const& event : EventsOf(row->code))
            if (matches(event))
                return &event;
    return nullptr;
}

}

EventRow const* FindSystemEvent(TypeCode type, std::string_view name)
{
    return FindEventRow(type, [&](auto const& event) { return SameName(event.name, name); });
}

EventRow const* FindSystemEvent(TypeCode type, ScriptId id)
{
    return FindEventRow(type, [&](auto const& event) { return event.id == id; });
}

std::string SignatureOf(ScriptPrototype const& prototype)
{
    std::string signature = "(";
    for (auto const& argument : prototype.arguments) {
        // Sizes go, system types become numbers and other types keep their names. With 7 as the
        // number of integer, "int a, u_x b[]" gives "(7,u_x[],". How an argument is passed is not
        // part of it.
        auto const type = WithoutSize(argument.type);
        auto const system = FindSystemType(type); // "int" is "integer"
        signature += system == ClassRef::unknown ? std::string(type) : std::to_string(system);
        signature += argument.bounds.empty() ? "," : "[],";
    }
    return signature;
}

std::string ScriptIds::KeyOf(ScriptPrototype const& prototype, bool isFunction)
{
    return isFunction ? prototype.name + SignatureOf(prototype) : prototype.name;
}

ScriptId ScriptIds::Find(ClassRef firstClass, std::string_view key) const
{
    auto const family = families.find(firstClass);
    if (family == families.end())
        return noScript;
    auto const found = family->second.ids.find(key);
    return found == family->second.ids.end() ? noScript : found->second;
}

ScriptId ScriptIds::Make(ClassRef firstClass, std::string_view key)
{
    if (auto const id = Find(firstClass, key); id != noScript)
        return id;
    auto& family = families[firstClass];
    // The sum is wider than ScriptId, so the limit is tested before the cast. The first id of a
    // family is 256, the next 257.
    auto const id = firstOwnId + family.count;
    if (id >= noScript)
        return noScript;
    ++family.count;
    family.ids.emplace(key, static_cast<ScriptId>(id));
    return static_cast<ScriptId>(id);
}

void ScriptIds::Copy(EntryId from, EntryId to)
{
    // Collected first, because inserting into `families` while going through it could invalidate
    // the iteration.
    std::vector<std::pair<ClassRef, Family>> copies;
    for (auto const& [first, family] : families)
        if (first.entry == from)
            copies.push_back({ { to, first.cls }, family });
    for (auto& [first, family] : copies)
        families.insert_or_assign(first, std::move(family));
}

void ScriptIds::Forget(EntryId entry)
{
    std::erase_if(families, [entry](auto const& family) { return family.first.entry == entry; });
}
