/*
 * Keeps a LogFont for each Font in one table, built on first use with four stock fonts already in
 * it, so that these are looked up like created ones. A font not in it reads as a default LogFont.
 */
#include "platform/windows/Fonts.h"

#include "platform/windows/ObjectTable.h"

static ObjectTable<Font, LogFont>& Fonts()
{
    static ObjectTable<Font, LogFont> fonts { {
        { GetStockFont(ANSI_FIXED_FONT), { .pitchAndFamily = FIXED_PITCH | FF_MODERN, .face = {} } },
        { GetStockFont(ANSI_VAR_FONT), {} },
        { GetStockFont(SYSTEM_FONT), { .face = "System" } },
        { GetStockFont(DEFAULT_GUI_FONT), {} },
    } };
    return fonts;
}

Font CreateFontIndirect(LogFont const& font) { return Fonts().Add(font); }
Font GetStockFont(int index) { return Font { index }; }
bool DeleteObject(Font font) { return Fonts().Remove(font); }

LogFont GetLogFont(Font font)
{
    LogFont const* const found = Fonts().Find(font);
    return found ? *found : LogFont {};
}
