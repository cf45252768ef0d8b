/*
 * Carries out the press of a create tool inside a painted Gridsheet. PlaceField finds the band and
 * settles whether the tool stays chosen; a column then goes to PlaceColumn, which asks which one,
 * makes the field and gives it a heading in a grid, while other objects are added directly to the
 * band. Either way the selection is cleared before anything is added.
 */
#include "surface/gridsheets/PlaceField.h"

#include "controls/GridRules.h"
#include "foundation/HeldObject.h"
#include "painted/BandPlaces.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/values/Units.h"
#include "platform/windows/Input.h"
#include "surface/adding/CreateCommands.h"
#include "surface/gridsheets/FieldDialogs.h"
#include "surface/gridsheets/NewFields.h"

namespace {

ControlObject* BandAt(PainterRecord const& painter, ControlObject const& gridsheet, Point surface)
{
    // The areas of the bands count from the Gridsheet's origin, so the point is moved there first.
    // A point in no band gives null.
    Point const place = surface - OriginOf(painter, gridsheet);
    for (auto const& band : gridsheet.GetChildren())
        if (AreaOfRows(*band).Contains(place))
            return band.get();
    return nullptr;
}

// Behind the last one of a grid, where there is always room.
int EndOfColumns(ControlObject const& band)
{
    // Columns at 8 with width 100 and at 116 with width 50 give 174, the furthest right edge and
    // the margin. Without columns it is the margin alone.
    constexpr int margin = 8;
    int end = margin;
    for (auto const& object : band.GetChildren())
        if (object->GetTypeCode() == SystemType::GridsheetColumn)
            end = std::max(end,
                object->GetPropertyLong(Property::X) + object->GetPropertyLong(Property::Width) + margin);
    return end;
}

// It lies in the rows, wherever the Gridsheet was clicked.
void PlaceColumn(PainterRecord& painter, ControlObject& gridsheet, ControlObject& detail, Point surface)
{
    HeldObject const held(painter.painterWindow);
    auto const column = ChooseColumn(painter, gridsheet);
    // The user may cancel, or the window may close while the list is open; in both cases the
    // painter is left as it is.
    if (!column || !held.HasWindow())
        return;
    constexpr int last = 999;
    // This one pointer decides the layout, the place and whether there is a heading. A grid
    // without a header band is thus treated like a free form.
    auto* const header = IsGrid(gridsheet) ? FindBand(gridsheet, "header") : nullptr;
    SelectionChange selection(painter);
    selection.Clear();
    NewFields fields(painter, gridsheet, header ? FieldLayout::grid : FieldLayout::free);
    Point const at = surface - OriginOf(painter, detail);
    // Keeps the whole line inside the band: with a height of 200 and a line of 76, a press at 180
    // is moved up to 124. A band lower than the line gives 0, as clamp needs an upper bound that
    // is not below the lower.
    int const height = fields.HeightOfLine(),
              lowest = std::max(detail.GetPropertyLong(Property::Height) - height, 0);
    Point const units = header
        ? Point { EndOfColumns(detail), 8 }
        : Point { vmConvertUnits(at.x, UnitCode::PixelsToUnitsAcross),
              std::clamp(vmConvertUnits(at.y, UnitCode::PixelsToUnitsDown), 0, lowest) };
    Rect const place = RectAt(units, { fields.WidthOf(*column), height });
    auto* const field = fields.AddColumn(*column, place, last);
    if (field && header)
        fields.AddHeading(*field, *header, place);
    if (!field)
        return;
    SelectOnly(painter, *field);
    // The field came in with 999 to stand behind the others; this turns that into a regular
    // number.
    RenumberTabOrder(detail);
}

}

bool TakesField(ControlObject const& gridsheet, CreateCommand const& command)
{
    return IsGrid(gridsheet) ? command.inGridsheet == SystemType::GridsheetColumn : command.inGridsheet != 0;
}

void PlaceField(PainterRecord& painter, ControlObject& gridsheet, CreateCommand const& command, Point surface)
{
    bool const isColumn = command.inGridsheet == SystemType::GridsheetColumn;
    // A column goes to the detail band wherever the press was, but anything else needs a band
    // under the pointer.
    auto* const band = isColumn ? FindBand(gridsheet, "detail") : BandAt(painter, gridsheet, surface);
    bool const fits = band && TakesField(gridsheet, command);
    // Holding Shift keeps the tool for the next press, but not after one that did not fit. This is
    // settled before the list of columns opens, while the key still belongs to the press.
    if (!fits || !IsDown(VK_SHIFT))
        painter.SetTool(CreateTool::none);
    if (!fits)
        return MessageBeep();
    if (isColumn)
        return PlaceColumn(painter, gridsheet, *band, painter.grid.Snap(surface));
    // Snapped on the surface before the band's origin is taken off, so objects in different bands
    // line up on the same grid.
    Point const place = painter.grid.Snap(surface) - OriginOf(painter, *band);
    SelectionChange selection(painter);
    selection.Clear();
    painter.currentObject = AddControl(
        painter, { .ancestor = systemClass(command.inGridsheet), .container = *band, .place = place });
}
