/*
 * Declares the factories of two views, an object's event list and its function list.
 */
#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"

class ServiceRegistry;

Ref<View> CreateEventListView(ServiceRegistry&, ViewFrame&, Window parent); // "WSEL"
Ref<View> CreateFunctionListView(ServiceRegistry&, ViewFrame&, Window parent); // "WSFL"
