#include "platform/values/AttributeSet.h"

#include <algorithm>

static constexpr std::size_t fewAttributes = 16; // are found faster one after the other

std::size_t AttributeSet::Find(std::string_view name) const
{
    if (attributes.size() > fewAttributes) {
        auto const place = places.find(std::string(name));
        return place == places.end() ? attributes.size() : place->second;
    }
    return static_cast<std::size_t>(
        std::ranges::find(attributes, name, &Attribute::name) - attributes.begin());
}

std::optional<std::string_view> AttributeSet::Get(std::string_view name) const
{
    auto const place = Find(name);
    return place == attributes.size() ? std::nullopt
                                      : std::optional<std::string_view>(attributes[place].value);
}

void AttributeSet::Set(std::string_view name, std::string_view value)
{
    auto const place = Find(name);
    if (place < attributes.size()) {
        attributes[place].value = value;
        return;
    }
    attributes.push_back({ std::string(name), std::string(value) });
    if (attributes.size() > fewAttributes)
        for (auto next = places.size(); next < attributes.size(); ++next)
            places.emplace(attributes[next].name, next);
}

bool AttributeSet::Remove(std::string_view name)
{
    auto const place = Find(name);
    if (place == attributes.size())
        return false;
    attributes.erase(attributes.begin() + static_cast<std::ptrdiff_t>(place));
    places.clear();
    if (attributes.size() > fewAttributes)
        for (std::size_t next = 0; next < attributes.size(); ++next)
            places.emplace(attributes[next].name, next);
    return true;
}
