#pragma once

class ControlObject;
class DeviceContext;
class PainterRecord;

// A band of a painted Gridsheet with its sample rows and its bar; handles come later.
void DrawBandOnSurface(PainterRecord const&, ControlObject const& band, DeviceContext&);
