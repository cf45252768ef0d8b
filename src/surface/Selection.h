#pragma once

#include <algorithm>
#include <unordered_set>
#include <utility>
#include <vector>

class ControlObject;

// The selected objects in the order in which they were selected: others are aligned to the first one. The
// painted object itself is never among them.
class Selection {
public:
    bool IsEmpty() const { return objects.empty(); }
    std::size_t Count() const { return objects.size(); }
    bool Contains(ControlObject const& object) const { return members.contains(&object); }
    ControlObject* First() const { return objects.empty() ? nullptr : objects.front(); }
    auto begin() const { return objects.begin(); }
    auto end() const { return objects.end(); }

private:
    friend class SelectionChange;

    // False: nothing has changed.
    bool Add(ControlObject& object)
    {
        if (!members.insert(&object).second)
            return false;
        objects.push_back(&object);
        return hasChanged = true;
    }
    bool Remove(ControlObject& object)
    {
        if (!members.erase(&object))
            return false;
        auto const place = std::find(objects.rbegin(), objects.rend(), &object); // the last ones go first
        objects.erase(std::prev(place.base()));
        return hasChanged = true;
    }
    std::vector<ControlObject*> TakeAll()
    {
        hasChanged |= !objects.empty();
        members.clear();
        return std::exchange(objects, {});
    }

    std::vector<ControlObject*> objects;
    std::unordered_set<ControlObject const*> members;
    int openChanges = 0;
    bool hasChanged = false;
};
