#pragma once

#include "platform/development/Symbols.h"

class ClassTypeSymbol;
class ServiceRegistry;

// A property of a class. It is made when somebody asks for it: the class symbol holds the value, the
// catalogue all the rest. A change of the value is recorded, stored and told, and all that listeners change
// in answer to it is one undo step with it.
class PropertyVariable final
    : public IVariableSymbolEdit
    , public std::enable_shared_from_this<PropertyVariable> {
public:
    PropertyVariable(Ref<ClassTypeSymbol> const&, PropertyRow const&);
    PropertyVariable(PropertyVariable const&) = delete;
    PropertyVariable& operator=(PropertyVariable const&) = delete;

    std::string GetName() const override { return std::string(row.name); }
    PropertyWord GetProperty() const override { return row.word; }
    Ref<ITypeSymbol> GetType() const override;
    Ref<ITypeSymbol> GetOwner() const override;
    bool IsSameAs(PropertyVariable const&) const;

    std::string GetValueText() const override;
    std::optional<int> GetInt() const override;
    std::optional<int> GetLong() const override;
    void SetValueText(std::string_view) override;
    bool SetInt(int) override;
    bool SetLong(int) override;

    AttributeSet const& GetAttributes() const override;
    bool SetAttribute(std::string_view, std::string_view) override { return false; }
    bool RemoveAttribute(std::string_view) override { return false; }

private:
    bool SetNumber(TypeCode, int);

    std::weak_ptr<ClassTypeSymbol> const owner;
    PropertyRow const& row;
};
