#pragma once

#include <compare>
#include <string>
#include <string_view>

// A number with exactly the decimal digits it was written with. Equal numbers have equal texts: "1.50"
// is 1.5.
class Decimal {
public:
    Decimal() = default;
    explicit Decimal(std::string_view); // as much of the text as is a number; 0 when there is none
    static Decimal FromReal(float); // the shortest digits that mean this real: 1.1, not 1.10000002

    std::string const& Text() const { return text; }
    float Real() const;
    double Double() const;

    friend Decimal operator-(Decimal const&);
    friend Decimal operator+(Decimal const&, Decimal const&);
    friend bool operator==(Decimal const&, Decimal const&) = default;
    friend std::strong_ordering operator<=>(Decimal const&, Decimal const&);

private:
    std::string text = "0"; // no exponent, no needless zeros
};
