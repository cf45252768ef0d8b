#pragma once

class PainterRecord;

// Lists the standard styles and those in the libraries: windows with a comment that begins with "Style:" or
// "Style". Those in the library of new objects are left out.
void ListFormStyles(PainterRecord&);
