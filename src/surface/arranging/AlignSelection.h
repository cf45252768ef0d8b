#pragma once

class PainterRecord;

// The commands Align, Space and Size: the other selected controls follow the one that was selected first.
// They are compared where they are seen, also when they lie in different containers.
void AlignSelection(PainterRecord&, int command);
