/*
 * Each function begins its own object on the writer and prints from the text it is given;
 * PrintApplication also needs the runtime, to find references.
 */
#pragma once

#include "platform/runtime/Runtime.h"
#include "print/ReportWriter.h"

// Reports of what is printed from its text.
void PrintApplication(ReportWriter&, Runtime&, ClassRef, std::string_view name, std::string_view text);
void PrintFunction(ReportWriter&, std::string_view name, std::string_view text);
void PrintStructure(ReportWriter&, std::string_view name, std::string_view text);
void PrintQuery(ReportWriter&, std::string_view name, std::string_view text);
void PrintPipeline(ReportWriter&, std::string_view name, std::string_view text);
