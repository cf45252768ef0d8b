/*
 * Builds the three script pages of the options sheet and carries values between their controls and
 * the stored settings. MakeScriptPage picks a page by number; its dialog procedure hands every
 * message to a PainterPage, together with the functions that fill, check and apply that page.
 * Filling reads the current settings, applying writes them and then tells the shell once that
 * options have changed. The lists of controls and the tables gone through in step with them are
 * tied by order alone, so both must change together.
 */
#include "script/ScriptOptions.h"

#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/drawing/FontFamilies.h"
#include "platform/system/Settings.h"
#include "platform/system/frame/MessageList.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/values/Colours.h"
#include "platform/values/OwnColours.h"
#include "platform/values/Units.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"
#include "script/ScriptSettings.h"
#include "script/texts/StatementFrames.h"

#include <algorithm>

using namespace ScriptOptions;

namespace {

// Each label stands directly before its control, because Windows passes a label's access key on to
// the next control that can take the focus. The labels share the id -1, as nothing looks them up.
constexpr DialogItemResource scriptTypingPageItems[] = {
    { "Static", "&Font:", -1, 12, 14, 60, 8, SS_LEFT },
    { "ComboBox", "", ScriptOptions::font, 75, 12, 120, 100, DialogStyle::dropDown },
    { "Static", "&Size:", -1, 12, 32, 60, 8, SS_LEFT },
    { "ComboBox", "", ScriptOptions::size, 75, 30, 40, 120, DialogStyle::dropDown },
    { "Static", "&Tab width:", -1, 12, 50, 60, 8, SS_LEFT },
    { "Edit", "", tabWidth, 75, 48, 30, 13, DialogStyle::field | ES_NUMBER, WS_EX_CLIENTEDGE },
    { "Button", "New lines begin &under the one before", indentation, 12, 70, 190, 10,
        DialogStyle::checkBox },
    { "Button", "Pasted statements are in &capitals", capitals, 12, 84, 190, 10, DialogStyle::checkBox },
};

// The boxes count up from firstColour in the order of colourSettings: words at 7511, comments at
// 7515. FillColours and ApplyColours rely on that and on no gaps in the ids.
constexpr DialogItemResource scriptColoursPageItems[] = {
    { "Static", "&Words:", -1, 12, 14, 60, 8, SS_LEFT },
    { "ComboBox", "", firstColour, 75, 12, 80, 120, DialogStyle::dropDown },
    { "Static", "&Types:", -1, 12, 32, 60, 8, SS_LEFT },
    { "ComboBox", "", firstColour + 1, 75, 30, 80, 120, DialogStyle::dropDown },
    { "Static", "Te&xts:", -1, 12, 50, 60, 8, SS_LEFT },
    { "ComboBox", "", firstColour + 2, 75, 48, 80, 120, DialogStyle::dropDown },
    { "Static", "&Numbers:", -1, 12, 68, 60, 8, SS_LEFT },
    { "ComboBox", "", firstColour + 3, 75, 66, 80, 120, DialogStyle::dropDown },
    { "Static", "&Comments:", -1, 12, 86, 60, 8, SS_LEFT },
    { "ComboBox", "", firstColour + 4, 75, 84, 80, 120, DialogStyle::dropDown },
};

// The ids follow the order of messageKinds below. Errors have no box, as they cannot be turned off
// here.
constexpr DialogItemResource scriptMessagesPageItems[] = {
    { "Static", "Besides errors, show", -1, 12, 12, 190, 8, SS_LEFT },
    { "Button", "&Warnings", firstMessage, 12, 26, 190, 10, DialogStyle::checkBox },
    { "Button", "&Database messages", firstMessage + 1, 12, 40, 190, 10, DialogStyle::checkBox },
    { "Button", "&Information", firstMessage + 2, 12, 54, 190, 10, DialogStyle::checkBox },
    { "Button", "&Obsolete words", firstMessage + 3, 12, 68, 190, 10, DialogStyle::checkBox },
};

}

DialogResource const scriptTypingPage { typing, "Script", 0, 0, pageWidth, pageHeight, DialogStyle::page,
    scriptTypingPageItems };
DialogResource const scriptColoursPage { colours, "Script Colors", 0, 0, pageWidth, pageHeight,
    DialogStyle::page, scriptColoursPageItems };
DialogResource const scriptMessagesPage { messages, "Messages", 0, 0, pageWidth, pageHeight,
    DialogStyle::page, scriptMessagesPageItems };

