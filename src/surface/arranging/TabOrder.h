#pragma once

#include <map>
#include <set>

class ControlObject;
class Selection;

constexpr int tabStep = 10; // from one number to the next

// Gives new controls their places in the tab order. Kinds that are not for the keyboard keep 0.
class NewTabOrder {
public:
    explicit NewTabOrder(Selection const&); // as it is before it passes to the new ones

    // It comes right behind the one that stands before it when its container is read like a page. A group box
    // is read to its end before what stands beside it.
    void Assign(ControlObject&);

    // Copies keep their numbers where these are free. Otherwise they come together, in their own order,
    // behind the selected controls, or else behind the one that the last of them would follow as a new one.
    void AddCopy(ControlObject&);
    void AssignCopies(); // once all are there

private:
    using Controls = std::set<ControlObject const*>;

    void Insert(ControlObject& container, Controls const& copies) const;

    Controls const selected;
    std::map<ControlObject*, Controls> copiesIn;
};

void RenumberTabOrder(ControlObject& container);
