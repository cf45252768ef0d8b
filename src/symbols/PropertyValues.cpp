/*
 * Keeps changed properties in a vector sorted by field number, and finds, inserts and erases by
 * binary search. Add in the header appends without a search, so its callers must go by ascending
 * field number.
 */
#include "symbols/PropertyValues.h"

#include <algorithm>

std::vector<PropertyValues::Changed>::const_iterator PropertyValues::Place(PropertyRow const& property) const
{
    return std::ranges::lower_bound(
        values, property.field, {}, [](Changed const& changed) { return changed.property->field; });
}

std::string const* PropertyValues::Find(PropertyRow const& property) const
{
    auto const place = Place(property);
    // The row is compared by address, so a copy of a catalogue row finds nothing.
    return place != end() && place->property == &property ? &place->text : nullptr;
}

void PropertyValues::Set(PropertyRow const& property, std::string_view text)
{
    // Place gives a const iterator; its distance from the start makes a writable one.
    auto const place = values.begin() + (Place(property) - values.cbegin());
    if (place != end() && place->property == &property)
        place->text = text;
    else
        values.insert(place, { &property, std::string(text) });
}

void PropertyValues::Remove(PropertyRow const& property)
{
    auto const place = Place(property);
    if (place != end() && place->property == &property)
        values.erase(place);
}
