#pragma once

class ControlObject;
class PainterRecord;

// Hosts may name an object that is gone, or that another painter has: only its address is looked at.
bool IsPlacedOn(PainterRecord const&, ControlObject const&); // and is not the painted object itself
bool HasObject(PainterRecord const&, ControlObject const&); // that one, a placed or a non-visual one
