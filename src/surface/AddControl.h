#pragma once

#include "platform/runtime/Types.h"
#include "platform/windows/Types.h"

#include <optional>
#include <string>

class ControlObject;
class PainterRecord;

struct NewControl {
    ClassRef ancestor; // a system class, or a developer's
    ControlObject& container;
    std::optional<Point> place = {}; // in the container; none: where its class puts it
    std::string name = {}; // none: a default name
    ControlObject const* source = nullptr; // gives it its properties
};

// Declares a control and puts it on the surface: one step to undo. Null when its class cannot be loaded; the
// developer has been told, and nothing has changed.
ControlObject* AddControl(PainterRecord&, NewControl);
