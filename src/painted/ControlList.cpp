/*
 * Owns the tree of painted objects and keeps two indexes in step with it: the object of each class
 * declared here, and the number of objects that are of or descend from each developer's class.
 * Each object knows its parent and its own place in the parent's list, so it can be moved or taken
 * out without a search. Insert and Take update the indexes, while Join leaves them alone.
 */
#include "painted/ControlList.h"

namespace {

template<class Call>
void ForEachDeveloperClass(ControlObject const& object, Call call)
{
    // Starts with the object's own class and ends at the first ancestor that is not a developer's.
    for (auto type = object.GetSymbol().shared_from_this(); type && type->GetTypeRef().isDeveloper();
         type = type->GetAncestorType())
        call(type->GetTypeRef());
}

}

ControlList::Iterator& ControlList::Iterator::operator++()
{
    // After an object comes the deepest first one in its next sibling, or else its parent. If the
    // root holds A with a1 and a2, then B, the walk is a1, a2, A, B, root; the parent of the root
    // is null, which equals end().
    auto* const next = current->GetNext();
    *this = next ? FirstIn(next) : Iterator(current->parent);
    return *this;
}

ControlList::Iterator ControlList::FirstIn(ControlObject* object)
{
    while (object && !object->GetChildren().empty())
        object = object->GetChildren().front().get();
    return Iterator(object);
}

ControlObject* ControlList::Find(ClassRef ref) const
{
    auto const found = byClass.find(ref);
    return found == byClass.end() ? nullptr : found->second;
}

void ControlList::SetMain(std::unique_ptr<ControlObject> object)
{
    main = std::move(object);
    // Until this is done the indexes still point into the former tree, which is already gone.
    Reindex();
}

ControlObject& ControlList::Join(
    std::unique_ptr<ControlObject> object, ControlObject& parent, ControlObject* successor)
{
    auto& added = *object;
    auto& siblings = parent.children;
    added.parent = &parent;
    added.position = siblings.insert(successor ? successor->position : siblings.end(), std::move(object));
    return added;
}

ControlObject& ControlList::Insert(
    std::unique_ptr<ControlObject> object, ControlObject& parent, ControlObject* successor)
{
    auto& added = Join(std::move(object), parent, successor);
    AddToIndex(added);
    return added;
}

void ControlList::Move(ControlObject& object, ControlObject& parent, ControlObject* successor)
{
    auto& siblings = parent.children;
    // Splicing keeps the list iterator valid, so position needs no update. The indexes stay right
    // too, as the same objects remain in the tree.
    siblings.splice(
        successor ? successor->position : siblings.end(), object.parent->children, object.position);
    object.parent = &parent;
}

std::unique_ptr<ControlObject> ControlList::Take(ControlObject& object)
{
    RemoveFromIndex(object);
    // Ownership is taken out before the list entry is erased, which would otherwise destroy the
    // object.
    auto taken = std::move(*object.position);
    object.parent->children.erase(object.position);
    return taken;
}

void ControlList::Reindex()
{
    byClass.clear();
    uses.clear();
    if (main)
        AddToIndex(*main);
}

void ControlList::AddToIndex(ControlObject& object)
{
    for (auto const& child : object.children)
        AddToIndex(*child);
    if (object.IsDeclaredHere()) // what lies in user objects of one class is of the same classes
        byClass[object.GetClassRef()] = &object;
    ForEachDeveloperClass(object, [&](ClassRef ref) { ++uses[ref]; });
}

void ControlList::RemoveFromIndex(ControlObject const& object)
{
    for (auto const& child : object.children)
        RemoveFromIndex(*child);
    if (object.IsDeclaredHere())
        byClass.erase(object.GetClassRef());
    // An entry is erased at zero because Uses asks only whether the key is present.
    ForEachDeveloperClass(object, [&](ClassRef ref) {
        if (--uses[ref] == 0)
            uses.erase(ref);
    });
}
