#pragma once

class PainterRecord;

// Commands about controls that show a Gridsheet.
bool CanModifyGridsheet(PainterRecord const&); // the current object shows one
void ModifyGridsheet(PainterRecord&); // opens it in its painter
void RefreshGridsheetControls(PainterRecord&); // after a Gridsheet was saved
