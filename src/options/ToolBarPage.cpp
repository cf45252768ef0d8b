/*
 * Edits the toolbar of the painted object: whether it is visible, where it is docked, and its
 * floating position and size. Fill copies the properties of the main object into the controls,
 * Accepts checks the four numbers, and Apply writes back what has changed. Apply narrows the
 * numbers to int without a test of its own, so it relies on Accepts having passed on the same
 * contents. The two tables below tie controls to properties for all three.
 */
#include "KVUDO90.h"
#include "options/PainterOptions.h"
#include "painted/Captions.h"
#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/UndoManager.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"

#include <limits>

namespace {

// WS_GROUP on "Top" starts the group of five radio buttons, and the next box with that style ends
// it. A button put between them joins the group for the arrow keys, so the order of these entries
// matters. Items that the code does not address have the id -1.
constexpr DialogItemResource toolBarPageItems[] = {
    { "Button", "&Visible", ToolBarPage::visible, 16, 10, 64, 12, DialogStyle::checkBox },
    { "Button", "Alignment", -1, 8, 28, 80, 86, WS_GROUP | BS_GROUPBOX },
    { "Button", "&Top", ToolBarPage::top, 16, 40, 64, 10, DialogStyle::radioButton | WS_GROUP },
    { "Button", "&Left", ToolBarPage::left, 16, 54, 64, 10, DialogStyle::radioButton },
    { "Button", "&Right", ToolBarPage::right, 16, 68, 64, 10, DialogStyle::radioButton },
    { "Button", "&Bottom", ToolBarPage::bottom, 16, 82, 64, 10, DialogStyle::radioButton },
    { "Button", "&Float", ToolBarPage::floating, 16, 96, 64, 10, DialogStyle::radioButton },
    { "Button", "Float Position", -1, 96, 28, 80, 86, WS_GROUP | BS_GROUPBOX },
    { "Static", "&X:", -1, 104, 42, 24, 9, SS_LEFT },
    { "Edit", "", ToolBarPage::x, 104, 54, 26, 12, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "&Y:", -1, 139, 42, 24, 10, SS_LEFT },
    { "Edit", "", ToolBarPage::y, 138, 54, 26, 12, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "&Width:", -1, 104, 74, 24, 10, SS_LEFT },
    { "Edit", "", ToolBarPage::width, 104, 86, 26, 12, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "Heigh&t:", -1, 139, 74, 24, 10, SS_LEFT },
    { "Edit", "", ToolBarPage::height, 138, 86, 26, 12, DialogStyle::field, WS_EX_CLIENTEDGE },
};

}

DialogResource const toolBarPage { 6131, "ToolBar", 0, 0, pageWidth, pageHeight, DialogStyle::page,
    toolBarPageItems };

namespace {

// Fill, Accepts and Apply all run through this table, so a number added here is shown, checked and
// stored without further code.
constexpr std::pair<int, PropertyWord> numbers[] = {
    { ToolBarPage::x, Property::ToolbarX },
    { ToolBarPage::y, Property::ToolbarY },
    { ToolBarPage::width, Property::ToolbarWidth },
    { ToolBarPage::height, Property::ToolbarHeight },
};
// The index is the value of the alignment property: left 0, top 1, right 2, bottom 3, floating 4.
// This is not the order on the page, and changing it would change what existing values mean.
constexpr int alignments[]
    = { ToolBarPage::left, ToolBarPage::top, ToolBarPage::right, ToolBarPage::bottom, ToolBarPage::floating };

void Fill(Window page, PainterRecord& painter)
{
    auto const& shown = *painter.mainObject;
    for (auto const& [field, property] : numbers)
        SetDlgItemInt(page, field, shown.GetPropertyLong(property));
    CheckDlgButton(page, ToolBarPage::visible, shown.GetPropertyLong(Property::ToolbarVisible));
    // As an unsigned number a negative value becomes very large, so the single comparison below
    // catches both ends of the range. Such a value, say -1 or 5, shows as "Top".
    auto const alignment = static_cast<std::size_t>(shown.GetPropertyLong(Property::ToolbarAlignment));
    CheckDlgButton(page, alignment < std::size(alignments) ? alignments[alignment] : ToolBarPage::top, true);
}

// Takes 64 bits so that a number too large for int is still seen as such: 3000000000 is refused
// here, where a cast to int first could have made it negative.
bool IsPossible(std::int64_t number) { return number >= 0 && number <= std::numeric_limits<int>::max(); }

// Returns false in every case, so that Accepts can return its result directly. The focus moves
// after the message has been closed, to the field that must be corrected.
bool Refuse(Window page, Window field, PainterRecord& painter)
{
    sysMessageBox(painter.environment, page, GetKindName(painter), MB_ICONEXCLAMATION, TextId::InvalidNumber);
    FocusControl(field);
    return false;
}

bool Accepts(Window page, PainterRecord& painter)
{
    // Stops at the first number that is out of range, so one message appears at a time.
    for (auto const& [field, property] : numbers)
        if (!IsPossible(ParseInteger(GetDlgItemText(page, field)).value))
            return Refuse(page, GetDlgItem(page, field), painter);
    return true;
}

void Apply(Window page, PainterRecord& painter)
{
    // Lives until the end of the function, so that the changes to all the properties below fall
    // within this one step.
    OwnUndoStep const step(painter.services.GetService<UndoManager>());
    // A property that already has the value is not set again, so accepting an unchanged page
    // touches nothing in the object.
    auto const set = [&](PropertyWord property, int value) {
        if (painter.mainObject->GetPropertyLong(property) != value)
            painter.mainObject->SetPropertyLong(property, value);
    };
    for (auto const& [field, property] : numbers)
        set(property, static_cast<int>(ParseInteger(GetDlgItemText(page, field)).value));
    set(Property::ToolbarVisible, IsDlgButtonChecked(page, ToolBarPage::visible));
    // The position of the checked button is the value to store: "Right" is the third entry and
    // gives 2. With no button checked the result is 1, the top, which is also what Fill falls back
    // to.
    auto const chosen
        = std::ranges::find_if(alignments, [&](int button) { return IsDlgButtonChecked(page, button) != 0; });
    set(Property::ToolbarAlignment, chosen == std::end(alignments) ? 1 : int(chosen - alignments));
}

}

std::intptr_t KVWS_DlgTBProc(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::ToolBarOptions, Fill, Apply, Accepts }.Receive(
        page, message, wParam, lParam);
}
