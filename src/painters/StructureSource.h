#pragma once

class PainterRecord;

// The text of a structure of its own, with the name that the entry has now.
bool WriteStructureSource(PainterRecord&);
