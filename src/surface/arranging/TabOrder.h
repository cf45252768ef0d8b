#pragma once

#include <map>
#include <set>
#include <utility>

class ControlObject;

constexpr int tabStep = 10; // from one number to the next

// Gives new controls their places in the tab order: each comes after the one that stands before it when its
// container is read like a page. Kinds that are not for the keyboard keep 0.
class NewTabOrder {
public:
    void Assign(ControlObject&);

private:
    using Places = std::map<std::pair<int, int>, int>; // down and across, and the number there

    std::map<ControlObject const*, Places> containers;
};

void RenumberTabOrder(ControlObject& container);

// Copies keep their numbers where these are free. Otherwise they come together behind the last selected one,
// or else behind the one that stands before them when the container is read like a page.
using Controls = std::set<ControlObject const*>;
void NumberCopies(ControlObject& container, Controls const& copies, Controls const& selected);
