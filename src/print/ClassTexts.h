#pragma once

#include "platform/runtime/Runtime.h"
#include "print/ReportWriter.h"

// What the developer has written for a class.
void PrintDeclarations(ReportWriter&, Runtime&, ClassRef); // shared and instance variables, prototypes
void PrintEventScripts(ReportWriter&, Runtime&, ClassRef);
void PrintFunctions(ReportWriter&, Runtime&, ClassRef);
void PrintStructures(ReportWriter&, Runtime&, EntryId);

// One piece of stored text, as all reports show it
std::string BodyOf(std::string_view text);
std::string_view DeclarationOf(std::string_view text); // "event clicked"
void PrintEventScript(ReportWriter&, std::string_view event, std::string_view text);
void PrintFunctionScript(ReportWriter&, std::string_view text);
void PrintStructureVariables(ReportWriter&, std::string_view name, std::string_view lines);
