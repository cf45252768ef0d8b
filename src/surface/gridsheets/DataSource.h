#pragma once

#include <string>

class ControlObject;
class PainterRecord;

// Takes over another SELECT for a Gridsheet that is painted. What is drawn stays, and fields go along with
// their columns; when one is gone, the developer is asked before. False: nothing has changed.
bool ChangeSelect(PainterRecord&, ControlObject& gridsheet, std::string const& select);

void EditSelect(PainterRecord&, ControlObject& gridsheet); // asks for its text
