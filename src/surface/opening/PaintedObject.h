#pragma once

class PainterRecord;

void ReleaseAllControls(PainterRecord&); // lets go of the object; what was not saved is forgotten
