#pragma once

#include "platform/windows/Windows.h"

// Takes the mouse, and keys if it wants them, in place of the windows they are meant for: an open menu, a
// scroll bar or frame that is being pulled. No loop of its own: each call returns at once.
class InputGrab {
public:
    virtual ~InputGrab() = default;

    virtual void OnMouse(unsigned message, Point screen) = 0; // WM_MOUSEMOVE, WM_LBUTTONDOWN and so on
    virtual void OnWheel(int) { } // notches, above 0 away from the hand
    // WM_KEYDOWN, WM_CHAR…; false: the focus window gets it
    virtual bool OnKey(Message const&) { return false; }
    // A press there ends the grab and is for the window under it.
    virtual bool IsLeftBy(Point) const { return false; }
    virtual void OnLost() { } // somebody else took the mouse, or the owner has gone
};

void GrabInput(Window owner, InputGrab&); // the owner has the capture meanwhile
void ReleaseGrab(InputGrab&); // without OnLost
InputGrab* CurrentGrab(); // null when nothing is pulled or open
