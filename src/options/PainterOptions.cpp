#include "options/PainterOptions.h"

#include "KVUDO90.h"
#include "options/GenerationPage.h"
#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/development/ViewCodes.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/system/Settings.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"

namespace {

constexpr DialogItemResource painterOptionsPageItems[] = {
    { "Button", "&Snap to Grid", OptionsDialog::snapToGrid, 12, 12, 100, 10, DialogStyle::checkBox },
    { "Button", "Show &Grid", OptionsDialog::showGrid, 12, 26, 100, 10, DialogStyle::checkBox },
    { "Button", "Default to &3D", OptionsDialog::default3D, 12, 40, 100, 10, DialogStyle::checkBox },
    { "Static", "Grid &width:", -1, 12, 60, 48, 8, SS_LEFT },
    { "Edit", "", OptionsDialog::gridX, 63, 58, 30, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "Grid &height:", -1, 12, 77, 48, 8, SS_LEFT },
    { "Edit", "", OptionsDialog::gridY, 63, 75, 30, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
};

}

DialogResource const painterOptionsPage { 6107, "General", 0, 0, pageWidth, pageHeight, DialogStyle::page,
    painterOptionsPageItems };

namespace {

void Fill(Window dialog, PainterRecord& painter)
{
    LayoutGrid grid;
    grid.Read(painter.environment);
    CheckDlgButton(dialog, OptionsDialog::snapToGrid, grid.on);
    CheckDlgButton(dialog, OptionsDialog::showGrid, grid.show);
    CheckDlgButton(dialog, OptionsDialog::default3D, IsDefault3D(painter.environment));
    for (int const look : { OptionsDialog::showGrid, OptionsDialog::default3D })
        ShowWindow(GetDlgItem(dialog, look), painter.environment.IsRestricted() ? SW_HIDE : SW_SHOWNA);
    SetDlgItemInt(dialog, OptionsDialog::gridX, grid.x);
    SetDlgItemInt(dialog, OptionsDialog::gridY, grid.y);
}

void Apply(Window dialog, PainterRecord& painter)
{
    LayoutGrid const grid { .on = IsDlgButtonChecked(dialog, OptionsDialog::snapToGrid) != 0,
        .show = IsDlgButtonChecked(dialog, OptionsDialog::showGrid) != 0,
        .x = GetDlgItemInt(dialog, OptionsDialog::gridX).value_or(0),
        .y = GetDlgItemInt(dialog, OptionsDialog::gridY).value_or(0) };
    grid.Write(painter.environment);
    sysSetSetting(painter.environment, "Window", "Default3D",
        IsDlgButtonChecked(dialog, OptionsDialog::default3D) ? "1" : "0");
    sysNotifyShell(painter.environment, PainterMessage::OptionsChanged);
}

}

std::intptr_t KVWS_DlgOptionsProc(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::PainterOptions, Fill, Apply }.Receive(page, message, wParam, lParam);
}

bool RefuseName(PainterRecord const& painter, Window page, int field)
{
    sysMessageBox(painter.environment, page, GetKindName(painter), MB_ICONEXCLAMATION, TextId::InvalidName,
        GetDlgItemText(page, field));
    FocusControl(GetDlgItem(page, field));
    return false;
}

std::intptr_t KVWS_DlgCLDebugProc(Window, unsigned, WPARAM, LPARAM) { return 0; }

void ShowPainterOptions(PainterRecord& painter)
{
    SettingsInDialog const onlyChanges(painter.environment);
    std::vector<PropertyPage> own;
    bool const hasOnlyScript = painter.kind.type == SystemType::FunctionObject;
    if (painter.kind.type == SystemType::Menu)
        own.push_back({ menuPrefixPage.id, MenuPageProcedure, &painter });
    else if (!hasOnlyScript)
        own.push_back({ painterOptionsPage.id, KVWS_DlgOptionsProc, &painter });
    bool const hasFields = painter.kind.isForm || painter.kind.base == SystemType::GridsheetObject;
    if (painter.kind.HasSurface() && !hasFields) {
        own.push_back({ firstPrefixPage.id, KVWS_DlgPrefixesProc, &painter });
        own.push_back({ secondPrefixPage.id, KVWS_DlgPrefixesProc, &painter });
    }
    if (hasFields)
        own.push_back({ generationPage.id, GenerationPageProcedure, &painter });
    std::vector<PropertyPage*> pages;
    for (auto& page : own)
        pages.push_back(&page);
    for (int i = 0; i < 3; ++i) {
        OptionsPage ofView { .page = i };
        painter.TellViews(NotifyCode::MakeOptionsPage, &ofView);
        if (ofView.made)
            pages.push_back(ofView.made);
    }
    PropertyPage completion { completionPage.id, CompletionPageProcedure, &painter };
    if (painter.kind.views.Has(ViewCode::script) && !painter.kind.isForm)
        pages.push_back(&completion);
    PropertyPage toolBar { toolBarPage.id, KVWS_DlgTBProc, &painter };
    if (painter.kind.type == SystemType::Window && !painter.kind.isForm)
        pages.push_back(&toolBar);
    vmRunPropertySheet(
        painter.frameWindow, LoadString(hasOnlyScript ? TextId::EditorOptions : TextId::Options), pages);
}
