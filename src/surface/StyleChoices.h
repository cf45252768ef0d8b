#pragma once

struct StyleColorNotice;
struct StyleFontNotice;
class PainterRecord;

// The style bar shows how the selected controls look, or the painted object when nothing is selected. Where
// they differ it shows nothing. New controls take the looks of the first selected one of their kind.
void ShowStyleBar(PainterRecord&);

// What the developer chooses there goes to all of them, as one step to undo.
void ChooseAlignment(PainterRecord&, int command);
void ChooseBorder(PainterRecord&, int command);
void ToggleAutoHeight(PainterRecord&, int command);
void ChooseColour(PainterRecord&, StyleColorNotice const&);
void ChooseFont(PainterRecord&, StyleFontNotice const&);
void TypeStyleText(PainterRecord&); // gives the keyboard to that box, when an object has a text
void TakeStyleText(PainterRecord&); // typed into the text box, for the only selected control
