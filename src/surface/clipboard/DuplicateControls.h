#pragma once

class PainterRecord;

// Puts a copy of each selected control below it, and selects the copies: one step to undo.
void DuplicateSelection(PainterRecord&);