namespace {

// In points. ApplyTyping turns the place in the box back into a size through this table, so the
// box must be filled in the same order.
constexpr int sizes[] = { 8, 9, 10, 11, 12, 14, 16, 18, 20, 24 };

constexpr char usualColour[] = "(Standard)";

void Set(PainterRecord& painter, char const* key, std::string const& value)
{
    sysSetSetting(painter.environment, "kv", key, value);
}

void TellScripts(PainterRecord& painter)
{
    sysNotifyShell(painter.environment, PainterMessage::OptionsChanged);
}

// Also passes the wishes about messages on to the compiler, as ScriptSettings::Read does both.
ScriptSettings Read(PainterRecord& painter)
{
    ScriptSettings settings;
    settings.Read(painter.environment);
    return settings;
}

void Add(ComboBox box, std::string const& text, bool isSelected)
{
    int const place = box.Add(text);
    if (isSelected)
        box.Select(place);
}

// With nothing selected the box gives a negative place, which becomes a huge number here. Callers
// compare it with the size of their list, so that one test covers this case, too.
std::size_t Chosen(Window page, int box)
{
    return static_cast<std::size_t>(ComboBox(GetDlgItem(page, box)).Selected());
}

// Typing

void FillTyping(Window page, PainterRecord& painter)
{
    auto const look = Read(painter).look;
    for (auto const& each : ListFonts())
        Add(ComboBox(GetDlgItem(page, ScriptOptions::font)), each.face,
            each.face == look.font.face || (look.font.face.empty() && each.pitchAndFamily & FIXED_PITCH));
    // Compared in pixels, since the look holds the height already converted. If no offered size
    // has that height, none is selected, and ApplyTyping then leaves the stored size as it is.
    for (int const points : sizes)
        Add(ComboBox(GetDlgItem(page, size)), std::to_string(points),
            vmPointsToPixels(points) == look.font.height);
    SetDlgItemInt(page, tabWidth, look.tabWidth);
    CheckDlgButton(page, indentation, look.keepsIndentation);
    CheckDlgButton(page, capitals, PastesCapitals(painter.environment));
}

// ApplyTyping takes the tab width out of the field without testing that there is a number, so it
// depends on this check having passed. The limits, 1 to 32, are those ReadLook clamps to.
bool AcceptsTyping(Window page, PainterRecord& painter)
{
    return HasNumberBetween(page, painter, tabWidth, 1, widestTab, TextId::NumberOutOfRange);
}

void ApplyTyping(Window page, PainterRecord& painter)
{
    // Listed again rather than remembered: the place chosen in the box is used as the place in
    // this list, so both must run in the same order.
    auto const fonts = ListFonts();
    if (auto const chosen = Chosen(page, font); chosen < fonts.size())
        Set(painter, "ScriptFont", fonts[chosen].face);
    if (auto const chosen = Chosen(page, size); chosen < std::size(sizes))
        Set(painter, "ScriptFontSize", std::to_string(sizes[chosen]));
    Set(painter, "ScriptTabWidth", std::to_string(*GetDlgItemInt(page, tabWidth)));
    Set(painter, "ScriptIndentation", IsDlgButtonChecked(page, indentation) ? "1" : "0");
    // The setting says the opposite of the check box: checked capitals are stored as "0".
    Set(painter, "PasteLowercase", IsDlgButtonChecked(page, capitals) ? "0" : "1");
    TellScripts(painter);
}

// Colours

void FillColours(Window page, PainterRecord& painter)
{
    auto const look = Read(painter).look;
    int id = firstColour;
    for (auto const& [key, colour] : colourSettings) {
        ComboBox const box(GetDlgItem(page, id++));
        Colour const chosen = look.colours.*colour;
        // The usual colour is taken from a fresh TextColours. It is shown as "(Standard)" even if
        // one of the named colours is the same, and the loop below then selects no name.
        bool const isUsual = chosen == TextColours().*colour;
        Add(box, usualColour, isUsual);
        for (auto const& named : OfferedColours())
            if (!named.IsSymbolic())
                Add(box, named.name, !isUsual && named.colour == chosen);
        // A stored colour that is neither usual nor offered gets an entry of its own. Without it
        // the box would have no text, and applying the page would replace that colour with the
        // usual one.
        if (box.Selected() < 0)
            Add(box, ColourText(chosen), true);
    }
}

// Works from the text in the box, not from the place, so an entry added for an unlisted colour is
// read back like a named one. A text that is no colour, such as "(Standard)", falls back to the
// usual colour, which is stored as a number.
void ApplyColours(Window page, PainterRecord& painter)
{
    int id = firstColour;
    for (auto const& [key, colour] : colourSettings)
        Set(painter, key,
            std::to_string(ReadColour(GetDlgItemText(page, id++)).value_or(TextColours().*colour)));
    TellScripts(painter);
}

// Messages

constexpr MessageKind messageKinds[] // in the order of the page
    = { MessageKind::warning, MessageKind::database, MessageKind::information, MessageKind::obsolete };

void FillMessages(Window page, PainterRecord& painter)
{
    int id = firstMessage;
    for (auto const kind : messageKinds)
        CheckDlgButton(page, id++, IsWanted(painter.environment, kind));
}

// Goes through the kinds exactly as FillMessages does, so a box always writes the kind it was
// filled from.
void ApplyMessages(Window page, PainterRecord& painter)
{
    int id = firstMessage;
    for (auto const kind : messageKinds)
        SetWanted(painter.environment, kind, IsDlgButtonChecked(page, id++));
    TellScripts(painter);
}

struct Page {
    int dialog;
    DLGPROC procedure;
};
// A dialog procedure is a plain function without data of its own, so each page gets one with its
// functions built in as template arguments. The PainterPage lives for a single message and can
// remember nothing until the next. Without accepts, a page has no check of its own.
template<auto fill, auto apply, auto accepts = nullptr>
std::intptr_t Procedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::PainterOptions, fill, apply, accepts }.Receive(
        page, message, wParam, lParam);
}
// In the order of the page numbers: 0 typing, 1 colours, 2 messages.
constexpr Page pages[] = {
    { typing, Procedure<FillTyping, ApplyTyping, AcceptsTyping> },
    { colours, Procedure<FillColours, ApplyColours> },
    { messages, Procedure<FillMessages, ApplyMessages> },
};

}

// The number is used as an index without a check and must be 0 to 2. The page keeps the painter's
// address, so the painter has to outlive it.
PropertyPage MakeScriptPage(int number, PainterRecord& painter)
{
    auto const& page = pages[number];
    return { page.dialog, page.procedure, &painter };
}
