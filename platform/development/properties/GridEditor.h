#pragma once

#include "platform/development/properties/ValueEditor.h"
#include "platform/values/Literals.h"

// A table of texts. Its value holds all cells, row by row, as properties write them.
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
    Row NewRow(std::string const& text) const; // that begins with it

    bool const canOnlyBeOrdered; // else rows come and go, too
    bool const hasRowNumbers;
    std::vector<Column> columns;

private:
    // How the value holds the cells: {"a","b"}, or {1,2}, or texts with their codes, a TAB 1/b TAB 2.
    struct Format {
        std::vector<std::string> (*read)(std::string_view);
        std::string (*write)(std::vector<std::string> const&);
    };
    Format format { ParseStringList, FormatStringList };
};
