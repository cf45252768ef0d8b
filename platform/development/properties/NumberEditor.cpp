/*
 * Checks a typed number and gives back either its text, written anew from the parsed number, or
 * the reason why it is refused. The factory takes the real editor for the data type double and
 * otherwise the whole one with its limits; both use the same plain edit field.
 */
#include "platform/CodePage.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"

#include <limits>

namespace {

constexpr ValueEditor::Field numberField { .className = "Edit", .style = ES_AUTOHSCROLL };

class WholeNumberEditor final : public ValueEditor {
public:
    WholeNumberEditor(std::int64_t min, std::int64_t max, bool canBeEmpty)
        : least(min)
        , most(max)
        , isOptional(canBeEmpty)
    {
    }
    Field GetField() const override { return numberField; }
    Reading Read(std::string const& typed) const override
    {
        // Has to come before the parsing, which leads to a refusal of empty text.
        if (typed.empty() && isOptional)
            return { typed };
        auto const number = ParseInteger(typed);
        if (typed.empty() || !number.whole)
            return { {}, FormatText("\"%s\" is no whole number.", typed) };
        // Both limits are themselves allowed.
        if (number.value < least || number.value > most)
            return { {}, FormatText("%s does not lie between %ld and %ld.", typed, least, most) };
        return { std::to_string(number.value) };
    }

private:
    std::int64_t const least, most;
    bool const isOptional;
};

class RealNumberEditor final : public ValueEditor {
public:
    Field GetField() const override { return numberField; }
    Reading Read(std::string const& typed) const override
    {
        auto const number = ParseDouble(typed);
        if (typed.empty() || !number.whole)
            return { {}, FormatText("\"%s\" is no number.", typed) };
        return { vmFormatNumber(number.value, "[GENERAL]") };
    }
};

}

std::unique_ptr<ValueEditor> MakeNumberEditor(EntryDescriptor const& descriptor)
{
    if (SameName(descriptor.Get("DataType"), "double"))
        return std::make_unique<RealNumberEditor>();
    using Limits = std::numeric_limits<std::int32_t>;
    // The lower limit stands in a descriptor nested in Extra, the upper one in the outer
    // descriptor.
    EntryDescriptor const extra { std::string(descriptor.Get("Extra")) };
    // Max=100 alone gives 0 to 100, Min=5 alone gives 5 to 2147483647, and neither gives the full
    // range of 32 bits.
    return std::make_unique<WholeNumberEditor>(
        extra.GetNumber("Min", descriptor.Has("Max") ? 0 : Limits::min()), // what is counted has an upper end
        descriptor.GetNumber("Max", Limits::max()), SameName(descriptor.Get("Optional"), "True"));
}
