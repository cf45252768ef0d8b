#pragma once

#include <algorithm>
#include <vector>

// The order of one level of a menu that has an ancestor, wherever its items were put in: inherited ones, own
// ones, then those with "ShiftToRight" in the same way. Only the first of all keeps its place. The inherited
// ones are to come first, as the ancestor has them.
template<class Item, class IsInherited, class IsShifted>
void OrderMenuItems(std::vector<Item>& items, IsInherited isInherited, IsShifted isShifted)
{
    if (!items.empty())
        std::ranges::stable_sort(items.begin() + 1, items.end(), {},
            [&](Item const& item) { return 2 * isShifted(item) + !isInherited(item); });
}
