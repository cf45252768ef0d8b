/*
 * Declares the factory of the view that lists an object's structures.
 */
#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

Ref<View> CreateStructureListView(ServiceRegistry&, ViewFrame&, Window parent); // "WSSL"
