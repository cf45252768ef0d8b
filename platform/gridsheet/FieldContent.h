#pragma once

#include "platform/database/RowSource.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/values/DateFormats.h"
#include "platform/windows/controls/CellContent.h"

// What a field of a Gridsheet shows of a value, and how a column is typed in: by its edit style, code table,
// mask and format, and by what the database tells about the column. It never changes; a field that learns
// more is another one.
class FieldContent final : public CellContent {
public:
    explicit FieldContent(AttributeBlock const& field, // stays as long as this
        RowSource::Column const& = {}, std::vector<Choice> const& read = {});
    FieldContent Over(RowSource::Column const&) const;
    FieldContent With(std::vector<Choice> const&) const; // that a drop-down Gridsheet has read

    Field GetField() const override;
    void Prepare(Window control) const override;

    std::string Shown(Value const&) const;
    std::string Typed(Value const&) const; // as it is typed: whole, and never hidden

    struct Reading {
        std::optional<Value> value; // a missing one when nothing was typed; dates are no texts yet
        std::string refusal; // why there is none: a sentence
    };
    // As it is typed or shown. A part of a date that its mask does not show is as it was.
    Reading Read(std::string const& text, Value const& former = {}) const;
    Reading ReadSought(std::string const& text) const; // texts in the table may be others than can be typed
    Value Stored(Value const& read, Value const& former = {}) const; // as the column writes it
    bool ShowsWhole(Value const&) const; // false: its mask has no place for some of it

    bool IsOn(std::uint16_t property) const; // of those that its control has
    std::optional<DateTimeKind> DateKind() const; // none: its values are no dates or times
    int CodeOf(Value const&) const; // which of the choices it is, from 0; -1: none
    Value ValueOf(Choice const&) const;
    Value Sample() const; // what it shows while there are no rows

    AttributeBlock const& field;
    GridsheetFieldExtension const& look;

private:
    std::string General(Value const&) const;
    std::string InMask(InputMask const&, Value const&) const;
    std::optional<DateTime> DateOf(Value const&) const; // none: it is no date
    std::string FormatOf(DateTime const&) const; // of its own
    // That days are typed in
    std::string const& DateFormat() const { return format.empty() ? column.dateForm : format; }
    std::string Formatted(Value const&, std::string_view format) const;
    std::string WithoutMask(std::string const& typed, Value const& former) const;
    Reading ReadAny(std::string const&, Value const& former) const; // not only what its list has
    Reading ReadNumber(std::string const&) const;
    Reading NumberInColumn(std::string const& number, std::string const& typed) const;
    Reading ReadDate(std::string const&, MaskType, Value const& former) const;
    Reading ReadMaskedDate(std::string const&, DateTime const& former) const;
    std::string FormerText(Value const&) const; // as which a new one is written
    int Limit() const; // characters; 0: any number

    RowSource::Column column;
    MaskType type = MaskType::string; // of the values
    MaskType stored = MaskType::string; // of the column, when it has become one of dates or times
    bool isNumber = false;
    std::optional<int> decimals; // that the column takes; none: any number
    AttributeBlock control; // that the current cell is
    std::string format; // empty: the general one
    std::optional<InputMask> shownMask, mask; // of the control, and for what is typed
};

std::string WhyNoChoice(std::string const& text); // a sentence

std::string PlainText(Value const&); // empty for a missing one
