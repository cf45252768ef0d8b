/*
 * Gets the SELECT of the leading Gridsheet and, when that is a master, the one of the detail, and
 * only then lays out fields. Both questions come before the first change, so a developer who gives
 * up at the second one leaves the form as it was.
 */
#include "form/InitialForm.h"

#include "form/DataSources.h"
#include "painted/GridsheetRoles.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "surface/gridsheets/FieldLayout.h"

using namespace GridsheetRole;

// Nobody takes back what the form began with.
static bool LayOut(PainterRecord& painter, ControlObject const& control, std::string const& select)
{
    // Lasts until the function returns, so it covers the colours below as well as the fields.
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    auto* const gridsheet = GridsheetIn(control);
    auto const layout = RoleOf(control) & grid ? FieldLayout::grid : FieldLayout::free;
    if (!gridsheet || !LayOutFields(painter, *gridsheet, select, layout))
        return false;
    // Goes through all children and not just this control. On a joined form it therefore runs
    // twice, and the second run sets the same colour again.
    for (auto const& each : painter.mainObject->GetChildren()) // free ones lie on the ground of the window
        if (auto* const shown = GridsheetIn(*each); shown && RoleOf(*each) & freeForm)
            shown->SetPropertyText(
                Property::BackColor, painter.mainObject->GetPropertyText(Property::BackColor));
    return true;
}

bool MakeInitialForm(PainterRecord& painter, int dataSource)
{
    auto* const first = FindLeading(painter);
    if (!first)
        return true; // a style without Gridsheets has nothing to ask for
    bool const isJoined = RoleOf(*first) & master;
    auto* const second = isJoined ? FindByRole(painter, detail) : nullptr;
    auto const select = ChooseSelect(painter, *first, dataSource);
    // The second question is put only when the first was answered and the form has a detail.
    auto const ofDetail = select && second ? ChooseSelect(painter, *second, dataSource) : std::nullopt;
    // A joined form needs both texts, a single one only the first.
    if (!select || (isJoined && !ofDetail))
        return false;
    return LayOut(painter, *first, *select) && (!second || LayOut(painter, *second, *ofDetail));
}
