#include "platform/runtime/controls/AttributeStores.h"

namespace {

using Item = MenuItemExtension;
constexpr AttributeRow itemRows[] = {
    { Property::Checked, Store<&Item::checked> },
    { Property::Default, Store<&Item::isDefault> },
    { Property::Shortcut, Store<&Item::shortcut> },
    { Property::ShiftToRight, Store<&Item::shiftToRight> },
    { Property::MicroHelp, Store<&Item::microHelp> },
    { Property::ToolbarItemText, Store<&Item::toolbarText> },
    { Property::ToolbarItemName, Store<&Item::toolbarPicture> },
    { Property::ToolbarItemBarIndex, Store<&Item::toolbarBar> },
    { Property::ToolbarItemOrder, Store<&Item::toolbarOrder> },
    { Property::ToolbarItemSpace, Store<&Item::toolbarSpace> },
    { Property::ToolbarItemVisible, Store<&Item::toolbarVisible> },
    { Property::ToolbarItemDown, Store<&Item::toolbarDown> },
};

constexpr KindRow rows[] = {
    { SystemType::Menu, { .rows = itemRows, .makeExtension = Make<Item> } },
    { SystemType::MenuCascade, { .rows = itemRows, .makeExtension = Make<Item> } },
};
KindTable const table(rows);

}
