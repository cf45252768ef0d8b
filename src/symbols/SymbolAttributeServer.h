#pragma once

#include "symbols/ClassTypeSymbol.h"

#include <unordered_map>

class Runtime;
class ServiceRegistry;

// A painter's service that hands out type symbols. Each type has one symbol, which all users share.
class SymbolAttributeServer final
    : public ISymbolServer
    , public std::enable_shared_from_this<SymbolAttributeServer> {
public:
    explicit SymbolAttributeServer(ServiceRegistry&);
    SymbolAttributeServer(SymbolAttributeServer const&) = delete;
    SymbolAttributeServer& operator=(SymbolAttributeServer const&) = delete;

    Ref<ITypeSymbol> GetTypeByName(std::string_view) override;
    Ref<ITypeSymbol> GetTypeByRef(ClassRef) override;
    Ref<ClassTypeSymbol> GetClassType(ClassRef);

    // For a class whose last control is gone for good: drops the class. One in use stays. False: no symbol
    // was ever made for it.
    bool ReleaseClassType(ClassRef);
    // After an entry was saved under a new name, or a class was made anew: the symbols, and all who listen to
    // them, go over to the new classes.
    void RebindTypes(ClassRef from, ClassRef to);
    void ForgetTypes() { symbols.clear(); } // the painter gets another object
    void ForgetTypes(EntryId); // it lets one entry go

    ServiceRegistry& GetServices() const { return services; }
    Runtime& GetRuntime() const { return runtime; }

private:
    void ForgetUnused(ClassRef);

    ServiceRegistry& services;
    Runtime& runtime;
    std::unordered_map<ClassRef, Ref<TypeSymbol>> symbols;
};
