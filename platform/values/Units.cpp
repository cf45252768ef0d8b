/*
 * Converts lengths between units and pixels, points and pixels, and units and the inches or
 * centimetres a person reads. Whole numbers are scaled directly; measures arrive as text, are
 * parsed to a double, scaled by way of inches, rounded and formatted again.
 */
#include "platform/values/Units.h"

#include "platform/drawing/DeviceContext.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace {
constexpr int pixelsPerInch = 96, pointsPerInch = 72;
constexpr double centimetresPerInch = 2.54;
}

int vmConvertUnits(int value, UnitCode code)
{
    using Unit = std::numeric_limits<std::int16_t>;
    // Division cuts towards zero, so 7 units are 1 pixel. Any other code counts as pixels to
    // units.
    if (code == UnitCode::UnitsToPixelsAcross || code == UnitCode::UnitsToPixelsDown)
        return std::clamp<int>(value, Unit::min(), Unit::max()) / unitsPerPixel;
    // Whole pixels at the limits too, or a window as large as can be would shrink with every save.
    return std::clamp(value, Unit::min() / unitsPerPixel, Unit::max() / unitsPerPixel) * unitsPerPixel;
}

// Multiplying comes before dividing: 9 points give 864 / 72 = 12 pixels.
int vmPointsToPixels(int points) { return MulDiv(points, pixelsPerInch, pointsPerInch); }

int vmPixelsToPoints(int pixels) { return MulDiv(pixels, pointsPerInch, pixelsPerInch); }

std::string vmConvertMeasure(std::string_view text, Measure measure)
{
    constexpr double unitsPerInch = unitsPerPixel * pixelsPerInch;
    auto const number = ParseDouble(text).value;
    // Three decimals are enough for the way back: 1 unit is 1/384 inch, shown as 0.003, and 0.003
    // * 384 = 1.152 rounds to 1.
    auto const toThousandths
        = [](double value) { return vmFormatNumber(std::round(value * 1000) / 1000, "[GENERAL]"); };
    auto const toUnits = [](double value) { return vmFormatNumber(std::round(value), "[GENERAL]"); };
    switch (measure) {
    case Measure::UnitsToInches:
        return toThousandths(number / unitsPerInch);
    case Measure::UnitsToCentimetres:
        return toThousandths(number / unitsPerInch * centimetresPerInch);
    case Measure::InchesToUnits:
        return toUnits(number * unitsPerInch);
    case Measure::CentimetresToUnits:
        return toUnits(number * unitsPerInch / centimetresPerInch);
    }
    return {};
}
