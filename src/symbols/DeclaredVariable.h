/*
 * Holds a declaration as constant values that are taken over once, in the constructor, so another
 * declaration needs another object. The type alone is worked out on request: the owning class
 * symbol makes it from the class reference and the array flag.
 */
#pragma once

#include "platform/development/Symbols.h"

class ClassTypeSymbol;

// What a developer declared, and only the declaration changes: a variable of a class or an argument.
class DeclaredVariable final : public IVariableSymbol {
public:
    DeclaredVariable(Ref<ClassTypeSymbol> const& scope, ClassRef type, bool isArray, std::string name,
        AttributeSet marks, std::string value = {});

    std::string GetName() const override { return name; }
    Ref<ITypeSymbol> GetType() const override;
    Ref<ITypeSymbol> GetOwner() const override;
    std::string GetValueText() const override { return text; }

    AttributeSet const& GetAttributes() const override { return marks; }
    bool SetAttribute(std::string_view, std::string_view) override { return false; }
    bool RemoveAttribute(std::string_view) override { return false; }

private:
    // Weak, so that whoever keeps a variable does not keep the class alive with it.
    std::weak_ptr<ClassTypeSymbol> const owner;
    ClassRef const type;
    bool const isArray;
    std::string const name, text;
    AttributeSet const marks;
};
