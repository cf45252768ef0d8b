#pragma once

#include "surface/saving/WrittenSource.h"

class PainterRecord;

// The text of a structure of its own, with the name that the entry has now.
WrittenSource WriteStructureSource(PainterRecord const&);
