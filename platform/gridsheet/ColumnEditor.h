#pragma once

#include "platform/runtime/AttributeBlock.h"
#include "platform/windows/controls/CellContent.h"

// How the current cell of a column is typed or chosen.
class ColumnEditor final : public CellContent {
public:
    explicit ColumnEditor(AttributeBlock const& column);

    Field GetField() const override { return field; }

    std::string TextOf(std::string const& value) const; // by the code table
    std::string ValueOf(std::string const& text) const;

private:
    Field field;
};
