#pragma once

class ControlObject;

// The size of a control that is placed with a single click, measured with the font that it has.
void ApplyDefaultSize(ControlObject&);
