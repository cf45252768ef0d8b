#pragma once

class PainterRecord;

// Shows a window as it is drawn, saved or not, and as it will work. Nothing is stored.
void Preview(PainterRecord&);
