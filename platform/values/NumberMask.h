#pragma once

#include "platform/values/InputMask.h"

// A number keeps to the digits that its form has room for, such as "$###,##0.00" or "##0%", and gets that
// form when it is complete. An empty form takes any number.
class NumberMask final : public MaskedTyping {
public:
    explicit NumberMask(InputMask const&);

    std::string Shown(std::string_view value) const override;
    std::string Finished(std::string_view text) const override;
    std::string ValueOf(std::string_view text) const override;
    std::optional<double> NumberIn(std::string_view text) const; // none: it is no number

    std::optional<MaskedText> Type(MaskedText, char) const override;
    std::optional<MaskedText> Paste(MaskedText, std::string_view) const override;
    MaskedText Clear(MaskedText, std::size_t end) const override;
    MaskedText Spin(MaskedText, int steps) const override;

private:
    bool IsBegun(std::string_view text) const; // and may become a number
    bool HasRoomFor(std::string_view number) const;
    bool HasDecimalComma(std::string_view text) const;
    std::string InForm(std::string const& number) const;

    std::string const form, range;
    double const increment;
    bool const isStored;
};
