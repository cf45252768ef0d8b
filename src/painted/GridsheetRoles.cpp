/*
 * Finds the Gridsheets of a form by the roles of the controls that hold them. A role comes from
 * the control's name, compared with names loaded from the resources, and is a set of bits, so that
 * one search can ask for several roles at once. On top of this lie the choices that commands need:
 * the Gridsheet of the current or selected object, else that of the leading control. A painter
 * whose main object is itself a Gridsheet answers with that one.
 */
#include "painted/GridsheetRoles.h"

#include "painted/BandPlaces.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>

using namespace GridsheetRole;

// A master or detail also has the bit of its style: a search for grid finds the detail of one as
// well, since 2 | 16 is 18.
static constexpr std::pair<TextId, unsigned> roles[] = {
    { TextId::FreeFormControl, freeForm },
    { TextId::GridControl, grid },
    { TextId::MasterOfManyControl, freeForm | masterOfMany },
    { TextId::MasterOfOneControl, grid | masterOfOne },
    { TextId::DetailOfOneControl, grid | detailOfOne },
    { TextId::DetailOfManyControl, freeForm | detailOfMany },
};

unsigned RoleOf(std::string_view name)
{
    auto const role = std::ranges::find_if(
        roles, [&](auto const& each) { return SameName(LoadString(each.first), name); });
    return role == std::end(roles) ? unsigned { none } : role->second;
}

unsigned RoleOf(ControlObject const& control)
{
    // The type is checked first, so a control of another type has no role even when it bears one
    // of the names.
    return control.GetTypeCode() == SystemType::Gridsheet ? RoleOf(control.GetName()) : unsigned { none };
}

ControlObject* FindByRole(PainterRecord const& painter, unsigned bits)
{
    auto const& controls = painter.mainObject->GetChildren();
    auto const found
        = std::ranges::find_if(controls, [&](auto const& control) { return RoleOf(*control) & bits; });
    return found == controls.end() ? nullptr : found->get();
}

ControlObject* FindLeading(PainterRecord const& painter)
{
    // Masters are asked for first, because a detail also has the bit grid or freeForm and could
    // otherwise be taken for the leading control.
    for (unsigned const role : { master, grid, freeForm })
        if (auto* const control = FindByRole(painter, role))
            return control;
    return nullptr;
}

ControlObject* GridsheetIn(ControlObject const& control)
{
    auto const& children = control.GetChildren();
    return children.empty() || children.front()->GetTypeCode() != SystemType::GridsheetObject
        ? nullptr
        : children.front().get();
}

bool FillsWindow(ControlObject const& control)
{
    // The role must be exactly freeForm: a master of many is 1 | 4 and fails. One sibling with any
    // other bit, a grid for instance, is enough to make this false.
    return RoleOf(control) == freeForm && GridsheetIn(control)
        && std::ranges::none_of(
            control.parent->GetChildren(), [](auto const& other) { return RoleOf(*other) & ~freeForm; });
}

ControlObject* GridsheetChosen(PainterRecord const& painter)
{
    if (!painter.mainObject || IsPaintedGridsheet(painter.mainObject))
        return painter.mainObject;
    // The current object goes before the selection. Each may be the control around a Gridsheet, or
    // something inside one, which is found by climbing through the parents.
    for (auto* object : { painter.currentObject, painter.selectionList.First() }) {
        if (auto* const shown = object ? GridsheetIn(*object) : nullptr)
            return shown;
        for (; object; object = object->parent)
            if (IsInnerGridsheet(*object))
                return object;
    }
    return nullptr;
}

ControlObject* GridsheetMeant(PainterRecord const& painter)
{
    // Without a main object this must end here, because FindLeading reads its children.
    if (auto* const chosen = GridsheetChosen(painter); chosen || !painter.mainObject)
        return chosen;
    auto* const control = FindLeading(painter);
    return control ? GridsheetIn(*control) : nullptr;
}

ControlObject* GridsheetAt(PainterRecord const& painter, Point surface)
{
    if (IsPaintedGridsheet(painter.mainObject))
        return painter.mainObject;
    for (auto const& control : painter.mainObject->GetChildren())
        if (auto* const gridsheet = GridsheetIn(*control); gridsheet && PlaceOf(*control).Contains(surface))
            return gridsheet;
    return nullptr;
}
