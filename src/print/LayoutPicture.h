#pragma once

#include "platform/runtime/controls/AttributeBlock.h"
#include "print/ReportWriter.h"

// The window or user object as a drawing of lines, with the texts of its controls. One that is wider or
// higher than the page is drawn smaller.
void PrintLayoutPicture(ReportWriter&, AttributeBlock const&);
