#pragma once

#include "controls/ControlObject.h"

class PainterRecord;

// The object of a class of the painted entry with all that it holds, as they were last compiled. Not on the
// surface yet. Null when the class cannot be loaded, because something that it names is gone.
std::unique_ptr<ControlObject> CreateDesignObject(PainterRecord&, ClassRef);
