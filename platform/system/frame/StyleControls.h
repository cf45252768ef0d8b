#pragma once

#include "platform/development/CommandIds.h"
#include "platform/drawing/Fonts.h"
#include "platform/system/frame/CommandBar.h"

// What the style bar shows for one painter.
struct StyleValues {
    std::string text;
    LogFont font;
    Colour background = RGB(255, 255, 255), textColour = RGB(0, 0, 0);
    int border = CommandId::BorderNone;
};

void ShowStyle(CommandBar&, StyleValues const&, bool isTypingSize);

// Takes a size in points; else tells why it is none.
[[nodiscard]] std::string TakeSize(LogFont&, std::string const& typed);

// The font after a choice in the style bar; nothing when the command has to do with other things.
std::optional<LogFont> ChangeFont(LogFont const&, CommandBar const&, int command, int notification);

// Bold, italic and underline have buttons of their own.
void ShowFontButtons(Commands&, LogFont const&);
