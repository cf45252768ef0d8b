#pragma once

#include "platform/runtime/AttributeBlock.h"

class ControlObject;
class StyleDefaults;

// The style bar's settings as properties of an object.

// False: objects of this kind have no such border, and nothing has changed.
bool SetBorder(ControlObject&, Border);

// What a new control takes.
void KVWS_ObjectInitFonts(StyleDefaults const&, ControlObject&);
void ApplyDefaultBorder(StyleDefaults const&, ControlObject&);
void ApplyDefaultSize(ControlObject&); // measured with the font that it has
void ApplyDefaultValues(StyleDefaults const&, ControlObject&); // colours, alignment, text
