#pragma once

#include "controls/ControlObject.h"

#include <unordered_map>

// The painted object with all that lies on it: tree, stacking order and painting order in one. A walk gives
// what an object holds directly before it, and the painted object itself last. Objects may be added and taken
// out during a walk, but not the one that it is at.
class ControlList {
public:
    class Iterator {
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = ControlObject;

        Iterator() = default;
        explicit Iterator(ControlObject* first)
            : current(first)
        {
        }
        ControlObject& operator*() const { return *current; }
        ControlObject* operator->() const { return current; }
        Iterator& operator++();
        Iterator operator++(int)
        {
            auto const before = *this;
            ++*this;
            return before;
        }
        friend bool operator==(Iterator, Iterator) = default;

    private:
        ControlObject* current = nullptr;
    };

    ControlList() = default;
    ControlList(ControlList const&) = delete;
    ControlList& operator=(ControlList const&) = delete;
    ~ControlList() { Clear(); }

    bool IsEmpty() const { return !main; }
    Iterator begin() const { return FirstIn(main.get()); }
    Iterator end() const { return {}; }
    static Iterator FirstIn(ControlObject*); // the first of those that it holds, or itself

    ControlObject* Find(ClassRef) const; // the object of a class that is declared in the painted entry
    bool Uses(ClassRef ref) const { return uses.contains(ref); }

    void SetMain(std::unique_ptr<ControlObject>); // with all that it holds; the former one is gone
    void Clear() { SetMain(nullptr); }

    // An object moves with all that it holds. Without a successor it comes last in its parent.
    ControlObject& Insert(
        std::unique_ptr<ControlObject>, ControlObject& parent, ControlObject* successor = nullptr);
    void Move(ControlObject&, ControlObject& parent, ControlObject* successor);
    [[nodiscard]] std::unique_ptr<ControlObject> Take(ControlObject&);

    // For what is not on the surface yet.
    static ControlObject& Join(
        std::unique_ptr<ControlObject>, ControlObject& parent, ControlObject* successor = nullptr);

    void Reindex(); // after classes have got new references

private:
    void AddToIndex(ControlObject&);
    void RemoveFromIndex(ControlObject const&);

    std::unique_ptr<ControlObject> main;
    std::unordered_map<ClassRef, ControlObject*> byClass;
    std::unordered_map<ClassRef, int> uses; // how many objects are of or descend from each developer's class
};
