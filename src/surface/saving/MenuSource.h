/*
 * Declares the function that turns a painted menu into source pieces.
 */
#pragma once

#include "surface/saving/WrittenSource.h"

class PainterRecord;

WrittenSource GenerateMenuSource(PainterRecord const&);
