#pragma once

#include "controls/ControlObject.h"

// The entry "Accelerator" of the property list: a character, where the property holds its code.
class AcceleratorProperty {
public:
    explicit AcceleratorProperty(ControlObject& control)
        : owner(control)
    {
    }

    void GetProperties(PropertyList&, ControlObject::Shown); // nothing for kinds without the property
    void SetProperty(PropertyEntry&); // nothing happens when it is another entry
    void ShowValue();

private:
    ControlObject& owner;
    Ref<PropertyEntry> entry; // while the list shows the owner
};
