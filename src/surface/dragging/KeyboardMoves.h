#pragma once

class PainterRecord;

// An arrow key moves the selected objects by a pixel, or by a step of the grid while that is on. With Shift
// it moves their right and bottom edges.
void PressArrow(PainterRecord&, int virtualKey);
