#include "surface/gridsheets/PlaceField.h"

#include "controls/GridRules.h"
#include "painted/BandPlaces.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/values/Units.h"
#include "platform/windows/Input.h"
#include "surface/adding/CreateCommands.h"
#include "surface/gridsheets/FieldDialogs.h"
#include "surface/gridsheets/NewFields.h"

namespace {

ControlObject* BandAt(PainterRecord const& painter, ControlObject const& gridsheet, Point surface)
{
    Point const place = surface - OriginOf(painter, gridsheet);
    for (auto const& band : gridsheet.GetChildren())
        if (PlaceOf(*band).Contains(place))
            return band.get();
    return nullptr;
}

// Behind the last one of a grid, where there is always room.
int EndOfColumns(ControlObject const& band)
{
    constexpr int margin = 8;
    int end = margin;
    for (auto const& object : band.GetChildren())
        if (object->GetTypeCode() == SystemType::GridsheetColumn)
            end = std::max(end,
                object->GetPropertyLong(Property::X) + object->GetPropertyLong(Property::Width) + margin);
    return end;
}

void PlaceColumn(PainterRecord& painter, ControlObject& gridsheet, Point units)
{
    auto const column = ChooseColumn(painter, gridsheet);
    if (!column)
        return;
    constexpr int last = 999;
    bool const isTyped = sameName(column->table, gridsheet.GetPropertyText(Property::UpdateTable));
    auto* const header = IsGrid(gridsheet) ? FindBand(gridsheet, "header") : nullptr;
    auto& detail = *FindBand(gridsheet, "detail");
    if (header)
        units = { EndOfColumns(detail), 8 };
    SelectionChange selection(painter);
    selection.Clear();
    NewFields fields(painter, gridsheet, header ? FieldLayout::grid : FieldLayout::free);
    Rect const place = RectAt(units, { fields.WidthOf(*column), fields.HeightOfLine() });
    auto* const field = fields.AddColumn(*column, place, isTyped && !column->table.empty() ? last : 0);
    if (field && header)
        fields.AddHeading(*field, *header, place);
    if (!field)
        return;
    SelectOnly(painter, *field);
    RenumberTabOrder(detail);
}

}

void PlaceField(PainterRecord& painter, ControlObject& gridsheet, CreateCommand const& command, Point surface)
{
    auto* const band = BandAt(painter, gridsheet, surface);
    bool const isColumn = command.inGridsheet == SystemType::GridsheetColumn;
    bool const fits = command.inGridsheet && band && (isColumn || !IsGrid(gridsheet));
    if (!fits || !(GetKeyState(VK_SHIFT) & 0x8000))
        painter.SetTool(CreateTool::none);
    if (!fits)
        return MessageBeep();
    Point const place = painter.grid.Snap(surface) - OriginOf(painter, *band);
    if (isColumn)
        return PlaceColumn(painter, gridsheet,
            { vmConvertUnits(place.x, UnitCode::PixelsToUnitsAcross),
                vmConvertUnits(place.y, UnitCode::PixelsToUnitsDown) });
    SelectionChange selection(painter);
    selection.Clear();
    painter.currentObject = AddControl(
        painter, { .ancestor = systemClass(command.inGridsheet), .container = *band, .place = place });
}
