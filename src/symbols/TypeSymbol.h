/*
 * Holds what type symbols have in common, a set of attributes and the listeners, and adds the
 * kinds for built-in types and for arrays. Setting or removing an attribute changes the set alone;
 * no listener is called here.
 */
#pragma once

#include "platform/Listeners.h"
#include "platform/development/Symbols.h"

// A type of the language: a class, an array, or one that the language brings with it.
class TypeSymbol : public ITypeSymbol {
public:
    // Symbols are shared by pointer, and a copy would have attributes and listeners of its own.
    TypeSymbol(TypeSymbol const&) = delete;
    TypeSymbol& operator=(TypeSymbol const&) = delete;

    AttributeSet const& GetAttributes() const override { return attributes; }
    bool SetAttribute(std::string_view name, std::string_view value) override
    {
        attributes.Set(name, value);
        return true;
    }
    bool RemoveAttribute(std::string_view name) override { return attributes.Remove(name); }

    void Advise(IValueListener& listener) override { listeners.Add(listener); }
    void Unadvise(IValueListener& listener) override { listeners.Remove(listener); }

protected:
    TypeSymbol() = default;

    AttributeSet attributes;
    Listeners<IValueListener> listeners;
};

// A simple or enumerated type.
class BuiltInTypeSymbol final : public TypeSymbol {
public:
    explicit BuiltInTypeSymbol(TypeCode type)
        : code(type)
    {
    }
    std::string GetName() const override { return std::string(SystemTypeName(code)); }
    // The same key under which SymbolAttributeServer keeps this symbol.
    ClassRef GetTypeRef() const override { return systemClass(code); }
    // Void takes no attributes and answers false.
    bool SetAttribute(std::string_view name, std::string_view value) override
    {
        return code != SimpleType::Void && TypeSymbol::SetAttribute(name, value);
    }

private:
    TypeCode const code;
};

class ArrayTypeSymbol final : public TypeSymbol {
public:
    explicit ArrayTypeSymbol(Ref<ITypeSymbol> elementType)
        : element(std::move(elementType))
    {
    }
    // An array has no name of its own; what it consists of is told by its element type.
    std::string GetName() const override { return {}; }
    Ref<ITypeSymbol> GetElementType() const override { return element; }

private:
    Ref<ITypeSymbol> const element;
};
