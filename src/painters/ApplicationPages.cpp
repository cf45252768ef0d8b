/*
 * Edits an application's settings in one property sheet: fonts, text colours, the icon and the
 * class names of its system variables. Fonts and colours are edited in local copies that go back
 * into the record when the sheet returns, while the page of variable types writes into the
 * painter's record itself. The record is then compared with a copy taken before the sheet ran, and
 * a difference becomes a single undo step and a notice to the views. The type names are checked
 * against the class table before they count as acceptable.
 */
#include "painters/ApplicationPages.h"

#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "painters/ApplicationText.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/runtime/Classes.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/ApplicationRecord.h"
#include "platform/system/UserMessages.h"
#include "platform/system/ValuePages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"

namespace {

// The fields with the types of the system's variables
enum { caType = 7162, daType = 7163, saType = 7164, errorType = 7129, messageType = 7141 };

// Each label stands directly before its field, because the key marked by & in a static text moves
// the focus to the next control that can take it. The rows are 17 units apart.
constexpr DialogItemResource variableTypesPageItems[] = {
    { "Static", "SQL&CA:", -1, 7, 9, 50, 8, SS_LEFT },
    { "Edit", "", caType, 60, 7, 140, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "SQL&DA:", -1, 7, 26, 50, 8, SS_LEFT },
    { "Edit", "", daType, 60, 24, 140, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "SQL&SA:", -1, 7, 43, 50, 8, SS_LEFT },
    { "Edit", "", saType, 60, 41, 140, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "&Error:", -1, 7, 60, 50, 8, SS_LEFT },
    { "Edit", "", errorType, 60, 58, 140, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "&Message:", -1, 7, 77, 50, 8, SS_LEFT },
    { "Edit", "", messageType, 60, 75, 140, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
};

}

DialogResource const variableTypesPage { 6082, "Variable Types", 0, 0, pageWidth, pageHeight,
    DialogStyle::page, variableTypesPageItems };

namespace {

// Holds the state that the record does not have at the moment. The record is referred to, not
// copied, so it has to outlive this step.
class RecordChange final : public UndoUnit {
public:
    RecordChange(ApplicationRecord& changed, ApplicationRecord former)
        : record(changed)
        , other(std::move(former))
    {
    }
    bool Undo() override { return Swap(); }
    bool Redo() override { return Swap(); }
    std::string Description() const override { return LoadString(TextId::PropertyChangeStep); }

private:
    // One exchange serves both directions. With new settings B in the record and A in other, Undo
    // leaves A in the record and B here, and Redo turns that round again.
    bool Swap()
    {
        std::swap(record, other);
        return true;
    }

    ApplicationRecord& record;
    ApplicationRecord other; // as it was before, or will be again
};

// Variable types

constexpr int typeFields[] = { caType, daType, saType, errorType, messageType }; // by SystemVariable::Place

// The position in typeFields is also the index into the record's types, so the two orders must
// stay the same; TakeTypes and AcceptsTypes count in the same way.
void FillTypes(Window page, PainterRecord& painter)
{
    for (std::size_t place = 0; int const field : typeFields) {
        EditField(GetDlgItem(page, field)).LimitText(longestName);
        SetDlgItemText(page, field, RecordOf(painter).types[place++]);
    }
}

// A name passes when the class found for it has the system type the variable is based on. The name
// itself is not compared, so a class with another name but the same system type passes too.
// Nothing is stored here.
bool AcceptsTypes(Window page, PainterRecord& painter)
{
    for (std::size_t place = 0; int const field : typeFields) {
        auto const type = GetDlgItemText(page, field);
        auto const& variable = systemVariables[place++];
        auto& runtime = painter.environment.runtime;
        if (vmGetSystemType(runtime, vmFindSystemClass(runtime, type)) == variable.base)
            continue;
        // The first wrong field ends the check. With bad names for SQLDA and Error, only SQLDA is
        // reported, and Error comes up at the next check.
        sysMessageBox(painter.environment, page, LoadString(TextId::ApplicationMessageCaption),
            MB_ICONEXCLAMATION, TextId::IllegalVariableType, variable.name, type, variable.usualType);
        FocusControl(GetDlgItem(page, field));
        return false;
    }
    return true;
}

// Stores the texts unchecked, since the check is AcceptsTypes, which is given to the same page. It
// changes the live record while the sheet is still open.
void TakeTypes(Window page, PainterRecord& painter)
{
    for (std::size_t place = 0; int const field : typeFields)
        RecordOf(painter).types[place++] = GetDlgItemText(page, field);
}

std::intptr_t TypesProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // The page object is made anew for each message, so nothing can be kept in it from one message
    // to the next.
    return PainterPage { HelpTopic::VariableTypes, FillTypes, TakeTypes, AcceptsTypes }.Receive(
        page, message, wParam, lParam);
}

}

void EditApplicationRecord(PainterRecord& painter)
{
    constexpr char const* fontLabels[] = { "Text Font", "Column Font", "Header Font", "Label Font" };
    auto& record = RecordOf(painter);
    // Must be copied before the sheet runs, because TakeTypes changes the record during it.
    auto const before = record;

    std::vector<FontSetting> fonts;
    // The labels are in the order of record.fonts: the label's position is the index of the font
    // it names.
    for (std::size_t use = 0; char const* const label : fontLabels)
        fonts.push_back({ label, record.fonts[use++] });
    auto& text = fonts[ApplicationRecord::text];
    text.hasColours = true;
    text.textColor = record.textColor;
    text.backColor = record.backColor;
    FileSetting icon { "Icon", "Icons (*.ico),*.ico,All Files (*.*),*.*,", record.icon };

    // The results are read from the elements of fonts after the sheet, so that vector must not
    // grow or be reordered once pages have been made for them.
    std::vector<PropertyPage> own;
    for (auto& font : fonts)
        own.push_back(vmFontPage(font));
    own.push_back(vmTextPage(icon));
    own.push_back({ variableTypesPage.id, TypesProcedure, &painter });
    // Pointers are taken only when own is full; another push_back could move its elements and
    // leave them dangling.
    std::vector<PropertyPage*> pages;
    for (auto& page : own)
        pages.push_back(&page);
    vmRunPropertySheet(painter.frameWindow, LoadString(TextId::ApplicationMessageCaption), pages);

    // The sheet's result is not looked at. Whether anything has changed is decided by the
    // comparison below.
    std::ranges::transform(fonts, record.fonts.begin(), &FontSetting::font);
    record.textColor = text.textColor;
    record.backColor = text.backColor;
    if (record == before)
        return;
    // The record has its new state already, so the step is only added, not run. It gets the former
    // state for its first Undo.
    painter.services.GetService<UndoManager>()->Add(std::make_shared<RecordChange>(record, before));
    painter.TellViews(NotifyCode::Changed);
}
