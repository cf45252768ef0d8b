/*
 * Keeps two stores: a table that gives names a number with a count of uses, and lists of number
 * and value pairs on the window records. A name gets its atom with its first GlobalAddAtom and
 * loses it when as many calls of GlobalDeleteAtom have followed. The property functions take the
 * atom alone and do not look into the table, so a property has to be removed before its atom goes:
 * the number may then be given to another name.
 */
#include "platform/CodePage.h"
#include "platform/Log.h"
#include "platform/windows/core/WindowTree.h"

#include <algorithm>
#include <map>

namespace {

struct CountedAtom {
    Atom atom;
    int uses;
};
std::map<std::string, CountedAtom, NameOrder> atoms;

Atom FreeAtom()
{
    // Takes the lowest number not in use: with 0xC000 and 0xC002 taken, 0xC001 comes next. The
    // table is sorted by name, so each candidate needs a search through all of it.
    Atom atom = 0xC000;
    while (std::ranges::any_of(atoms, [&](auto const& entry) { return entry.second.atom == atom; }))
        ++atom;
    return atom;
}

auto FindProperty(WindowRecord& window, Atom atom)
{
    return std::ranges::find(window.properties, atom, &std::pair<Atom, void*>::first);
}

}

Atom GlobalAddAtom(std::string_view name)
{
    auto found = atoms.find(name);
    if (found == atoms.end())
        found = atoms.emplace(name, CountedAtom { FreeAtom(), 0 }).first;
    // A new entry starts with 0 uses, so the first call is counted here like the later ones.
    ++found->second.uses;
    return found->second.atom;
}

Atom GlobalFindAtom(std::string_view name)
{
    auto const found = atoms.find(name);
    return found == atoms.end() ? Atom { 0 } : found->second.atom;
}

void GlobalDeleteAtom(Atom atom)
{
    auto const found
        = std::ranges::find_if(atoms, [&](auto const& entry) { return entry.second.atom == atom; });
    if (found == atoms.end())
        LogLine("GlobalDeleteAtom: no atom " + std::to_string(atom));
    else if (--found->second.uses == 0)
        atoms.erase(found);
}

bool SetProp(Window window, Atom atom, void* value)
{
    WindowRecord* const record = RecordOf(window, "SetProp");
    if (!record || !atom)
        return false;
    if (auto const found = FindProperty(*record, atom); found != record->properties.end())
        found->second = value;
    else
        record->properties.emplace_back(atom, value);
    return true;
}

void* GetProp(Window window, Atom atom)
{
    WindowRecord* const record = RecordOf(window);
    if (!record)
        return nullptr;
    auto const found = FindProperty(*record, atom);
    return found == record->properties.end() ? nullptr : found->second;
}

void* RemoveProp(Window window, Atom atom)
{
    WindowRecord* const record = RecordOf(window);
    if (!record)
        return nullptr;
    auto const found = FindProperty(*record, atom);
    if (found == record->properties.end())
        return nullptr;
    // Has to be read before erase() makes the iterator invalid. What it points to is not freed
    // here.
    void* const value = found->second;
    record->properties.erase(found);
    return value;
}
