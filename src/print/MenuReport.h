#pragma once

#include "platform/runtime/Runtime.h"
#include "print/ReportWriter.h"

[[nodiscard]] bool PrintMenu(ReportWriter&, Runtime&, ClassRef); // false: the class cannot be read
