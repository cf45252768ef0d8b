#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

// View "WSCL": the painted object and all controls on it, one row each. It shows what is selected on the
// surface, and selects there what is chosen in it.
Ref<View> CreateControlListView(ServiceRegistry&, ViewFrame&, Window parent);
