#pragma once

#include "platform/runtime/Runtime.h"
#include "print/ReportWriter.h"

// The report of a window, a user object or a proxy, with all that lies in it. False: the class cannot be
// read.
[[nodiscard]] bool PrintObject(ReportWriter&, Runtime&, ClassRef);
