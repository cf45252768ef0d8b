/*
 * Answers for the type and the owner of a declared variable by way of its class symbol. That
 * symbol is held weakly: once it is gone both are null, while name, text and marks still answer.
 */
#include "symbols/DeclaredVariable.h"

#include "symbols/ClassTypeSymbol.h"

DeclaredVariable::DeclaredVariable(Ref<ClassTypeSymbol> const& scope, ClassRef declaredType, bool array,
    std::string declaredName, AttributeSet given, std::string value)
    : owner(scope)
    , type(declaredType)
    , isArray(array)
    , name(std::move(declaredName))
    , text(std::move(value))
    , marks(std::move(given))
{
}

Ref<ITypeSymbol> DeclaredVariable::GetType() const
{
    auto const symbol = owner.lock();
    return symbol ? symbol->GetMemberType(type, isArray) : nullptr;
}

Ref<ITypeSymbol> DeclaredVariable::GetOwner() const { return owner.lock(); }
