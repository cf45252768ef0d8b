/*
 * Keeps a painter's services in a list searched by type, where a new registration replaces the old
 * one; what the list lacks is looked up in the environment's registry. A service leaves the list
 * before it dies, so code that runs meanwhile no longer finds it there.
 */
#include "platform/development/ServiceRegistry.h"

#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"

#include <algorithm>

ServiceRegistry::ServiceRegistry(Environment& surroundings)
    : environment(&surroundings.services)
{
    RegisterService<Environment>(surroundings);
}

void* ServiceRegistry::Find(std::type_index type) const
{
    auto const found = std::ranges::find(entries, type, &Entry::type);
    if (found != entries.end())
        return found->service.get();
    return environment ? environment->Find(type) : nullptr;
}

void ServiceRegistry::Register(std::type_index type, Ref<void> service)
{
    Revoke(type);
    entries.push_back({ type, std::move(service) });
}

void ServiceRegistry::Revoke(std::type_index type)
{
    auto const found = std::ranges::find(entries, type, &Entry::type);
    if (found == entries.end())
        return;
    auto const leaving = std::move(found->service); // it may look up others while it goes
    entries.erase(found);
}

void ServiceRegistry::ShutDown()
{
    // Searches its own entries only: GetService would go on to the environment and could clear the
    // undo manager found there.
    auto const undo = std::ranges::find(entries, std::type_index(typeid(UndoManager)), &Entry::type);
    if (undo != entries.end())
        static_cast<UndoManager*>(undo->service.get())->Clear();
    Revoke<UndoManager>();
    // The last registered goes first. The list is read anew each round, as a dying service may
    // revoke others.
    while (!entries.empty())
        Revoke(entries.back().type);
}
