#pragma once

#include "platform/runtime/Instances.h"
#include "platform/values/Names.h"
#include "symbols/PropertyValues.h"
#include "symbols/TypeSymbol.h"

class ServiceRegistry;
class SymbolAttributeServer;

// A class, and the property store of the objects that are of it: what is saved of an object is what its
// variables hold. Only the values that differ from the ancestor's are kept here.
class ClassTypeSymbol final
    : public TypeSymbol
    , public std::enable_shared_from_this<ClassTypeSymbol> {
public:
    ClassTypeSymbol(SymbolAttributeServer&, ClassRef);

    std::string GetName() const override { return name; }
    bool SetName(std::string_view); // false: refused, nothing has changed
    bool Hide(); // as a deleted class, which is not written; others can have its name until SetName
    ClassRef GetTypeRef() const override { return ref; }
    Ref<ClassTypeSymbol> GetAncestorType() const;

    // Properties
    std::vector<Ref<IVariableSymbolEdit>> EnumProperties() override;
    Ref<IVariableSymbolEdit> FindVariable(std::string_view) override;
    Ref<IVariableSymbolEdit> FindVariable(PropertyWord);
    std::string_view GetPropertyText(PropertyWord) override;
    void ApplyInstanceValues(Instance const&);
    void SetValues(PropertyValues const&); // of another class; not recorded
    std::string_view GetValueText(PropertyRow const&);
    PropertyValues const& GetChangedValues();

    // What is declared is read each time: scripts and controls change it.
    std::vector<Ref<IVariableSymbol>> EnumVariables() override;
    std::vector<Ref<IRoutineSymbol>> EnumRoutines() override;
    std::vector<Ref<IRoutineSymbol>> EnumFunctionsByName(std::string_view) override;
    Ref<IRoutineSymbol> FindEvent(std::string_view) override;

    // For the variables and the server
    Ref<SymbolAttributeServer> GetServer() const { return server.lock(); }
    ServiceRegistry* GetServices() const;
    Ref<ITypeSymbol> GetMemberType(ClassRef, bool isArray) const;
    void StoreValueText(PropertyRow const&, std::string_view);
    void TellListeners(IVariableSymbol const&);
    void Rebind(ClassRef);
    void ReadValues(); // those of the last compile
    bool IsEdited() const { return edited; } // its values are newer

private:
    std::string_view InheritedText(PropertyRow const&) const;
    std::vector<PropertyRow const*> ChangedProperties();
    void LoadValues();
    void AddValues(Instance const&);
    void FindAncestor();

    std::weak_ptr<SymbolAttributeServer> const server;
    ClassRef ref;
    TypeCode systemType;
    std::string name;

    PropertyValues values;
    Ref<ClassTypeSymbol> ancestor; // when it is a developer's class: it has the values that are not here
    bool valuesLoaded = false, edited = false;
};
