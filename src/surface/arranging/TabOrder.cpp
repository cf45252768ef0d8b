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

void RenumberTabOrder(ControlObject& container)
{
    std::vector<ControlObject*> numbered;
    for (auto const& child : container.GetChildren())
        if (child->GetAttributes().tabOrder && !child->IsTabPage())
            numbered.push_back(child.get());
    if (numbered.size() < 2)
        return;
    std::ranges::stable_sort(
        numbered, {}, [](auto const* object) { return object->GetAttributes().tabOrder; });
    for (int number = step; auto* const object : numbered) {
        object->SetPropertyLong(Property::TabOrder, number);
        number += step;
    }
}
