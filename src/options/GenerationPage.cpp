#include "options/GenerationPage.h"

#include "controls/FieldLook.h"
#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/values/Colours.h"
#include "platform/values/OwnColours.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"

#include <algorithm>

namespace {

constexpr DialogItemResource generationPageItems[] = {
    { "Button", "New Columns", -1, 8, 8, 196, 50, BS_GROUPBOX },
    { "Static", "&Border:", -1, 16, 23, 40, 8, SS_LEFT },
    { "ComboBox", "", GenerationPage::columnBorder, 60, 21, 100, 100, DialogStyle::dropDown },
    { "Static", "&Color:", -1, 16, 40, 40, 8, SS_LEFT },
    { "ComboBox", "", GenerationPage::columnColour, 60, 38, 100, 100, DialogStyle::dropDown },
    { "Button", "New Texts", -1, 8, 66, 196, 50, BS_GROUPBOX },
    { "Static", "B&order:", -1, 16, 81, 40, 8, SS_LEFT },
    { "ComboBox", "", GenerationPage::textBorder, 60, 79, 100, 100, DialogStyle::dropDown },
    { "Static", "Co&lor:", -1, 16, 98, 40, 8, SS_LEFT },
    { "ComboBox", "", GenerationPage::textColour, 60, 96, 100, 100, DialogStyle::dropDown },
};

}

DialogResource const generationPage { 6172, "Generation", 0, 0, pageWidth, pageHeight, DialogStyle::page,
    generationPageItems };

namespace {

struct LookList {
    TypeCode type;
    int border, colour;
};
constexpr LookList lists[] = {
    { SystemType::GridsheetColumn, GenerationPage::columnBorder, GenerationPage::columnColour },
    { SystemType::GridsheetText, GenerationPage::textBorder, GenerationPage::textColour },
};

void Fill(Window page, PainterRecord& painter)
{
    for (auto const& [type, border, colour] : lists) {
        ComboBox const borders(GetDlgItem(page, border)), colours(GetDlgItem(page, colour));
        for (auto const name : FieldLook::BorderNames())
            borders.Add(std::string(name));
        for (auto const& named : OfferedColours())
            colours.Add(named.name);
        auto const look = FieldLook::OfNew(painter.environment, type);
        borders.SelectOrAdd(std::string(FieldLook::NameOf(look.border)));
        colours.SelectOrAdd(ColourText(look.colour));
    }
}

void Apply(Window page, PainterRecord& painter)
{
    for (auto const& [type, border, colour] : lists)
        FieldLook::Store(painter.environment, type, GetDlgItemText(page, border),
            ReadColour(GetDlgItemText(page, colour)).value_or(WindowTextColour));
}

}

std::intptr_t GenerationPageProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::GenerationOptions, Fill, Apply }.Receive(page, message, wParam, lParam);
}
