#pragma once

#include "controls/NonVisualObject.h"

// A class of the developer's own without a face.
class CustomClassObject final : public NonVisualObject {
public:
    using NonVisualObject::NonVisualObject;

    // Its variables hold an object of it at once, without "create". As its ancestor is, so it is.
    bool IsAutoInstantiate() const;
    bool InheritsAutoInstantiate() const;
    void ChangeAutoInstantiate(bool); // as a step to undo

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

private:
    void SetAutoInstantiate(bool);

    Ref<PropertyEntry> autoInstantiateEntry; // while the property list shows it
};
