#pragma once

#include "platform/windows/controls/Control.h"

// A control that holds others. What they tell and ask goes on to its own parent, who has made them all.
class ContainerControl : public Control {
protected:
    using Control::Control;

    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
};
