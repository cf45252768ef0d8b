#pragma once

#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"

// Tells the keys that answer a message box from those of somebody who writes on and has not seen it. Letters,
// digits and blanks are text, with all behind them up to Return or Escape, and never answer. Other keys do
// what they do in any dialog: with Alt at once, without it half a second later.
class TypingOn {
public:
    explicit TypingOn(Window defaultButton);

    bool Takes(Message const& key); // it was meant for another place

private:
    bool IsText(Message const&) const;
    bool IsSoon() const;

    Window const first;
    // When there was text; at first, when the box came, and the press before it.
    unsigned last = GetTickCount(), lastPress = GetMessageTime();
    bool isBehindText = false;
};
