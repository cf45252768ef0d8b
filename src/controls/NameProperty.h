#pragma once

#include "controls/ControlObject.h"

// The entry "Name" of the property list. It is there when the owner is shown alone.
class NameProperty {
public:
    explicit NameProperty(ControlObject& control)
        : owner(control)
    {
    }

    void GetProperties(PropertyList&, ControlObject::Shown);
    void SetProperty(PropertyEntry&); // nothing happens when it is another entry
    void ShowValue();

private:
    ControlObject& owner;
    Ref<PropertyEntry> entry; // while the list shows the owner
};
