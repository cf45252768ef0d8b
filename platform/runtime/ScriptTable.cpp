/*
 * Finds a script by id: a short table is searched in order, a longer one through an index that is
 * rebuilt when the table has changed.
 */
#include "platform/runtime/ScriptTable.h"

#include <algorithm>

Script* ScriptTable::Find(ScriptId id)
{
    constexpr std::size_t few = 16;
    if (scripts.size() <= few) {
        auto const found = std::ranges::find(scripts, id, &Script::id);
        return found == scripts.end() ? nullptr : &*found;
    }
    auto& known = places.Get();
    if (!isIndexed) {
        known.clear();
        // try_emplace keeps the first place of an id, as the search in order does.
        for (std::size_t place = 0; place < scripts.size(); ++place)
            known.try_emplace(scripts[place].id, place);
        isIndexed = true;
    }
    auto const found = known.find(id);
    return found == known.end() ? nullptr : &scripts[found->second];
}
