#pragma once

#include "platform/values/InputMask.h"

// A number gets its form, such as "$###,##0.00" or "##0%", when it is complete. One with more digits than
// that has places for is seen whole, and refused where nothing else says which numbers are taken. An empty
// form takes any number.
class NumberMask final : public MaskedTyping {
public:
    explicit NumberMask(InputMask const&);

    std::string Shown(std::string_view value) const override;
    std::string Finished(std::string_view text) const override;
    std::string Rounded(std::string_view value) const; // to its places, for whoever only looks at it
    std::string ValueOf(std::string_view text) const override;
    std::string Refusal(std::string_view text) const override;
    std::optional<double> NumberIn(std::string_view text) const; // none: it is no number

    std::optional<MaskedText> Type(MaskedText, std::string_view character) const override;
    MaskedText Clear(MaskedText, std::size_t end) const override;
    MaskedText Spin(MaskedText, int steps) const override;

private:
    bool HasRoomFor(std::string_view number) const;
    bool HasDecimalComma(std::string_view text) const;
    static std::string InForm(std::string const& number, std::string form);
    std::string Whole(std::string const& number) const;

    std::string const form, range;
    double const increment;
};
