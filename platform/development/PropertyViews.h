#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

// The view "KVPL": lists the properties of the objects that a painter shows. Null when it could not open.
Ref<View> devCreatePLView(ServiceRegistry&, ViewFrame&, Window parent);
