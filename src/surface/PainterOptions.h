#pragma once

class PainterRecord;

// The developer's settings for the layout: grid, and 3D looks of new objects.
void ShowPainterOptions(PainterRecord&);

namespace OptionsDialog {
constexpr int dialog = 6107, default3D = 7209, showGrid = 7307, snapToGrid = 7315, gridX = 7347, gridY = 7348;
}
