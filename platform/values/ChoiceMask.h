#pragma once

#include "platform/values/InputMask.h"

// One of the texts of a code table.
class ChoiceMask final : public MaskedTyping {
public:
    explicit ChoiceMask(InputMask const&);

    std::string Shown(std::string_view value) const override;
    std::string Finished(std::string_view text) const override { return std::string(text); }
    std::string ValueOf(std::string_view text) const override;

    std::span<CodeEntry const> Choices() const override { return choices; }
    std::optional<MaskedText> Type(MaskedText, std::string_view) const override { return {}; }
    std::optional<MaskedText> Paste(MaskedText, std::string_view) const override;
    MaskedText Clear(MaskedText now, std::size_t) const override { return now; }
    MaskedText Spin(MaskedText, int steps) const override;

private:
    std::vector<CodeEntry> const choices;
};
