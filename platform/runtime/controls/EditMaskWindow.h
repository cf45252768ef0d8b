#pragma once

#include "platform/values/InputMask.h"
#include "platform/windows/Windows.h"

// Of a window of the class "EditMask", an edit of one line. With WS_VSCROLL it has two arrows to go through
// its values. The text that it has is not changed; set it again.
void SetInputMask(Window, InputMask const&);

// In a running window: whoever leaves a text that does not fit is told why, and comes back to it.
void TellRefusals(Window);
// Whether what is typed in such a window, or was until just now, fits. Else its user will be told.
bool AcceptMaskedText();
