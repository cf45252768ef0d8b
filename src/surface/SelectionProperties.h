#pragma once

#include "surface/PropertySinkBase.h"

class PainterRecord;

// The selected objects in the property list, or the painted one when nothing is selected.
class SelectionProperties final : public PropertySinkBase {
public:
    explicit SelectionProperties(PainterRecord&);

    void Show(); // in the list, if there is one

private:
    bool GetProperties(PropertiesRequest&) override;
    void OnEntryChanged(PropertyEntry&) override;
    void OnEntryButton(PropertyEntry&) override;

    PainterRecord& painter;
};
