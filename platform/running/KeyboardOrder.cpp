#include "platform/running/KeyboardOrder.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/drawing/Labels.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"

#include <algorithm>
#include <limits>

namespace {

using Order = std::vector<AttributeBlock*>;

bool IsLabel(AttributeBlock const* control)
{
    return control->typeCode == SystemType::StaticText && !control->tabOrder && Label(control->text).Key();
}

// What can do without a text of its own. What is typed into has a letter, whether Tab stops there or not.
bool IsField(AttributeBlock const& control)
{
    constexpr TypeCode others[] = { SystemType::StaticText, SystemType::CommandButton,
        SystemType::PictureButton, SystemType::GroupBox };
    return FindProperty(control.typeCode, Property::Accelerator)
        || (control.tabOrder && std::ranges::find(others, control.typeCode) == std::end(others));
}

Rect FieldPlace(AttributeBlock const& control)
{
    Rect place = control.Place();
    if (DropsDown(control))
        place.bottom = place.top + ComboBox(control.window).FieldHeight();
    return place;
}

// The nearest one to its right on the same line, else the nearest one below.
Order::const_iterator FieldOf(AttributeBlock const& label, Order const& order)
{
    enum Where : std::uint8_t { beside, below, elsewhere };
    Rect const place = label.Place();
    Point const centre = place.Centre();
    auto const distance = [&](AttributeBlock const* control) {
        if (!IsField(*control))
            return std::pair(elsewhere, 0.0);
        Rect const field = FieldPlace(*control);
        double const x = field.left - place.left, y = field.top - place.bottom;
        if (field.left >= centre.x && field.top <= centre.y && centre.y < field.bottom)
            return std::pair(beside, x);
        return std::pair(field.top >= centre.y ? below : elsewhere, x * x + y * y);
    };
    auto const nearest = std::ranges::min_element(order, {}, distance);
    return nearest != order.end() && distance(*nearest).first != elsewhere ? nearest : order.end();
}

// Of several the smallest; there may be none. Boxes come last among the siblings.
AttributeBlock const* GroupBoxOf(AttributeBlock const& control, Order const& siblings)
{
    auto const size = [](AttributeBlock const& each) { return std::int64_t { each.width } * each.height; };
    AttributeBlock const* smallest = nullptr;
    for (auto box = siblings.rbegin(); box != siblings.rend() && IsGroupBox(**box); ++box)
        if ((*box)->Place().Contains(control.Place().Centre())
            && (!smallest || size(**box) < size(*smallest)))
            smallest = *box;
    return smallest;
}

// What stands behind a label has its letter.
void PutLabelsBeforeFields(Order& order)
{
    auto const labels = std::ranges::stable_partition(order, std::not_fn(IsLabel));
    Order const taken(labels.begin(), labels.end());
    order.erase(labels.begin(), labels.end());
    for (AttributeBlock* const label : taken)
        order.insert(FieldOf(*label, order), label);
}

}

// Those without a number come after the others, and then group boxes. Pages stay in the order of their
// labels. What lies in a container without a number has none, too.
Order OrderForKeyboard(AttributeBlock& container)
{
    Order order;
    bool const isTab = container.typeCode == SystemType::Tab;
    bool const isLeftOut = (isTab || container.typeCode == SystemType::UserObject) && !container.tabOrder;
    for (AttributeBlock& control : container.children) {
        control.tabOrder = isLeftOut ? 0 : isTab ? container.tabOrder : control.tabOrder;
        order.push_back(&control);
    }
    if (!isTab)
        std::ranges::stable_sort(order, {}, [](AttributeBlock const* control) {
            return std::pair(IsGroupBox(*control),
                control->tabOrder ? control->tabOrder : std::numeric_limits<int>::max());
        });
    for (AttributeBlock* const control : order)
        if (control->tabOrder && control->typeCode != SystemType::UserObject && !IsGroupBox(*control))
            control->style |= WS_TABSTOP;
    return order;
}

void SetKeyboardOrder(Order order, Window container)
{
    std::erase_if(order, [](AttributeBlock const* control) { return !control->window; });
    for (AttributeBlock const* const control : order) {
        auto const* const box = GroupBoxOf(*control, order);
        JoinKeyboardGroup(control->window, box ? box->window : container);
    }
    PutLabelsBeforeFields(order);
    for (int place = 0; AttributeBlock const* const control : order)
        SetKeyboardPlace(control->window, ++place);
}
