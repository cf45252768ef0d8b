#pragma once

#include "platform/Ref.h"

#include <type_traits>
#include <typeindex>
#include <vector>

struct Environment;

// Hands out a painter's services by their type; what the painter lacks, the environment answers.
class ServiceRegistry {
public:
    ServiceRegistry() = default; // the environment's own
    explicit ServiceRegistry(Environment&);
    ServiceRegistry(ServiceRegistry const&) = delete;
    ServiceRegistry& operator=(ServiceRegistry const&) = delete;
    ~ServiceRegistry() { ShutDown(); }

    // Null when there is none. Valid until ShutDown.
    template<class T>
    T* GetService() const
    {
        return static_cast<T*>(Find(typeid(T)));
    }

    template<class T>
    void RegisterService(std::type_identity_t<Ref<T>> service)
    {
        Register(typeid(T), std::move(service));
    }
    // For what the registry does not own: the painter.
    template<class T>
    void RegisterService(std::type_identity_t<T>& service)
    {
        Register(typeid(T), Ref<void>(Ref<void>(), &service));
    }
    template<class T>
    void Revoke()
    {
        Revoke(typeid(T));
    }
    // Painter, registry and services refer to each other: this ends all circles. The undo manager goes first,
    // because its units still need the others when they die.
    void ShutDown();

private:
    struct Entry {
        std::type_index type;
        Ref<void> service;
    };

    void* Find(std::type_index) const;
    void Register(std::type_index, Ref<void>);
    void Revoke(std::type_index);

    ServiceRegistry const* environment = nullptr;
    std::vector<Entry> entries;
};
