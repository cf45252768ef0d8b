#pragma once

#include "symbols/VariableSymbol.h"

class ClassTypeSymbol;

// A property of a class. It is made when somebody asks for it: the class symbol holds the value, the
// catalogue all the rest.
class PropertyVariable final : public VariableSymbol {
public:
    PropertyVariable(Ref<ClassTypeSymbol> const&, PropertyRow const&);

    std::string GetName() const override { return std::string(row.name); }
    PropertyWord GetProperty() const override { return row.word; }
    Ref<ITypeSymbol> GetType() const override;
    Ref<ITypeSymbol> GetOwner() const override;
    std::string GetValueText() const override;
    bool IsSameAs(VariableSymbol const&) const override;

private:
    AttributeSet const& GivenAttributes() const override;
    TypeCode GetTypeCode() const override { return row.type; }
    ServiceRegistry* GetServices() const override;
    void StoreValueText(std::string_view) override;
    void TellListeners() override;

    std::weak_ptr<ClassTypeSymbol> const owner;
    PropertyRow const& row;
};
