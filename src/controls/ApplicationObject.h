#pragma once

#include "controls/ControlObject.h"

// What an application has beyond its properties is edited in a sheet. Its painter shows that.
class ApplicationSheet {
public:
    virtual void ShowSheet() = 0;

protected:
    ~ApplicationSheet() = default;
};

class ApplicationObject final : public ControlObject {
public:
    using ControlObject::ControlObject;

    void GetProperties(PropertyList&, Shown) override;
    void OnCommand(PropertyEntry&) override;
};
