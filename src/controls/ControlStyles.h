#pragma once

#include "controls/StyleDefaults.h"
#include "platform/runtime/Catalogue.h"

class ControlObject;

// The style bar's settings as properties of an object.

// False: objects of this kind have no such border, and nothing has changed.
bool SetBorder(ControlObject&, Border);

// What a new control takes.
void ApplyDefaultBorder(StyleDefaults const&, ControlObject&);
void ApplyDefaultSize(ControlObject&); // measured with the font that it has
void ApplyDefaultValues(StyleDefaults const&, ControlObject&); // colours, alignment, text

// After a property has changed.
void ShowInStyleBar(DirtyStyles&, ControlObject const&, PropertyWord);
void RememberStyle(StyleDefaults&, ControlObject const&, PropertyWord); // the next new control takes it
