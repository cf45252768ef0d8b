#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

// View "WSTM": a menu as a tree.
Ref<View> CreateTreeMenuView(ServiceRegistry&, ViewFrame&, Window parent);
