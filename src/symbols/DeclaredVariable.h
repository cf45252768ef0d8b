#pragma once

#include "symbols/VariableSymbol.h"

class ClassTypeSymbol;

// A variable that a developer declared: of a class, or an argument or local variable of a script.
class DeclaredVariable final : public VariableSymbol {
public:
    DeclaredVariable(Ref<ClassTypeSymbol> const& scope, ClassRef type, bool isArray, std::string_view name,
        AttributeSet marks = {});

    std::string GetName() const override { return name; }
    bool SetName(std::string_view); // false: the class has a variable of that name
    Ref<ITypeSymbol> GetType() const override;
    Ref<ITypeSymbol> GetOwner() const override;
    std::string GetValueText() const override { return text; }

private:
    AttributeSet const& GivenAttributes() const override { return marks; }
    TypeCode GetTypeCode() const override { return type.cls; }
    ServiceRegistry* GetServices() const override;
    void StoreValueText(std::string_view value) override { text = value; }
    void TellListeners() override;

    std::weak_ptr<ClassTypeSymbol> const owner;
    ClassRef const type;
    bool const isArray;
    std::string name, text;
    AttributeSet const marks;
};
