#pragma once

class PainterRecord;

// Fonts and colours of new objects, the icon, and the types of the variables that every application has.
// What the developer applies there is one step to undo.
void EditApplicationRecord(PainterRecord&);
