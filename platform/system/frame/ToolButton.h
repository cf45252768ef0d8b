#pragma once

#include "platform/drawing/DeviceContext.h"
#include "platform/system/frame/FrameCommands.h"

// What tool bars and palettes are made of.
constexpr Size toolButtonSize { 23, 22 };
constexpr int dropArrowWidth = 10; // more for a button that drops something down

enum class ButtonLook { plain, dropsDown };
void DrawToolButton(
    DeviceContext&, Rect place, PixelBuffer const& picture, ButtonState, ButtonLook = ButtonLook::plain);

PixelBuffer LoadToolPicture(int command);
