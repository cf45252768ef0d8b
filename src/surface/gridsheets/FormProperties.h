#pragma once

class ControlObject;
class PainterRecord;
class PropertyList;

// What can be changed on a form's Gridsheet lies in up to three classes. The property list has it in one
// group, for the control of the Gridsheet and for the window that a free form fills. Other objects keep
// theirs.
void ListFormProperties(PainterRecord&, ControlObject& shown, PropertyList&);
