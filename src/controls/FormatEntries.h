#pragma once

#include "controls/ControlObject.h"
#include "platform/runtime/controls/UsualFormats.h"

// The entries "Format" and "Sample" of the property list, for a column or a computed field.
class FormatEntries {
public:
    explicit FormatEntries(ControlObject& control)
        : owner(control)
    {
    }

    void GetProperties(PropertyList&, ControlObject::Shown);
    void Show(FormatGroup); // that fits what the field shows now

private:
    ControlObject& owner;
    Ref<PropertyEntry> format, sample; // while the property list shows them
};
