#pragma once

#include "platform/values/InputMask.h"

#include <cstdint>
#include <vector>

// A text has a place for each character: "##-##" shows "12-3 ". One with more letters or digits than places
// is seen as it is, and refused.
class TextMask : public MaskedTyping {
public:
    explicit TextMask(InputMask const&);

    std::string Shown(std::string_view value) const override;
    std::string ValueOf(std::string_view text) const override;
    std::string Refusal(std::string_view text) const override;

    std::optional<MaskedText> Type(MaskedText, std::string_view character) const override;
    std::optional<MaskedText> Paste(MaskedText, std::string_view) const override;
    MaskedText Clear(MaskedText, std::size_t end) const override;
    MaskedText Back(MaskedText) const override;
    MaskedText Delete(MaskedText) const override;
    std::size_t End(std::string_view text) const override;
    bool IsFilled(MaskedText const&) const override;

protected:
    enum class Takes : std::uint8_t { nothing, digit, alphanumeric, upper, lower, any };
    struct Place {
        Takes takes = Takes::nothing;
        std::string blank = " "; // or the sign that always stands here
        char part = 0; // of a date: its letter, and 'n' for minutes. Of a text: 'x'

        bool IsSign() const { return takes == Takes::nothing; }
    };
    explicit TextMask(std::vector<Place>);

    bool HasShape(std::string_view text) const; // it has a character for each place, as the mask shows it
    std::string Blank(std::size_t from = 0) const;
    std::size_t NextOpen(std::size_t from) const;
    std::size_t EndOfPart(std::size_t place) const; // in which the character before it stands
    MaskedText EndPart(MaskedText) const;
    std::optional<MaskedText> TypeWhereItFits(MaskedText, std::string_view typed) const;

    // A character may have two bytes.
    static std::size_t PlaceOfCaret(MaskedText const&);
    static std::size_t CaretAt(std::string_view text, std::size_t place);

    std::vector<Place> const places;

private:
    static std::vector<Place> PlacesIn(std::string_view mask);
    bool HasRoomFor(std::string_view text) const; // for its letters and digits
    bool EndsPart(std::size_t place, std::string_view typed) const;
    // The character as the place keeps it; none when it does not belong there.
    static std::optional<std::string> Taken(Place const&, std::string_view typed);
};
