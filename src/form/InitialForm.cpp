#include "form/InitialForm.h"

#include "controls/GridRules.h"
#include "form/DataSources.h"
#include "painted/BandPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/values/Colours.h"
#include "surface/gridsheets/FieldLayout.h"
#include "surface/gridsheets/FormGridsheets.h"

using namespace GridsheetRole;

// As on a window: the ground has its colour, and only what can be typed in stands out.
static void GiveColours(PainterRecord const& painter, ControlObject& gridsheet)
{
    gridsheet.SetPropertyText(Property::BackColor, painter.mainObject->GetPropertyText(Property::BackColor));
    for (auto const& object : FindBand(gridsheet, "detail")->GetChildren())
        if (object->GetTypeCode() == SystemType::GridsheetColumn
            && object->GetPropertyLong(Property::TabOrder) != 0)
            object->SetPropertyLong(Property::BackColor, static_cast<int>(WindowBackgroundColour));
}

// Nobody takes back what the form began with.
static bool LayOut(PainterRecord& painter, ControlObject const& control, std::string const& select)
{
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    auto* const gridsheet = GridsheetIn(control);
    auto const layout = RoleOf(control) & grid ? FieldLayout::grid : FieldLayout::free;
    if (!gridsheet || !LayOutFields(painter, *gridsheet, select, layout))
        return false;
    if (layout == FieldLayout::free)
        GiveColours(painter, *gridsheet);
    return true;
}

bool MakeInitialForm(PainterRecord& painter, int dataSource)
{
    auto* const joined = FindByRole(painter, master);
    auto* const first = joined ? joined : FindByRole(painter, freeForm | grid);
    auto* const second = joined ? FindByRole(painter, detail) : nullptr;
    if (!first)
        return true; // a style without Gridsheets has nothing to ask for
    auto const select = ChooseSelect(painter, *first, dataSource);
    auto const ofDetail = select && second ? ChooseSelect(painter, *second, dataSource) : std::nullopt;
    if (!select || (joined && !ofDetail))
        return false;
    return LayOut(painter, *first, *select) && (!second || LayOut(painter, *second, *ofDetail));
}
