#pragma once

#include <string>
#include <string_view>

enum class UnitCode { PixelsToUnitsAcross = 1, PixelsToUnitsDown, UnitsToPixelsAcross, UnitsToPixelsDown };

// Four units are one pixel, on both axes. Units stay within 16 bits, since saved objects keep them so.
int vmConvertUnits(int value, UnitCode);

constexpr int unitsPerPixel = 4;
constexpr int mostPixels = 32767 / unitsPerPixel; // that a property can say

// Past the limit of the numbers it goes on at the other one, so that the way back leads to the same length.
constexpr int AddUnits(int length, int more)
{
    return static_cast<int>(static_cast<unsigned>(length) + static_cast<unsigned>(more));
}
int vmPointsToPixels(int points); // at 96 pixels per inch
int vmPixelsToPoints(int pixels);

// Between the units of a Gridsheet, whole numbers, and the measures a person reads. Back and forth gives the
// same unit.
enum class Measure { UnitsToInches, UnitsToCentimetres, InchesToUnits, CentimetresToUnits };
std::string vmConvertMeasure(std::string_view, Measure);
