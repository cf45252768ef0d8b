#pragma once

class PainterRecord;

// The developer's settings for his painters, on one page for each subject.
void ShowPainterOptions(PainterRecord&);

namespace OptionsDialog {
constexpr int general = 6107, prefixes1 = 6120, prefixes2 = 6121; // pages
constexpr int default3D = 7209, showGrid = 7307, snapToGrid = 7315, gridX = 7347, gridY = 7348;
}
