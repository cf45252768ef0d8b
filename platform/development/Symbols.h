#pragma once

#include "platform/Ref.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/values/AttributeSet.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The objects of a painter as the property list and code assistants see them: types that have variables, one
// for each property among them, and events and functions. The library implements them.

class ITypeSymbol;
class IVariableSymbol;

// Marks of a symbol, such as "hidden".
class IAttributeSet {
public:
    virtual AttributeSet const& GetAttributes() const = 0;
    virtual bool SetAttribute(std::string_view name, std::string_view value) = 0; // false: cannot be changed
    virtual bool RemoveAttribute(std::string_view name) = 0;

    std::optional<std::string_view> GetAttribute(std::string_view name) const
    {
        return GetAttributes().Get(name);
    }

protected:
    ~IAttributeSet() = default;
};

class IValueListener {
public:
    virtual void OnValueChanged(IVariableSymbol const&) = 0;
    virtual void OnTypeNameChanged(ITypeSymbol const&) { }

protected:
    ~IValueListener() = default;
};

// Listeners hear all variables of an object. They are not kept alive: they unsubscribe before they go.
class ISymbolEventSource {
public:
    virtual void Advise(IValueListener&) = 0;
    virtual void Unadvise(IValueListener&) = 0;

protected:
    ~ISymbolEventSource() = default;
};

class IVariableSymbol : public IAttributeSet {
public:
    virtual ~IVariableSymbol() = default;

    virtual std::string GetName() const = 0;
    virtual PropertyWord GetProperty() const { return noProperty; } // the name as a number
    virtual Ref<ITypeSymbol> GetType() const = 0;
    virtual Ref<ITypeSymbol> GetOwner() const = 0; // null when the object is gone

    virtual std::string GetValueText() const = 0;
};

// Each of the setters records one undo unit and tells the listeners of the object.
class IVariableSymbolEdit : public IVariableSymbol {
public:
    // None when the text says no number. GetInt knows the words of an enumerated type, both know yes and no.
    virtual std::optional<int> GetInt() const = 0;
    virtual std::optional<int> GetLong() const = 0;

    virtual void SetValueText(std::string_view) = 0;
    virtual bool SetInt(int) = 0; // false: the type has no such value
    virtual bool SetLong(int) = 0;
};

enum class RoutineKind : std::uint8_t { function, event };

// A function or event of a class.
class IRoutineSymbol : public IAttributeSet {
public:
    virtual ~IRoutineSymbol() = default;

    virtual std::string const& GetName() const = 0;
    virtual RoutineKind GetKind() const = 0;
    virtual Ref<ITypeSymbol> GetOwner() const = 0; // the class that declares it
    virtual std::string GetPrototype() const = 0;
    virtual std::vector<Ref<IVariableSymbol>> GetArguments() const = 0; // without "..."
};

class ITypeSymbol
    : public IAttributeSet
    , public ISymbolEventSource {
public:
    virtual ~ITypeSymbol() = default;

    virtual std::string GetName() const = 0; // arrays have none
    virtual ClassRef GetTypeRef() const { return {}; }
    virtual Ref<ITypeSymbol> GetElementType() const { return {}; } // of an array

    virtual std::vector<Ref<IVariableSymbolEdit>> EnumProperties() { return {}; }
    virtual Ref<IVariableSymbolEdit> FindVariable(std::string_view) { return {}; } // a property
    // The value of a property, for comparing many objects; valid until it changes.
    virtual std::string_view GetPropertyText(PropertyWord) { return {}; }

    // What a developer declared, and each control that lies on the object. Its type has its properties.
    virtual std::vector<Ref<IVariableSymbol>> EnumVariables() { return {}; }
    // Those of the class, then those of its ancestors.
    virtual std::vector<Ref<IRoutineSymbol>> EnumRoutines() { return {}; }
    virtual std::vector<Ref<IRoutineSymbol>> EnumFunctionsByName(std::string_view) { return {}; }
    virtual Ref<IRoutineSymbol> FindEvent(std::string_view) { return {}; }
};

// A painter's service that knows all types. Null: there is no such type.
class ISymbolServer {
public:
    virtual Ref<ITypeSymbol> GetTypeByName(std::string_view) = 0;
    virtual Ref<ITypeSymbol> GetTypeByRef(ClassRef) = 0; // such as vmGetAncestorClass gives

protected:
    ~ISymbolServer() = default;
};
