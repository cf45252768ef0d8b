#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

// View "WSBM": a menu as it looks in a running window, with the tool bars that its items define.
Ref<View> CreateBarMenuView(ServiceRegistry&, ViewFrame&, Window parent);
