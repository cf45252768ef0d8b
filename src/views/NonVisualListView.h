#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

// View "WSNC": what the painted object holds beside its controls, such as a data store. A painted object that
// has no face itself is one of the rows.
Ref<View> CreateNonVisualListView(ServiceRegistry&, ViewFrame&, Window parent);
