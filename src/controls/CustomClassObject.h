#pragma once

#include "controls/NonVisualObject.h"

// A class of the developer's own without a face.
class CustomClassObject final : public NonVisualObject {
public:
    using NonVisualObject::NonVisualObject;

    // Whether its variables hold an object of it at once, without "create". As its ancestor is, so it is.
    void SetAutoInstantiate(bool);

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

private:
    Ref<PropertyEntry> autoInstantiateEntry; // while the property list shows it
};
