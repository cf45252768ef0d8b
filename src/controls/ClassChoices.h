#pragma once

#include "platform/values/ClassIds.h"

#include <string_view>

class PropertyList;
class Runtime;

// An entry of the property list offers the objects of one kind that the libraries hold.
void OfferClasses(PropertyList&, std::string_view entry, Runtime&, TypeCode kind);
