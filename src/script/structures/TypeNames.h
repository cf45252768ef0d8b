#pragma once

#include "platform/values/ClassIds.h"

#include <string>
#include <vector>

class Runtime;

// The types that are offered for variables of an object, in order; any other can be typed.
std::vector<std::string> ListOfferedTypes(Runtime&, EntryId);
