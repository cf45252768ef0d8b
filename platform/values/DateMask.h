#pragma once

#include "platform/values/TextMask.h"

#include <map>

// A date has a place for each character, too. Its parts are typed one after the other, each ended by a sign
// or by its last digit: "1/2/2027" under "dd/mm/yyyy". Whoever types "Feb 1", "2027-02-01" or "9:30 pm" where
// the mask has no such places sees it as he types it, until it is finished.
class DateMask final : public TextMask {
public:
    explicit DateMask(InputMask const&);

    std::string Shown(std::string_view value) const override;
    std::string TextOf(DateTime const&) const;
    // However it is written. What the mask has no place for is as it was. None: it is no whole date, or the
    // mask has no place for some of it.
    std::optional<DateTime> Read(std::string_view text, DateTime const& former = {}) const;
    std::string Refusal(std::string_view text) const override;

    std::optional<MaskedText> Type(MaskedText, std::string_view character) const override;
    std::optional<MaskedText> Paste(MaskedText, std::string_view) const override;
    MaskedText Back(MaskedText) const override;
    MaskedText Spin(MaskedText, int steps) const override;

private:
    using Parts = std::map<char, std::string>; // by their letters in the mask

    std::optional<DateTime> DateIn(std::string_view text, DateTime const& former = {}) const; // in its places
    std::optional<DateTime> ReadInOrder(std::string_view text, DateTime const& former) const;
    static std::vector<Place> PlacesIn(MaskType, std::string_view form);
    bool MayMeanOther(std::string_view text) const;
    std::optional<MaskedText> TypeInPlace(MaskedText const&, std::string_view typed) const;
    MaskedText SpinPart(MaskedText, int steps) const;
    Parts PartsIn(std::string_view text) const;
    std::string InRange(std::string const& text) const;

    DateTimeKind const kind;
    std::string const form, range;
    int const increment;
};
