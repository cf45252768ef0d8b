#include "symbols/PropertyVariable.h"

#include "symbols/ClassTypeSymbol.h"
#include "symbols/Marks.h"
#include "symbols/SymbolAttributeServer.h"

PropertyVariable::PropertyVariable(Ref<ClassTypeSymbol> const& symbol, PropertyRow const& property)
    : owner(symbol)
    , row(property)
{
}

Ref<ITypeSymbol> PropertyVariable::GetType() const
{
    auto const symbol = owner.lock();
    return symbol ? symbol->GetMemberType(systemClass(row.type), row.isList) : nullptr;
}

Ref<ITypeSymbol> PropertyVariable::GetOwner() const { return owner.lock(); }

std::string PropertyVariable::GetValueText() const
{
    auto const symbol = owner.lock();
    return std::string(symbol ? symbol->GetValueText(row) : row.defaultText);
}

bool PropertyVariable::IsSameAs(VariableSymbol const& other) const
{
    auto const* const property = dynamic_cast<PropertyVariable const*>(&other);
    return property && &property->row == &row && !owner.owner_before(property->owner)
        && !property->owner.owner_before(owner);
}

AttributeSet const& PropertyVariable::GivenAttributes() const
{
    static AttributeSet const common = [] {
        AttributeSet given;
        given.Set(Mark::ScopeQualifier, MarkValue::Field);
        given.Set(Mark::IsInherited, MarkValue::True);
        given.Set(Mark::AccessQualifier, MarkValue::Public);
        return given;
    }();
    return common;
}

ServiceRegistry* PropertyVariable::GetServices() const
{
    auto const symbol = owner.lock();
    return symbol ? symbol->GetServices() : nullptr;
}

void PropertyVariable::StoreValueText(std::string_view text)
{
    if (auto const symbol = owner.lock())
        symbol->StoreValueText(row, text);
}

void PropertyVariable::TellListeners()
{
    if (auto const symbol = owner.lock())
        symbol->TellListeners(*this);
}
