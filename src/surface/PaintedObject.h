#pragma once

class PainterRecord;
struct PainterOpenRequest;

// Gives the painter the object of the request, with panes and surface, ready to be painted on. It keeps its
// former object until the next one is found and free. A painter that has none in the end closes.
bool KVWS_CreatePaintSurface(PainterRecord&, PainterOpenRequest const&);

void ReleaseAllControls(PainterRecord&); // lets go of the object; what was not saved is forgotten
