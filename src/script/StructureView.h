#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

// View "WSX": types the variables of one structure, of those that the painted object declares, or of the
// painted one itself.
Ref<View> CreateStructureView(ServiceRegistry&, ViewFrame&, Window parent);
