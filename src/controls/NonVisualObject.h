/*
 * Gives an object its name entry in the property list by passing calls on to the NameProperty it
 * holds.
 */
#pragma once

#include "controls/NameProperty.h"

class NonVisualObject : public ControlObject {
public:
    using ControlObject::ControlObject;

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry& entry) override { nameProperty.SetProperty(entry); }

protected:
    void OnTypeNameChanged(ITypeSymbol const&) override;

private:
    NameProperty nameProperty { *this };
};
