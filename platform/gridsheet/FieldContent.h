#pragma once

#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/controls/CellContent.h"

// What a field of a Gridsheet shows of a value, and how a column is typed in: by its edit style, code table,
// mask and format.
class FieldContent final : public CellContent {
public:
    explicit FieldContent(AttributeBlock const& field); // stays as long as this

    Field GetField() const override;
    void Prepare(Window control) const override;

    std::string Shown(Value const&) const;
    std::string Typed(Value const&) const; // in the control: without a format, and never hidden

    struct Reading {
        std::optional<Value> value; // a missing one when nothing was typed
        std::string refusal; // why there is none: a sentence
    };
    Reading Read(std::string const& typed) const;
    Reading ReadValue(std::string const& text) const; // as code tables have it

    bool IsOn(std::uint16_t property) const; // of those that its control has
    int CodeOf(Value const&) const; // which entry of the code table it is, from 0; -1: none
    Value Sample() const; // what it shows while there are no rows

    AttributeBlock const& field;
    GridsheetFieldExtension const& look;

private:
    std::string Formatted(Value const&, std::string_view format) const;

    MaskType type = MaskType::string; // of the values
    AttributeBlock control; // that the current cell is
    std::optional<InputMask> mask; // of the control
};

std::string PlainText(Value const&); // empty for a missing one
