#include "platform/development/properties/ShownObjects.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"

#include <algorithm>
#include <set>

std::vector<PropertyRow const*> ShownObjects::CommonProperties(Runtime& runtime) const
{
    std::set<TypeCode> types;
    for (auto const& symbol : symbols)
        types.insert(vmGetSystemType(runtime, symbol->GetTypeRef()));
    if (types.empty() || types.contains(SystemType::VisualControl)) // the class of one is missing
        return {};

    std::vector<PropertyRow const*> common;
    for (auto const* row : PropertiesOf(*types.begin())) {
        auto const hasIt = [&](TypeCode type) {
            auto const* const other = FindProperty(type, row->name);
            return other && other->type == row->type && other->isList == row->isList && !other->group.empty();
        };
        if (row && std::ranges::all_of(types, hasIt))
            common.push_back(row);
    }
    return common;
}

std::optional<std::string> ShownObjects::GetValue(PropertyWord property) const
{
    if (symbols.empty())
        return {};
    std::string const common(symbols.front()->GetPropertyText(property));
    auto const isCommon = [&](auto const& symbol) { return symbol->GetPropertyText(property) == common; };
    return std::ranges::all_of(symbols, isCommon) ? std::optional(common) : std::nullopt;
}

void ShownObjects::SetValue(std::string_view property, std::string_view value) const
{
    for (auto const& symbol : std::vector(symbols)) // others may be shown in answer to it
        if (auto const variable = symbol->FindVariable(property))
            variable->SetValueText(value);
}
