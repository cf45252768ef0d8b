#pragma once

#include "platform/libraries/Libraries.h"
#include "print/ReportWriter.h"

// All entries of a library by kind, with date, time, size and comment.
void PrintDirectory(ReportWriter&, Library const&);
