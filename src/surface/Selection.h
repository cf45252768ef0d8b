#pragma once

#include <list>
#include <unordered_map>
#include <utility>

class ControlObject;

// The selected objects in the order in which they were selected: others are aligned to the first one. The
// painted object itself is never among them.
class Selection {
public:
    bool IsEmpty() const { return objects.empty(); }
    std::size_t Count() const { return objects.size(); }
    bool Contains(ControlObject const& object) const { return places.contains(&object); }
    ControlObject* First() const { return objects.empty() ? nullptr : objects.front(); }
    auto begin() const { return objects.begin(); }
    auto end() const { return objects.end(); }

private:
    friend class SelectionChange;
    using Objects = std::list<ControlObject*>;

    // False: nothing has changed.
    bool Add(ControlObject& object)
    {
        auto const [place, isNew] = places.try_emplace(&object);
        if (!isNew)
            return false;
        place->second = objects.insert(objects.end(), &object);
        return hasChanged = true;
    }
    bool Remove(ControlObject& object)
    {
        auto const place = places.find(&object);
        if (place == places.end())
            return false;
        objects.erase(place->second);
        places.erase(place);
        return hasChanged = true;
    }
    Objects TakeAll()
    {
        hasChanged |= !objects.empty();
        places.clear();
        return std::exchange(objects, {});
    }

    Objects objects;
    std::unordered_map<ControlObject const*, Objects::iterator> places;
    int openChanges = 0;
    bool hasChanged = false;
};
