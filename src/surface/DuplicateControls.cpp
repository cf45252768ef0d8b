#include "surface/DuplicateControls.h"

#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/windows/Resources.h"
#include "surface/AddControl.h"
#include "surface/ObjectPlaces.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionChange.h"

namespace {

constexpr int gap = 2; // between a control and its copy

ControlObject* Duplicate(NewControls& added, Runtime& runtime, ControlObject const& original,
    ControlObject& container, Point place)
{
    auto const ancestor = vmGetAncestorClass(runtime, original.GetClassRef());
    auto const& values = original.GetSymbol().GetChangedValues();
    auto* const copy
        = added.Add({ .ancestor = ancestor, .container = container, .place = place, .values = &values });
    if (!copy)
        return nullptr;
    for (auto const& child : original.GetChildren())
        if (child->IsDeclaredHere())
            Duplicate(added, runtime, *child, *copy, PlaceOf(*child).TopLeft());
    return copy;
}

Point PlaceBelow(ControlObject const& original)
{
    Rect const place = PlaceOf(original);
    return { place.left, place.top + gap + (IsLine(original) ? 0 : place.Height()) };
}

}

void DuplicateSelection(PainterRecord& painter)
{
    SelectionChange selection(painter);
    NewControls added(painter);
    std::vector<ControlObject*> copies;
    for (auto const* const original : painter.selectionList)
        if (auto* const copy = Duplicate(
                added, painter.environment.runtime, *original, *original->parent, PlaceBelow(*original)))
            copies.push_back(copy);
    selection.Clear();
    for (auto* const copy : copies)
        selection.Add(*copy);
}
