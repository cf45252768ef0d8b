#pragma once

class PainterRecord;

// Keys that reach the surface.
void PressSurfaceKey(PainterRecord&, int virtualKey);
void TypeOnSurface(PainterRecord&, int character); // into the text of the only selected control
