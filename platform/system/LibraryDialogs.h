#pragma once

#include "platform/development/Environment.h"

#include <string_view>

// Tells why the entry that was just to be loaded was not.
void libReportOpenFailure(Environment&, Window owner, std::string_view caption, std::string_view name);
