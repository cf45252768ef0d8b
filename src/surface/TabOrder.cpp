/*
 * Numbers the controls of a container for the Tab key. A new control takes the number of its
 * nearest predecessor in reading order plus 10, which a later control may already have.
 * Renumbering spreads the numbers out again in steps of 10.
 */
#include "surface/TabOrder.h"

#include "controls/ControlObject.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/runtime/TypeCodes.h"

#include <algorithm>
#include <vector>

namespace {

constexpr int step = 10;

constexpr TypeCode numberedKinds[] = {
    SystemType::Gridsheet,
    SystemType::CommandButton,
    SystemType::DropDownListBox,
    SystemType::DropDownPictureListBox,
    SystemType::GroupBox,
    SystemType::ListBox,
    SystemType::PictureListBox,
    SystemType::ListView,
    SystemType::MultiLineEdit,
    SystemType::OleControl,
    SystemType::OleCustomControl,
    SystemType::RichTextEdit,
    SystemType::SingleLineEdit,
    SystemType::Tab,
    SystemType::TreeView,
    SystemType::EditMask,
    SystemType::PictureButton,
    SystemType::UserObject,
};

bool ComesBefore(AttributeBlock const& a, AttributeBlock const& b)
{
    // A control at y 40 comes before one at y 41 whatever their x; x decides only on the same y.
    return a.y != b.y ? a.y < b.y : a.x < b.x;
}

}

void AssignNewTabOrder(ControlObject& added)
{
    auto const& block = added.GetAttributes();
    if (added.IsTabPage() || std::ranges::find(numberedKinds, block.typeCode) == std::end(numberedKinds))
        return;
    // Ends as the nearest numbered control before the new one. With 10 at y 10, 30 at y 50 and 20
    // at y 90, a control added at y 70 gets 40. With none before it, it gets 10.
    AttributeBlock const* last = nullptr;
    for (auto const& child : added.parent->GetChildren()) {
        auto const& other = child->GetAttributes();
        if (&other != &block && other.tabOrder && ComesBefore(other, block)
            && (!last || ComesBefore(*last, other)))
            last = &other;
    }
    added.SetPropertyLong(Property::TabOrder, (last ? last->tabOrder : 0) + step);
}

void RenumberTabOrder(ControlObject& container)
{
    std::vector<ControlObject*> numbered;
    for (auto const& child : container.GetChildren())
        if (auto const& block = child->GetAttributes(); block.window && block.tabOrder && !child->IsTabPage())
            numbered.push_back(child.get());
    // A single control keeps its number, even if that is not 10.
    if (numbered.size() < 2)
        return;
    // Stable, so that controls with the same number keep their order in the container: 5, 20, 20
    // become 10, 20, 30.
    std::ranges::stable_sort(
        numbered, {}, [](auto const* object) { return object->GetAttributes().tabOrder; });
    for (int number = step; auto* const object : numbered) {
        object->SetPropertyLong(Property::TabOrder, number);
        number += step;
    }
}
