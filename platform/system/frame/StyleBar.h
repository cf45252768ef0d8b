#pragma once

#include "platform/development/Environment.h"
#include "platform/drawing/Fonts.h"
#include "platform/windows/Messages.h"

#include <string_view>

// The style bar shows how the selected objects look, and reports what the developer chooses instead. Each
// painter has its own values. `painter` is a frame, a painter window or any window within.

// The text box. A change, also this one, reaches the painter window as WM_COMMAND with
// EN_CHANGE.
void sysSetStyleText(Environment&, Window painter, std::string_view, bool enabled);
// Characters typed on the surface go there. None while it is disabled.
Window sysStyleTextBox(Environment&, Window painter);

// Nothing is shown for a face that is empty, a height of 0, the button's own number in place of a border, and
// the transparent colour.
void sysSetFontBox(Environment&, Window painter, LogFont const&);
void sysSetBorderButton(Environment&, Window painter, int button, int border);
void sysSetColorButton(Environment&, Window painter, int button, Colour);

// WM_NOTIFY to the painter window
enum StyleNotification { STYLE_FONT = 100, STYLE_COLOR = -1001 };
struct StyleFontNotice { // STYLE_FONT: face, size, bold, italic or underline has been chosen
    NotifyHeader header;
    LogFont before, font; // what is the same in both was not chosen
};
struct StyleColorNotice { // STYLE_COLOR: header.id is the button
    NotifyHeader header;
    Colour colour = 0;
};
