#pragma once

#include "platform/windows/KnownWindow.h"

// A button that stays pressed, with an icon above its text. Its dialog presses one of several and releases
// the others.
constexpr char drawButtonClass[] = "kvdrawbt90";

enum DrawButtonMessage : unsigned {
    DBM_SETPRESSED = 0x401, // 1 or 0
    DBM_ISPRESSED = 0x402,
    DBM_SETICON = 0x403, // an Icon
};

class IconButton : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    bool IsPressed() const { return SendMessage(*this, DBM_ISPRESSED) != 0; }
    void SetPressed(bool on) const { SendMessage(*this, DBM_SETPRESSED, on); }
    void SetIcon(Icon icon) const { SendMessage(*this, DBM_SETICON, icon); }
};

enum DrawButtonNotification {
    DBN_CLICKED = 1,
    DBN_NEXT = 2, // the keys that lead to other buttons
    DBN_LEFT = 3,
    DBN_RIGHT = 4,
    DBN_UP = 5,
    DBN_FOCUS = 6,
    DBN_DOUBLECLICKED = 7,
};
