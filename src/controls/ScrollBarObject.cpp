/*
 * Keeps the thickness of a scroll bar and its StdHeight in agreement: turning StdHeight on sets
 * the system's thickness, and a thickness that differs from that turns it off. Thickness means the
 * width of an upright bar and the height of a lying one.
 */
#include "controls/ScrollBarObject.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"

void ScrollBarObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    bool const isUpright = GetTypeCode() == SystemType::VScrollBar;
    auto const thickness = isUpright ? Property::Width : Property::Height;
    int const standard = isUpright
        ? vmConvertUnits(GetSystemMetrics(SM_CXVSCROLL), UnitCode::PixelsToUnitsAcross)
        : vmConvertUnits(GetSystemMetrics(SM_CYHSCROLL), UnitCode::PixelsToUnitsDown);
    auto const property = variable.GetProperty();
    if (property == Property::StdHeight && GetPropertyLong(property))
        SetPropertyLong(thickness, standard);
    if (property == thickness && GetPropertyLong(property) != standard)
        SetPropertyLong(Property::StdHeight, false);
}
