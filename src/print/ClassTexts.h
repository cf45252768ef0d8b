#pragma once

#include "platform/runtime/Runtime.h"
#include "print/ReportWriter.h"

// What the developer has written for a class.
void PrintDeclarations(ReportWriter&, Runtime&, ClassRef); // shared and instance variables, prototypes
void PrintEventScripts(ReportWriter&, Runtime&, ClassRef);
void PrintFunctions(ReportWriter&, Runtime&, ClassRef);
void PrintStructures(ReportWriter&, Runtime&, EntryId);
