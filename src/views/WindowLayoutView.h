#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

// View "WSL": the surface on which a painter shows its object, in a frame that scrolls it. Null in a painter
// whose object has no layout.
Ref<View> CreateWindowLayoutView(ServiceRegistry&, ViewFrame&, Window parent);
