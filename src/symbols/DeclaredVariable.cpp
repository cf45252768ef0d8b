#include "symbols/DeclaredVariable.h"

#include "symbols/ClassTypeSymbol.h"

DeclaredVariable::DeclaredVariable(Ref<ClassTypeSymbol> const& scope, ClassRef declaredType, bool array,
    std::string_view declaredName, AttributeSet given)
    : owner(scope)
    , type(declaredType)
    , isArray(array)
    , name(declaredName)
    , marks(std::move(given))
{
}

bool DeclaredVariable::SetName(std::string_view newName)
{
    auto const symbol = owner.lock();
    if (symbol && !symbol->RenameVariable(*this, newName))
        return false;
    name = newName;
    return true;
}

Ref<ITypeSymbol> DeclaredVariable::GetType() const
{
    auto const symbol = owner.lock();
    return symbol ? symbol->GetMemberType(type, isArray) : nullptr;
}

Ref<ITypeSymbol> DeclaredVariable::GetOwner() const { return owner.lock(); }

ServiceRegistry* DeclaredVariable::GetServices() const
{
    auto const symbol = owner.lock();
    return symbol ? symbol->GetServices() : nullptr;
}

void DeclaredVariable::TellListeners()
{
    if (auto const symbol = owner.lock())
        symbol->TellListeners(*this);
}
