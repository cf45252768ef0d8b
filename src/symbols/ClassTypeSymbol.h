#pragma once

#include "platform/runtime/Instances.h"
#include "platform/values/Names.h"
#include "symbols/PropertyValues.h"
#include "symbols/TypeSymbol.h"

class DeclaredVariable;
class RoutineDescription;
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
    Ref<ClassTypeSymbol> GetEnclosingType() const;

    // Variables: the properties, then those that a developer declared.
    std::vector<Ref<IVariableSymbolEdit>> EnumProperties() override;
    std::vector<Ref<IVariableSymbolEdit>> EnumVariables();
    Ref<IVariableSymbolEdit> FindVariable(std::string_view) override;
    Ref<IVariableSymbolEdit> FindVariable(PropertyWord);
    std::string_view GetPropertyText(PropertyWord) override;
    void SetVariablesLoaded(bool loaded)
    {
        variablesLoaded = loaded;
    } // false: they are read again when asked for

    // Values
    void ApplyInstanceValues(Instance const&);
    void SetValues(PropertyValues const&); // of another class; not recorded
    std::string_view GetValueText(PropertyRow const&);
    PropertyValues const& GetChangedValues();

    // Routines: those of the class, then those of its ancestors.
    std::vector<Ref<RoutineDescription>> const& EnumRoutines();
    std::vector<Ref<RoutineDescription>> EnumFunctionsByName(std::string_view);
    Ref<RoutineDescription> FindEvent(std::string_view);
    void ForgetRoutines() { routinesLoaded = false; } // they are read again when asked for

    // For the variables and the server
    Ref<SymbolAttributeServer> GetServer() const { return server.lock(); }
    ServiceRegistry* GetServices() const;
    Ref<ITypeSymbol> GetMemberType(ClassRef, bool isArray) const;
    void StoreValueText(PropertyRow const&, std::string_view);
    void TellListeners(IVariableSymbol const&);
    bool RenameVariable(DeclaredVariable const&, std::string_view);
    void RemoveVariable(std::string_view);
    void Rebind(ClassRef);
    void ReadValues(); // those of the last compile
    bool IsEdited() const { return edited; } // its values are newer

private:
    struct Declared {
        std::size_t place;
        Ref<DeclaredVariable> variable;
    };

    Ref<ClassTypeSymbol> GetRelatedType(ClassRef (*relative)(Runtime&, ClassRef)) const;
    std::string_view InheritedText(PropertyRow const&) const;
    std::vector<PropertyRow const*> ChangedProperties();
    void LoadValues();
    void AddValues(Instance const&);
    void FindAncestor();
    void LoadVariables();
    void AddVariables(VariableScope, std::string_view scopeWord);
    void AddFunctions(Runtime&);
    void AddEvents(Runtime&);

    std::weak_ptr<SymbolAttributeServer> const server;
    ClassRef ref;
    TypeCode systemType;
    std::string name;

    PropertyValues values;
    Ref<ClassTypeSymbol> ancestor; // when it is a developer's class: it has the values that are not here
    NameMap<Declared> declared;
    std::vector<Ref<RoutineDescription>> routines;
    bool valuesLoaded = false, variablesLoaded = false, routinesLoaded = false;
    bool edited = false;
};
