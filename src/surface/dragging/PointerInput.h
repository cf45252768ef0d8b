#pragma once

#include "platform/drawing/Handles.h"

class ControlObject;
class PainterRecord;

// What the mouse does on the surface: it selects, drags, sizes, and places new controls. Window and place are
// those of the message.
ControlObject* PressMouse(PainterRecord&, Window, unsigned message, LPARAM place); // what was hit, or null
void MoveMouse(PainterRecord&, Window, unsigned message, LPARAM place);
void DoubleClickMouse(PainterRecord&);
