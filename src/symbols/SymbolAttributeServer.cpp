/*
 * Makes a symbol when a type is first asked for, and hands out the same one from then on. The map
 * has built-in types under their system class and other classes under their normalized reference.
 * Releasing, forgetting and rebinding all work on this map, while those who hold a symbol keep it
 * alive beyond its entry there.
 */
#include "symbols/SymbolAttributeServer.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "symbols/SymbolHost.h"

// The Environment must be registered before this server is made, since its runtime is taken at
// once.
SymbolAttributeServer::SymbolAttributeServer(ServiceRegistry& registry)
    : services(registry)
    , runtime(registry.GetService<Environment>()->runtime)
{
}

Ref<ITypeSymbol> SymbolAttributeServer::GetTypeByName(std::string_view name)
{
    return GetTypeByRef(vmLookupTypeByName(runtime, name));
}

Ref<ITypeSymbol> SymbolAttributeServer::GetTypeByRef(ClassRef ref)
{
    if (!ref)
        return nullptr;
    // Enumerated types can have this bit as well, but get a built-in symbol.
    if (ref.cls & ClassRef::none && !vmIsEnumeratedType(ref))
        return GetClassType(ref);
    // Tested before the map is touched, so that an unknown code leaves no empty entry behind.
    if (SystemTypeName(ref.cls).empty())
        return nullptr;
    auto& symbol = symbols[systemClass(ref.cls)];
    if (!symbol)
        symbol = std::make_shared<BuiltInTypeSymbol>(ref.cls);
    return symbol;
}

Ref<ClassTypeSymbol> SymbolAttributeServer::GetClassType(ClassRef ref)
{
    if (!ref)
        return nullptr;
    auto const key = vmNormalizeTypeRef(runtime, ref);
    if (!key)
        return nullptr;
    auto& symbol = symbols[key];
    if (!symbol)
        symbol = std::make_shared<ClassTypeSymbol>(*this, key);
    return std::static_pointer_cast<ClassTypeSymbol>(symbol);
}

bool SymbolAttributeServer::ReleaseClassType(ClassRef ref)
{
    auto const found = symbols.find(ref);
    if (found == symbols.end())
        return false;
    // A class in use counts as handled, though nothing is dropped. Without a host, none is taken
    // to be in use.
    auto const* const host = services.GetService<SymbolHost>();
    if (host && host->IsClassInUse(ref))
        return true;
    // The ancestor has to be asked for while the class still exists.
    auto const ancestor = vmGetAncestorClass(runtime, ref);
    symbols.erase(found);
    vmDeleteClass(runtime, ref);
    ForgetUnused(ancestor);
    return true;
}

// Another painter may change a user object as soon as no control here is made of it.
void SymbolAttributeServer::ForgetUnused(ClassRef ref)
{
    // A count above 1 means that somebody besides the map holds the symbol; it and all its
    // ancestors then stay. An ancestor without a symbol does not end the walk.
    for (; ref.isDeveloper(); ref = vmGetAncestorClass(runtime, ref)) {
        auto const found = symbols.find(ref);
        if (found != symbols.end() && found->second.use_count() > 1)
            return;
        if (found != symbols.end())
            symbols.erase(found);
    }
}

void SymbolAttributeServer::RebindTypes(ClassRef from, ClassRef to)
{
    // All symbols of the entry are taken out before one is put back, so that new keys neither meet
    // old ones nor disturb the loop.
    std::vector<Ref<ClassTypeSymbol>> moving;
    for (auto entry = symbols.begin(); entry != symbols.end();) {
        if (entry->first.isDeveloper() && entry->first.entry == from.entry) {
            moving.push_back(std::static_pointer_cast<ClassTypeSymbol>(entry->second));
            entry = symbols.erase(entry);
        } else
            ++entry;
    }
    for (auto const& symbol : moving) {
        auto const former = symbol->GetTypeRef();
        // Other classes of the entry keep their number within it. One that does not exist there
        // loses its place in the map.
        ClassRef const ref = former == from ? to : ClassRef { to.entry, former.cls };
        if (vmGetClassName(runtime, ref).empty())
            continue;
        symbol->Rebind(ref);
        symbols.emplace(ref, symbol);
        // Values that were edited are not overwritten by those of the new class.
        if (former == from && !symbol->IsEdited())
            symbol->ReadValues();
    }
}

void SymbolAttributeServer::ForgetTypes(EntryId entry)
{
    std::erase_if(
        symbols, [&](auto const& each) { return each.first.isDeveloper() && each.first.entry == entry; });
}
