#pragma once

#include "controls/ControlObject.h"

// The entry "Items" of the property list: texts with the numbers of their pictures, where the object has two
// properties, "Item" and "ItemPictureIndex".
class PictureItemsProperty {
public:
    explicit PictureItemsProperty(ControlObject& control)
        : owner(control)
    {
    }

    void GetProperties(PropertyList&, ControlObject::Shown); // nothing for kinds without pictures
    void SetProperty(PropertyEntry&); // nothing happens when it is another entry
    void ShowValue();
    // Before the owner takes its new list of pictures: each item keeps its own, also when some were moved or
    // taken out.
    void KeepPictures(std::vector<std::string> const& next);

private:
    ControlObject& owner;
    Ref<PropertyEntry> entry; // while the list shows the owner
};
