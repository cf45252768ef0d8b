#pragma once

#include "controls/ControlObject.h"

// The object of a stored or newly declared class, without a window yet. Null when there is no such class, or
// when its kind has no object of its own, as the parts of a graph.
std::unique_ptr<ControlObject> CreateControlObject(ControlHost&, ClassRef);
// The same with a block that is there already, such as one in the block of a container.
std::unique_ptr<ControlObject> CreateControlObject(ControlHost&, ClassRef, AttributeBlock);
