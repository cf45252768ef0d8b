#pragma once

#include "platform/runtime/controls/AttributeBlock.h"

// What vmFillAttributes gives, for the finished application: it knows nothing of containers that the ancestor
// has lost.
AttributeBlock vmFillRunningAttributes(Runtime&, Ref<Instance> const&);
