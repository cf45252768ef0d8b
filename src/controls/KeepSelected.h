#pragma once

#include "controls/ControlObject.h"
#include "platform/windows/Messages.h"

// Posted to the surface with entry and class of an object that has refused what was typed for it. It is
// selected again: the developer may have been on the way to another one, and would type on for that.
constexpr unsigned selectAgain = WM_USER + 3;

inline void KeepSelected(Window surface, ClassRef object)
{
    PostMessage(surface, selectAgain, object.entry.number, object.cls);
}
