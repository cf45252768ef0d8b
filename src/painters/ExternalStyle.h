#pragma once

class PainterRecord;

// Asks which library draws an external user object, and how. The answers are its properties.
void EditExternalStyle(PainterRecord&);

namespace ExternalStyleDialog {
constexpr int id = 6155, library = 7397, browse = 7396, className = 7392, text = 7413, style = 7398,
              border = 7390, hScrollBar = 7405, vScrollBar = 7418, okAndScript = 7412, help = 7403;
// Of an object that is drawn here
constexpr int unitsPerLine = 7416, linesPerPage = 7407, unitsPerColumn = 7415, columnsPerPage = 7394;
}
