#pragma once

#include "platform/windows/Controls.h"
#include "platform/windows/Drawing.h"

// The marks of check boxes and radio buttons, checkMarkSize large.
struct ButtonMark {
    int check = BST_UNCHECKED;
    bool isEnabled = true, isPushed = false;
};
void DrawCheckMark(DeviceContext&, Point, ButtonMark);
void DrawRadioMark(DeviceContext&, Point, ButtonMark);
