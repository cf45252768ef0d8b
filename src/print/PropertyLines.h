#pragma once

#include "platform/runtime/Instances.h"
#include "print/ReportKinds.h"
#include "print/ReportWriter.h"

// The properties of an object, as its kind has them printed.
void PrintProperties(ReportWriter&, Instance const&, TypeCode, std::string_view fields);
