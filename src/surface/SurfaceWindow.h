#pragma once

class PainterRecord;

// Makes the window on which the painted object is drawn, with those of all its controls, in the painter's
// surfaceContainer. They go when the container does, or with DestroyWindow. False: there is none.
bool CreateSurfaceWindow(PainterRecord&);
