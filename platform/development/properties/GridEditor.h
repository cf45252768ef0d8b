#pragma once

#include "platform/development/properties/ValueEditor.h"

// A table of texts. Its value is the list of all cells, row by row, as properties write lists: {"a","1"}.
class GridEditor final : public ValueEditor {
public:
    using Row = std::vector<std::string>;
    struct Column {
        std::string caption;
        std::unique_ptr<ValueEditor> editor;
    };

    explicit GridEditor(EntryDescriptor const&);

    GridEditor const* AsGrid() const override { return this; }

    std::vector<Row> Split(std::string const& value) const;
    std::string Join(std::vector<Row> const&) const;

    bool canOnlyBeOrdered = false; // else rows come and go, too
    std::vector<Column> columns;

private:
    bool hasNumbers = false; // {1,2}
};
