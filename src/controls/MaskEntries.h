#pragma once

#include "controls/ControlObject.h"

// The entries of the property list for an edit mask: masks that fit the kind of data, and the range as two
// entries over "MinMax".
class MaskEntries {
public:
    MaskEntries(ControlObject& control, ControlHost& painter, TextId least, TextId most);

    void GetProperties(PropertyList&, ControlObject::Shown);
    void SetProperty(PropertyEntry&); // nothing happens when it is another entry
    void OnPropertyChanged(PropertyWord);

    std::vector<Ref<PropertyEntry>> Range() const { return { minEntry, maxEntry }; } // null while not shown

private:
    void OfferMasks();
    void ShowRange();
    void Refuse(PropertyEntry&);

    ControlObject& owner;
    ControlHost& host;
    TextId const minText, maxText;
    Ref<PropertyEntry> maskEntry, minEntry, maxEntry; // while the property list shows them
};
