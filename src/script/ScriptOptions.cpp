#include "script/ScriptOptions.h"

#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/system/Settings.h"
#include "platform/system/StyleControls.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "script/ScriptSettings.h"

#include <algorithm>

using namespace ScriptOptions;

namespace {

constexpr int sizes[] = { 8, 9, 10, 11, 12, 14, 16, 18, 20, 24 };

struct NamedColour {
    char const* name;
    Colour colour;
};
constexpr NamedColour namedColours[] = {
    { "Black", RGB(0, 0, 0) },
    { "Gray", RGB(128, 128, 128) },
    { "Red", RGB(192, 0, 0) },
    { "Brown", RGB(128, 64, 0) },
    { "Green", RGB(0, 112, 0) },
    { "Teal", RGB(0, 112, 128) },
    { "Blue", RGB(0, 0, 192) },
    { "Purple", RGB(128, 0, 128) },
};
constexpr char usualColour[] = "(Standard)";

void Set(PainterRecord& painter, char const* key, std::string const& value)
{
    sysSetSetting(painter.environment, "kv", key, value);
}

bool TellScripts(PainterRecord& painter)
{
    painter.TellViews(NotifyCode::EditorSettingsChanged);
    return true;
}

ScriptSettings Read(PainterRecord& painter)
{
    ScriptSettings settings;
    settings.Read(painter.environment);
    return settings;
}

void Add(Window box, std::string const& text, bool isSelected)
{
    auto const place = SendMessage(box, CB_ADDSTRING, {}, text.c_str());
    if (isSelected)
        SendMessage(box, CB_SETCURSEL, place);
}

std::size_t Chosen(Window page, int box)
{
    return static_cast<std::size_t>(SendMessage(GetDlgItem(page, box), CB_GETCURSEL));
}

// Typing

void FillTyping(Window page, PainterRecord& painter)
{
    auto const look = Read(painter).look;
    for (auto const& each : ListFonts())
        Add(GetDlgItem(page, ScriptOptions::font), each.face,
            each.face == look.font.face || (look.font.face.empty() && each.pitchAndFamily & FIXED_PITCH));
    for (int const points : sizes)
        Add(GetDlgItem(page, size), std::to_string(points), MulDiv(points, 96, 72) == look.font.height);
    SetDlgItemInt(page, tabWidth, look.tabWidth);
    CheckDlgButton(page, indentation, look.keepsIndentation);
    CheckDlgButton(page, capitals, !sysGetSettingInt(painter.environment, "kv", "PasteLowercase", 1));
}

bool ApplyTyping(Window page, PainterRecord& painter)
{
    auto const fonts = ListFonts();
    if (auto const chosen = Chosen(page, font); chosen < fonts.size())
        Set(painter, "ScriptFont", fonts[chosen].face);
    if (auto const chosen = Chosen(page, size); chosen < std::size(sizes))
        Set(painter, "ScriptFontSize", std::to_string(sizes[chosen]));
    Set(painter, "ScriptTabWidth", std::to_string(GetDlgItemInt(page, tabWidth).value_or(usualTabWidth)));
    Set(painter, "ScriptIndentation", IsDlgButtonChecked(page, indentation) ? "1" : "0");
    Set(painter, "PasteLowercase", IsDlgButtonChecked(page, capitals) ? "0" : "1");
    return TellScripts(painter);
}

// Colours

void FillColours(Window page, PainterRecord& painter)
{
    auto const look = Read(painter).look;
    int id = firstColour;
    for (auto const& [key, colour] : colourSettings) {
        Window const box = GetDlgItem(page, id++);
        Add(box, usualColour, true);
        for (auto const& [name, named] : namedColours)
            Add(box, name, named == look.colours.*colour && named != TextColours().*colour);
    }
}

bool ApplyColours(Window page, PainterRecord& painter)
{
    int id = firstColour;
    for (auto const& [key, colour] : colourSettings) {
        auto const chosen = Chosen(page, id++);
        auto const next = chosen == 0 || chosen > std::size(namedColours) ? TextColours().*colour
                                                                          : namedColours[chosen - 1].colour;
        Set(painter, key, std::to_string(next));
    }
    return TellScripts(painter);
}

// Messages

constexpr char const* messageKeys[]
    = { "CompilerWarnings", "DatabaseWarnings", "InformationMessages", "ObsoleteMessages" };

void FillMessages(Window page, PainterRecord& painter)
{
    int id = firstMessage;
    for (auto const* const key : messageKeys)
        CheckDlgButton(page, id++, sysGetSettingInt(painter.environment, "kv", key, 1) != 0);
}

bool ApplyMessages(Window page, PainterRecord& painter)
{
    int id = firstMessage;
    for (auto const* const key : messageKeys)
        Set(painter, key, IsDlgButtonChecked(page, id++) ? "1" : "0");
    return TellScripts(painter);
}

struct Page {
    int dialog;
    DLGPROC procedure;
};
template<auto fill, auto apply>
std::intptr_t Procedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::PainterOptions, fill, apply }.Receive(page, message, wParam, lParam);
}
constexpr Page pages[] = {
    { typing, Procedure<FillTyping, ApplyTyping> },
    { colours, Procedure<FillColours, ApplyColours> },
    { messages, Procedure<FillMessages, ApplyMessages> },
};

}

PropertyPage MakeScriptPage(int number, PainterRecord& painter)
{
    auto const& page = pages[number];
    return { page.dialog, page.procedure, &painter };
}
