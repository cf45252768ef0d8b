#pragma once

#include "platform/catalogue/Catalogue.h"

#include <string>
#include <vector>

// The properties in which a class differs from its ancestor, by field number: few, so they are no map.
class PropertyValues {
public:
    struct Changed {
        PropertyRow const* property;
        std::string text;
    };

    std::string const* Find(PropertyRow const&) const;
    void Set(PropertyRow const&, std::string_view);
    void Add(PropertyRow const& last, std::string text) { values.push_back({ &last, std::move(text) }); }
    void Remove(PropertyRow const&);

    auto begin() const { return values.begin(); }
    auto end() const { return values.end(); }

private:
    std::vector<Changed>::const_iterator Place(PropertyRow const&) const;

    std::vector<Changed> values;
};
