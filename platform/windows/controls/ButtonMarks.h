#pragma once

#include "platform/drawing/Drawing.h"
#include "platform/windows/Controls.h"

// The marks of check boxes and radio buttons, checkMarkSize large.
struct ButtonMark {
    int check = BST_UNCHECKED;
    bool isEnabled = true, isPushed = false;
};
void DrawCheckMark(DeviceContext&, Point, ButtonMark);
void DrawRadioMark(DeviceContext&, Point, ButtonMark);
