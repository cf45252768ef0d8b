#include "form/InitialForm.h"

#include "form/DataSources.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "surface/gridsheets/FieldLayout.h"
#include "surface/gridsheets/FormGridsheets.h"

using namespace GridsheetRole;

// Nobody takes back what the form began with.
static bool LayOut(PainterRecord& painter, ControlObject const& control, std::string const& select)
{
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    auto* const gridsheet = GridsheetIn(control);
    auto const layout = RoleOf(control) & grid ? FieldLayout::grid : FieldLayout::free;
    if (!gridsheet || !LayOutFields(painter, *gridsheet, select, layout))
        return false;
    if (layout == FieldLayout::free) // its ground is that of the window
        gridsheet->SetPropertyText(
            Property::BackColor, painter.mainObject->GetPropertyText(Property::BackColor));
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
