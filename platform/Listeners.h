/*
 * Keeps pointers to listeners and calls them in turn. Ask and Tell run under a Walk, which shares
 * ownership of the list and counts the walks under way. Meanwhile a removal leaves a null in its
 * place, and the last walk to end clears these away. The listeners are not owned, so each must be
 * removed before it goes.
 */
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

// Who wants to be told. While they are being told, listeners may come and go, and the list itself may go.
template<class Listener>
class Listeners {
public:
    Listeners() = default;
    Listeners(Listeners const&) = delete;
    Listeners& operator=(Listeners const&) = delete;
    ~Listeners()
    {
        // A walk may still hold the list. Emptied, it makes that walk stop after the current call.
        if (list)
            list->items.clear();
    }

    bool IsEmpty() const { return !list || list->items.empty(); }

    void Add(Listener& listener)
    {
        if (!list)
            list = std::make_shared<List>();
        list->items.push_back(&listener);
    }
    bool Remove(Listener& listener)
    {
        if (!list)
            return false;
        auto const found = std::ranges::find(list->items, &listener);
        if (found == list->items.end())
            return false;
        // Erasing would move the later ones forward, and a walk would skip one.
        if (list->walks > 0)
            *found = nullptr;
        else
            list->items.erase(found);
        return true;
    }

    // Calls those who are there now, in the order of their coming, until one answers true.
    template<class Call>
    bool Ask(Call call)
    {
        if (!list)
            return false;
        Walk const walk(list);
        // Reached through the walk, since a call may destroy this object and its own pointer.
        auto& items = walk.list->items;
        auto const count = items.size();
        // `count` leaves out those who are added meanwhile, and the size is read anew in case the
        // list was cleared. An index stays good when the vector grows.
        for (std::size_t i = 0; i < count && i < items.size(); ++i)
            if (items[i] && call(*items[i]))
                return true;
        return false;
    }
    template<class Call>
    void Tell(Call call)
    {
        Ask([&](Listener& listener) {
            call(listener);
            return false;
        });
    }

private:
    struct List {
        std::vector<Listener*> items;
        int walks = 0;
    };
    struct Walk {
        explicit Walk(std::shared_ptr<List> walked)
            : list(std::move(walked))
        {
            ++list->walks;
        }
        ~Walk()
        {
            // A walk inside another leaves the nulls to the outer one, whose places must not move.
            if (--list->walks == 0)
                std::erase(list->items, nullptr);
        }
        std::shared_ptr<List> const list;
    };
    std::shared_ptr<List> list;
};
