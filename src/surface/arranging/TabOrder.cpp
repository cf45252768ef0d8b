#include "surface/arranging/TabOrder.h"

#include "controls/ControlObject.h"
#include "painted/Selection.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "resources/PlacedControls.h"

#include <algorithm>
#include <functional>
#include <vector>

namespace {

// A container is read like a page, and a group box to its end before what stands beside it.
class Page {
public:
    using Place = std::vector<std::pair<int, int>>; // down and across: the boxes round a control, and itself

    explicit Page(ControlObject const& container)
    {
        for (auto const& child : container.GetChildren())
            if (IsGroupBox(child->GetAttributes()))
                boxes.push_back(&child->GetAttributes());
    }
    Place PlaceOf(ControlObject const& control) const
    {
        auto const& own = control.GetAttributes();
        Place place { { own.y, own.x } };
        for (auto const* const box : boxes)
            if (box != &own && box->Place().Contains({ own.x, own.y }))
                place.emplace_back(box->y, box->x);
        std::ranges::sort(place);
        return place;
    }

private:
    std::vector<AttributeBlock const*> boxes;
};

int NumberOf(ControlObject const* object) { return object->GetAttributes().tabOrder; }

bool HasInheritedNumber(ControlObject const* object)
{
    auto const* const property = FindProperty(object->GetTypeCode(), Property::TabOrder);
    return object->IsInherited() && property && !object->GetSymbol().GetChangedValues().Find(*property);
}

// From the first that the Tab key reaches to the last.
std::vector<ControlObject*> InTabOrder(ControlObject const& container)
{
    std::vector<ControlObject*> numbered;
    for (auto const& child : container.GetChildren())
        if (NumberOf(child.get()) && !child->IsTabPage())
            numbered.push_back(child.get());
    std::ranges::stable_sort(numbered, {}, NumberOf);
    return numbered;
}

// 10, 20, 30 in this order. What an ancestor has numbered keeps its numbers, so that a new order there
// arrives here; the others go between, and only where no number is left does the next one move.
void Number(std::vector<ControlObject*> const& controls)
{
    if (controls.size() < 2)
        return;
    int last = 0, given = 0;
    auto const give = [&](ControlObject& object, int number) {
        if (number != NumberOf(&object))
            object.SetPropertyLong(Property::TabOrder, number);
        last = given = number;
    };
    for (auto first = controls.begin(); first != controls.end();) {
        auto const inherited = std::find_if(first, controls.end(), HasInheritedNumber);
        auto const places = static_cast<int>(inherited - first) + 1;
        int const room = inherited == controls.end() ? places * tabStep : NumberOf(*inherited) - last;
        int const distance = room < places ? tabStep : std::min(room / places, tabStep);
        for (; first != inherited; ++first)
            give(**first, last + distance);
        if (first == controls.end())
            return;
        if (NumberOf(*first) <= given)
            give(**first, given + tabStep);
        last = NumberOf(*first++);
    }
}

// Of controls in tab order the end of those that come before a place.
auto FindPlace(Page const& page, Page::Place const& place, auto const& controls)
{
    Page::Place before;
    auto end = controls.begin();
    for (auto control = controls.begin(); control != controls.end(); ++control)
        if (auto there = page.PlaceOf(**control); there < place && there >= before) {
            before = std::move(there);
            end = std::next(control);
        }
    while (end != controls.begin() && end != controls.end() && NumberOf(*end) == NumberOf(*std::prev(end)))
        ++end;
    return end;
}

// Gives those of a row the numbers between their neighbours. False: there are too few.
bool NumberBetween(std::vector<ControlObject*> const& row, auto first, auto end)
{
    int number = first == row.begin() ? 0 : NumberOf(*std::prev(first));
    auto const places = static_cast<int>(end - first) + 1;
    int const distance = end == row.end() ? tabStep : std::min((NumberOf(*end) - number) / places, tabStep);
    if (distance < 1)
        return false;
    for (; first != end; ++first)
        (*first)->SetPropertyLong(Property::TabOrder, number += distance);
    return true;
}

}

NewTabOrder::NewTabOrder(Selection const& selection)
    : selected(selection.begin(), selection.end())
{
}

void NewTabOrder::Assign(ControlObject& added)
{
    auto const* const kind = PlacedControls::Find(added.GetTypeCode());
    if (added.IsTabPage() || !kind || !kind->isInTabOrder)
        return;
    auto order = InTabOrder(*added.parent);
    std::erase(order, &added); // a user object may have brought a number
    Page const page(*added.parent);
    auto const place = order.insert(FindPlace(page, page.PlaceOf(added), order), &added);
    if (!NumberBetween(order, place, std::next(place)))
        Number(order);
}

void NewTabOrder::AddCopy(ControlObject& copy) { copiesIn[copy.parent].insert(&copy); }

void NewTabOrder::AssignCopies()
{
    for (auto const& [container, copies] : copiesIn)
        Insert(*container, copies);
}

void NewTabOrder::Insert(ControlObject& container, Controls const& copies) const
{
    auto order = InTabOrder(container);
    auto const isCopy = [&](auto const* control) { return copies.contains(control); };
    auto const firstCopy = std::ranges::stable_partition(order, std::not_fn(isCopy)).begin();
    std::ranges::subrange const others(order.begin(), firstCopy);
    auto const isTaken
        = [&](auto const* copy) { return std::ranges::binary_search(others, NumberOf(copy), {}, NumberOf); };
    if (std::none_of(firstCopy, order.end(), isTaken))
        return;
    auto const isSelected = [&](auto const* control) { return selected.contains(control); };
    auto place = std::find_if(std::reverse_iterator(firstCopy), order.rend(), isSelected).base();
    if (place == order.begin()) {
        Page const page(container);
        auto last = page.PlaceOf(*order.back());
        ++last.back().second; // it may lie on its original, and follows that
        place = FindPlace(page, last, others);
    }
    auto const end = std::rotate(place, firstCopy, order.end());
    if (!NumberBetween(order, place, end))
        Number(order);
}

void RenumberTabOrder(ControlObject& container) { Number(InTabOrder(container)); }
