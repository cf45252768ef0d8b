#pragma once

#include "platform/runtime/Instances.h"
#include "print/ReportKinds.h"
#include "print/ReportWriter.h"

// `properties` as in ReportKind.
void PrintProperties(ReportWriter&, Instance const&, TypeCode, std::string_view properties);
