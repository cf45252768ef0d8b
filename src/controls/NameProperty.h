#pragma once

#include "controls/ControlObject.h"

// The entry "Name" of the property list.
class NameProperty {
public:
    NameProperty(ControlObject& object, ControlHost& painter)
        : owner(object)
        , host(painter)
    {
    }

    void GetProperties(PropertyList&, ControlObject::Shown); // nothing for the painted object, or for several
    void SetProperty(PropertyEntry&); // nothing happens when it is another entry
    void ShowValue();

private:
    ControlObject& owner;
    ControlHost& host;
    Ref<PropertyEntry> entry; // while the list shows the owner
};
