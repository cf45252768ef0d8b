#pragma once

#include <algorithm>
#include <list>
#include <unordered_map>
#include <utility>
#include <vector>

class ControlObject;

// The selected controls in the order in which they were selected: others are aligned to the first one. The
// painted object itself is never among them.
class Selection {
public:
    bool IsEmpty() const { return objects.empty(); }
    std::size_t Count() const { return objects.size(); }
    bool Contains(ControlObject const& object) const { return places.contains(&object); }
    ControlObject* First() const { return objects.empty() ? nullptr : objects.front(); }
    auto begin() const { return objects.begin(); }
    auto end() const { return objects.end(); }

    std::vector<ControlObject*> const& NonVisual() const { return nonVisual; } // only while no control is

    // The painter window has been asked to show its properties, once for several changes.
    bool isFollowed = false;

    // The status line tells what is selected. True: that changes now, and the line follows at its end.
    bool PutOffStatus() { return openChanges > 0 && (isStatusStale = true); }

private:
    friend class SelectionChange;
    using Objects = std::list<ControlObject*>;

    void AddNonVisual(ControlObject& object)
    {
        if (std::ranges::find(nonVisual, &object) != nonVisual.end())
            return;
        nonVisual.push_back(&object);
        hasChanged = true;
    }
    void RemoveNonVisual(ControlObject const& object) { hasChanged |= std::erase(nonVisual, &object) > 0; }
    // False: nothing has changed.
    bool Add(ControlObject& object)
    {
        nonVisual.clear();
        auto const [place, isNew] = places.try_emplace(&object);
        if (!isNew)
            return false;
        place->second = objects.insert(objects.end(), &object);
        return hasChanged = hasGrown = true;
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
        hasChanged |= !objects.empty() || !nonVisual.empty();
        places.clear();
        nonVisual.clear();
        return std::exchange(objects, {});
    }

    Objects objects;
    std::unordered_map<ControlObject const*, Objects::iterator> places;
    std::vector<ControlObject*> nonVisual;
    int openChanges = 0;
    bool hasChanged = false, hasGrown = false, isStatusStale = false;
};
