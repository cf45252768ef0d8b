/*
 * Builds, at compile time, one constant table with a row for each property that a class lists
 * under a nonzero field number. The property texts come from the same include as Property::Word,
 * so a class's property word is also the index of its text. JoinProperty lays the differences of
 * the class over that text. One walk over the classes first counts the rows and then fills them,
 * and the assertions at the end check the finished table.
 */
#pragma once

#include "platform/catalogue/SystemClasses.h"

#include <algorithm>
#include <array>

// The properties of all classes: the list of properties joined with what each class says, for Catalogue.cpp
// alone.

// A row of the list of properties.
struct PropertyText {
    std::string_view name;
    TypeCode type;
    std::string_view group = {};
    std::uint8_t place = 0;
    // A property that gives no label is shown under its name.
    std::string_view help = {}, editor = {}, label = name;
};
constexpr PropertyText properties[] = {
#define PROPERTY(word, ...) { #word, __VA_ARGS__ },
#include "platform/catalogue/Properties.inc"
#undef PROPERTY
};

constexpr PropertyRow JoinProperty(ClassProperties const& owner, ClassProperty const& own)
{
    auto const& text = properties[own.property];
    auto const& difference = own.difference;
    PropertyRow row { owner.owner, own.field, own.property, text.name,
        difference.type ? difference.type : text.type, own.firstValue };
    row.help = difference.help.empty() ? text.help : difference.help;
    row.editor = text.editor;
    row.isList = difference.isList || own.firstValue == "{}";
    bool const isShown = !text.group.empty() && !difference.isHidden && !owner.difference.isHidden;
    // Group, place and label stay empty here, which keeps the property out of the list.
    if (!row.IsSaved() || !isShown)
        return row;
    // Group and place go together: a place given by the class counts only when the class names a
    // group too.
    bool const isElsewhere = !difference.group.empty();
    row.group = isElsewhere ? difference.group : text.group;
    row.place = isElsewhere ? difference.place : text.place;
    row.label = difference.label.empty() ? text.label : difference.label;
    return row;
}

// Field 0 is passed over. Counting and filling must both use this walk, or the array would not fit
// its rows.
template<class Visitor>
constexpr void EachClassProperty(Visitor visit)
{
    for (auto const& owner : Property::classProperties)
        for (auto const& own : owner.properties)
            if (own.field)
                visit(owner, own);
}

constexpr std::size_t propertyCount = [] {
    std::size_t count = 0;
    EachClassProperty([&](auto&, auto&) { ++count; });
    return count;
}();

constexpr auto propertyRows = [] {
    std::array<PropertyRow, propertyCount> rows;
    EachClassProperty(
        [&, next = rows.begin()](auto& owner, auto& own) mutable { *next++ = JoinProperty(owner, own); });
    return rows;
}();

// A row that is forgotten, or stands in the wrong place, does not compile.
constexpr bool IsBefore(PropertyRow const& a, PropertyRow const& b)
{
    return a.owner != b.owner ? a.owner < b.owner : a.field < b.field;
}
// Each row must be strictly greater than the one before it, so the same field twice in one class
// fails as well as a wrong order.
static_assert(std::ranges::adjacent_find(propertyRows, std::not_fn(IsBefore)) == propertyRows.end());
static_assert(
    [] {
        std::array<bool, std::size(properties)> isOwned {};
        for (auto const& row : propertyRows)
            isOwned[row.word] = true;
        return std::ranges::count(isOwned, false) == 0;
    }(),
    "a property that no class has");
static_assert(
    std::ranges::none_of(properties, [](auto const& row) { return !row.group.empty() && row.help.empty(); }),
    "a property without help");
