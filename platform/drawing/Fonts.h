#pragma once

#include "platform/drawing/Handles.h"

#include <string>

// Fonts are shared by number like the other drawing objects. One that is gone looks like the usual font.
struct LogFont {
    int height = 0; // pixels; the sign does not matter, 0 is the usual size
    int weight = 400; // from 600 on: bold
    int escapement = 0;
    bool italic = false, underline = false, strikeOut = false;
    int charSet = 0;
    int pitchAndFamily = 0;
    std::string face;

    friend bool operator==(LogFont const&, LogFont const&) = default;
};
enum {
    DEFAULT_PITCH = 0,
    FIXED_PITCH = 1,
    VARIABLE_PITCH = 2,
    FF_ROMAN = 0x10,
    FF_SWISS = 0x20,
    FF_MODERN = 0x30
};
Font CreateFontIndirect(LogFont const&);
LogFont GetLogFont(Font);
bool DeleteObject(Font); // false: it was gone already, or is a stock font

enum { ANSI_FIXED_FONT = 11, ANSI_VAR_FONT = 12, SYSTEM_FONT = 13, DEFAULT_GUI_FONT = 17 };
Font GetStockFont(int);

class ScaledFont;
ScaledFont& ScaledFontOf(Font); // its characters, for whoever draws them
