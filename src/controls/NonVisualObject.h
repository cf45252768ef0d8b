#pragma once

#include "controls/ControlObject.h"

class NonVisualObject final : public ControlObject {
public:
    using ControlObject::ControlObject;

    void GetProperties(PropertyList&, Shown) override;
};
