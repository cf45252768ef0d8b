#pragma once

class PainterRecord;

// What the opened object has for something that its ancestor has lost: the developer is told what waits, and
// what says nothing goes.
void CheckOrphans(PainterRecord&);
