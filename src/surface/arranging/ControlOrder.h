#pragma once

class ControlObject;
class PainterRecord;

// Gives an object, with all that it holds, another place in the control list: before the successor, or last.
// To another container its class goes with it. False: that refuses it, and nothing has changed.
bool MoveInControlList(PainterRecord&, ControlObject&, ControlObject& container, ControlObject* successor);
