#pragma once

#include "platform/values/ClassIds.h"

#include <string_view>

class PropertyList;
class Runtime;

// An entry of the property list offers the objects of one kind that the libraries hold, but for those that
// belong to a form.
void OfferClasses(
    PropertyList&, std::string_view entry, Runtime&, TypeCode kind, std::string_view except = {});
