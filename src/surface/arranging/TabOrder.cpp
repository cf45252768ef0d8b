#include "surface/arranging/TabOrder.h"

#include "controls/ControlObject.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "resources/PlacedControls.h"

#include <algorithm>
#include <vector>

namespace {

constexpr int step = 10;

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
    int const number = (next == places.begin() ? 0 : std::prev(next)->second) + step;
    places.insert_or_assign(PlaceOf(block), number);
    added.SetPropertyLong(Property::TabOrder, number);
}

// 10, 20, 30 in the order that they have. What an ancestor has numbered keeps its numbers, so that a new
// order there arrives here; the others go between, and only where no number is left does the next one move.
void RenumberTabOrder(ControlObject& container)
{
    std::vector<ControlObject*> numbered;
    for (auto const& child : container.GetChildren())
        if (child->GetAttributes().tabOrder && !child->IsTabPage())
            numbered.push_back(child.get());
    if (numbered.size() < 2)
        return;
    std::ranges::stable_sort(numbered, {}, NumberOf);

    int last = 0, given = 0;
    auto const give = [&](ControlObject& object, int number) {
        object.SetPropertyLong(Property::TabOrder, number);
        last = given = number;
    };
    for (auto first = numbered.begin(); first != numbered.end();) {
        auto const inherited = std::find_if(first, numbered.end(), HasInheritedNumber);
        auto const places = static_cast<int>(inherited - first) + 1;
        int const room = inherited == numbered.end() ? places * step : NumberOf(*inherited) - last;
        int const distance = room < places ? step : std::min(room / places, step);
        for (; first != inherited; ++first)
            give(**first, last + distance);
        if (first == numbered.end())
            return;
        if (NumberOf(*first) <= given)
            give(**first, given + step);
        last = NumberOf(*first++);
    }
}
