/*
 * Copies the selected controls next to their originals and leaves the copies selected.
 * DuplicateSelection builds a Duplicates from the selection, which walks the control tree from the
 * main object and puts each copy, with its children, into the container of its original. The
 * selection is replaced once all copies exist.
 */
#include "surface/clipboard/DuplicateControls.h"

#include "controls/GridRules.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/UndoManager.h"
#include "surface/adding/AddControl.h"
#include "surface/clipboard/CopyControls.h"

#include <unordered_set>

namespace {

constexpr int gap = 2; // between a control and its copy

// In a grid there is nothing but the row.
Point PlaceOfCopy(ControlObject const& original)
{
    Rect const place = PlaceOf(original);
    if (IsInGrid(original))
        return { place.right + gap, place.top };
    // With the gap of 2, a button at top 10 that is 20 high gets its copy at top 32. A line's
    // height is left out, so its copy begins at top 12.
    return { place.left, place.top + gap + (IsLine(original) ? 0 : place.Height()) };
}

class Duplicates {
public:
    explicit Duplicates(PainterRecord& record)
        : added(record)
    {
        std::vector<ControlObject*> selected(record.selectionList.begin(), record.selectionList.end());
        AddHeadings(selected);
        // Filled after AddHeadings, so that the set has the list as that call leaves it.
        originals.insert(selected.begin(), selected.end());
    }

    // What lies in a selected container is copied with it.
    void AddSelectedOf(ControlObject& container)
    {
        std::vector<ControlObject const*> selected;
        // Goes down only into children that are not selected: a selected one brings its content
        // along, which would otherwise be copied twice. The copies are made after the loop, so
        // this list of children does not grow while it is read.
        for (auto const& child : container.GetChildren())
            if (originals.contains(child.get()))
                selected.push_back(child.get());
            else
                AddSelectedOf(*child);
        std::ranges::move(AddTo(container, selected, PlaceOfCopy), std::back_inserter(copies));
    }

    std::vector<ControlObject*> copies;

private:
    std::vector<ControlObject*> AddTo(
        ControlObject& container, std::vector<ControlObject const*> const& controls, auto placeOfCopy)
    {
        std::vector<std::string> names;
        for (auto const* const control : controls)
            names.push_back(control->GetName());
        std::vector<ControlObject*> made;
        // The place is an index into controls, and stacked is asked with the same one.
        for (auto const place : InOrderOfNumbers(names))
            if (auto* const copy = Add(*controls[place], place, container, placeOfCopy(*controls[place])))
                made.push_back(copy);
        return made;
    }
    ControlObject* Add(
        ControlObject const& original, std::size_t placeOfOriginal, ControlObject& container, Point place)
    {
        auto const values = ValuesOfCopy(original);
        auto* const copy = added.Add({ .ancestor = OriginOfCopy(original),
            .container = container,
            .place = place,
            .values = &values,
            .document = DocumentOf(original),
            .findSuccessor = stacked.At(placeOfOriginal) });
        if (!copy)
            return nullptr;
        // Children keep their place, since it counts from the container that has moved. The
        // recursion ends where ChildrenOfCopy gives none.
        AddTo(*copy, ChildrenOfCopy(original),
            [](ControlObject const& child) { return PlaceOf(child).TopLeft(); });
        return copy;
    }

    NewControls added;
    StackedCopies stacked;
    std::unordered_set<ControlObject const*> originals;
};

}

void DuplicateSelection(PainterRecord& painter)
{
    ChangedTogether const together(painter, painter.selectionList.Count());
    SelectionChange selection(painter);
    // Reads the selection in its constructor, so it must be built before Clear.
    Duplicates duplicates(painter);
    duplicates.AddSelectedOf(*painter.mainObject);
    selection.Clear();
    for (auto* const copy : duplicates.copies)
        selection.Add(*copy);
}
