#pragma once

#include "platform/drawing/Drawing.h"

// The mark before which text is typed. One at a time, it belongs to the focus window. It blinks by inverting
// pixels: BeginPaint hides it and EndPaint shows it again, whoever else draws there does the same.
bool CreateCaret(Window, Size);
bool DestroyCaret();
bool SetCaretPos(Point);
bool ShowCaret(Window);
bool HideCaret(Window);
Rect CaretPlace(); // on the screen. Empty: nobody types
