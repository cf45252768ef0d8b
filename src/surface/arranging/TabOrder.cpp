#include "surface/arranging/TabOrder.h"

#include "controls/ControlObject.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "resources/PlacedControls.h"

#include <algorithm>
#include <vector>

namespace {

std::pair<int, int> PlaceOf(AttributeBlock const& block) { return { block.y, block.x }; }

int NumberOf(ControlObject const* object) { return object->GetAttributes().tabOrder; }

bool HasInheritedNumber(ControlObject const* object)
{
    auto const* const property = FindProperty(object->GetTypeCode(), Property::TabOrder);
    return object->IsInherited() && property && !object->GetSymbol().GetChangedValues().Find(*property);
}

}

void NewTabOrder::Assign(ControlObject& added)
{
    auto const& block = added.GetAttributes();
    auto const* const kind = PlacedControls::Find(block.typeCode);
    if (added.IsTabPage() || !kind || !kind->isInTabOrder)
        return;
    auto const [container, isNew] = containers.try_emplace(added.parent);
    auto& places = container->second;
    if (isNew)
        for (auto const& child : added.parent->GetChildren())
            if (auto const& other = child->GetAttributes(); child.get() != &added && other.tabOrder)
                places.emplace(PlaceOf(other), other.tabOrder);
    auto const next = places.lower_bound(PlaceOf(block));
    int const number = (next == places.begin() ? 0 : std::prev(next)->second) + tabStep;
    places.insert_or_assign(PlaceOf(block), number);
    added.SetPropertyLong(Property::TabOrder, number);
}

// 10, 20, 30 in this order. What an ancestor has numbered keeps its numbers, so that a new order there
// arrives here; the others go between, and only where no number is left does the next one move.
static void Number(std::vector<ControlObject*> const& controls)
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

static std::vector<ControlObject*> InTabOrder(ControlObject const& container)
{
    std::vector<ControlObject*> numbered;
    for (auto const& child : container.GetChildren())
        if (NumberOf(child.get()) && !child->IsTabPage())
            numbered.push_back(child.get());
    std::ranges::stable_sort(numbered, {}, NumberOf);
    return numbered;
}

void RenumberTabOrder(ControlObject& container) { Number(InTabOrder(container)); }

void NumberCopies(ControlObject& container, Controls const& copies, Controls const& selected)
{
    auto order = InTabOrder(container);
    auto const first
        = std::ranges::stable_partition(order, [&](auto* each) { return !copies.contains(each); }).begin();
    auto const isTaken = [&](auto const* copy) {
        return std::ranges::binary_search(order.begin(), first, NumberOf(copy), {}, NumberOf);
    };
    if (std::none_of(first, order.end(), isTaken))
        return;
    auto const placeOf = [](auto const* each) { return PlaceOf(each->GetAttributes()); };
    auto place = first;
    while (place != order.begin() && !selected.contains(place[-1]))
        --place;
    if (place == order.begin())
        for (auto each = order.begin(); each != first; ++each)
            if (placeOf(*each) <= placeOf(*first)
                && (place == order.begin() || placeOf(place[-1]) <= placeOf(*each)))
                place = each + 1;
    std::rotate(place, first, order.end());
    Number(order);
}
