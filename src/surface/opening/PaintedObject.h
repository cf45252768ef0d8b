#pragma once

class PainterRecord;
struct PainterOpenRequest;

// Gives the painter the object of the request, as KVWS_CreatePaintSurface does for hosts. What the painter
// has not saved is forgotten: whoever calls this has asked about it.
bool OpenPaintedObject(PainterRecord&, PainterOpenRequest const&);
void ReleaseAllControls(PainterRecord&); // lets go of the object; what was not saved is forgotten
