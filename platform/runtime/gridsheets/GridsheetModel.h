#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/source/GridsheetAccess.h"

#include <map>

// A Gridsheet that is nothing but the values of its properties.
class GridsheetModel final : public GridsheetAccess {
public:
    GridsheetModel() = default;
    // With the values that the classes of its blocks have. Without them each has those of its kind.
    explicit GridsheetModel(AttributeBlock const& gridsheet);

    std::vector<Object> Objects() const override;
    std::vector<Column> Columns() const override { return columns; }
    Value Get(std::string_view object, PropertyWord) const override;
    void Set(std::string_view object, PropertyWord, Value const&) override;
    void Create(Object const&) override;
    void Destroy(std::string_view object) override;

    AttributeBlock Block(Runtime*) const; // as it is shown
    std::string Source(std::string_view name) const; // the text of its library entry

    std::vector<Column> columns;

private:
    using Values = std::map<PropertyWord, Value>;
    struct Item {
        Object object;
        Values values; // that differ from those of the kind
    };
    using Items = std::vector<Item>;

    Item const* Find(std::string_view name) const;
    void Add(AttributeBlock const&, std::string const& band);

    Items items { { { {}, {}, SystemType::GridsheetObject },
        {} } }; // first the Gridsheet itself, then bands with their objects
};
