#pragma once

#include "platform/catalogue/Catalogue.h"
#include "platform/values/Value.h"

#include <string>
#include <string_view>
#include <vector>

// What the texts for a Gridsheet reach: a running one, one that is painted, one that is read. Names ignore
// case; the empty one is the Gridsheet itself.
class GridsheetAccess {
public:
    struct Object {
        std::string name, band; // a band lies in none
        TypeCode type = 0;
    };
    struct Column {
        std::string name, type; // "char(20)", "long"
    };

    virtual std::vector<Object>
    Objects() const = 0; // bands from above, each before its objects, back to front
    virtual std::vector<Column> Columns() const = 0; // of the SELECT; none without a database

    virtual Value Get(std::string_view object, PropertyWord) const = 0;
    virtual void Set(std::string_view object, PropertyWord, Value const&) = 0;
    virtual void Create(Object const&) = 0; // in front of the others
    virtual void Destroy(std::string_view object) = 0;

protected:
    ~GridsheetAccess() = default;
};

constexpr std::string_view headingEnd = "_t"; // a heading or label is named after its column
