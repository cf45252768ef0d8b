/*
 * Takes the default size that the catalogue gives for a kind of control, turns it into pixels and
 * then into units, and sets it as properties. The object must have its font already, as dialog
 * units are measured by its letters.
 */
#include "controls/DefaultSize.h"

#include "controls/ControlObject.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"

namespace {

int Pixels(DefaultSize const& size, int unitsPerCharacter, int characterPixels)
{
    switch (size.unit) {
    case SizeUnit::dialogUnit:
        // Half a divisor is added to round to the nearest pixel: 14 units of 8 to a letter 13
        // pixels high are (182 + 4) / 8 = 23.
        return (characterPixels * size.count + unitsPerCharacter / 2) / unitsPerCharacter;
    case SizeUnit::systemMetric:
        return GetSystemMetrics(size.metric) * size.count / size.divisor;
    default:
        return size.count;
    }
}

}

void ApplyDefaultSize(ControlObject& object)
{
    auto const* const kind = FindSystemClass(object.GetTypeCode());
    auto const letters = GetTextMetrics(ControlFont(object.GetAttributes().font));
    int const height = vmConvertUnits(Pixels(kind->height, 8, letters.height), UnitCode::PixelsToUnitsDown);
    int const width
        = vmConvertUnits(Pixels(kind->width, 4, letters.averageWidth + 1), UnitCode::PixelsToUnitsAcross);
    // A line takes the size as its end point.
    bool const isLine = object.GetTypeCode() == SystemType::Line;
    object.SetPropertyLong(isLine ? Property::EndY : Property::Height, height);
    object.SetPropertyLong(isLine ? Property::EndX : Property::Width, width);
}
