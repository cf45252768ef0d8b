#pragma once

class ControlObject;
class DeviceContext;
class PainterRecord;

// What the surface shows besides the windows of the controls.
void DrawGround(PainterRecord const&, DeviceContext&); // with the dots of the grid
void DrawShapes(PainterRecord const&, ControlObject const& container, DeviceContext&); // with their handles

void RepaintAllControls(PainterRecord const&); // and the ground
