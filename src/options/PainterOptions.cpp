#include "options/PainterOptions.h"

#include "KVUDO90.h"
#include "options/GenerationPage.h"
#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/development/ViewCodes.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/system/Application.h"
#include "platform/system/Settings.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/TextIds.h"
#include "surface/SurfacePicture.h"

namespace {

bool Is3D(PainterRecord const& painter)
{
    return sysGetSettingInt(painter.environment, "Window", "Default3D", 1);
}

void Fill(Window dialog, PainterRecord& painter)
{
    CheckDlgButton(dialog, OptionsDialog::snapToGrid, painter.grid.on);
    CheckDlgButton(dialog, OptionsDialog::showGrid, painter.grid.show);
    CheckDlgButton(dialog, OptionsDialog::default3D, Is3D(painter));
    SetDlgItemInt(dialog, OptionsDialog::gridX, painter.grid.x);
    SetDlgItemInt(dialog, OptionsDialog::gridY, painter.grid.y);
}

int SpacingIn(Window dialog, int item)
{
    auto const pixels = GetDlgItemInt(dialog, item).value_or(0);
    return pixels < 1 ? LayoutGrid::spacing : pixels;
}

bool Apply(Window dialog, PainterRecord& painter)
{
    painter.grid.on = IsDlgButtonChecked(dialog, OptionsDialog::snapToGrid);
    painter.grid.show = IsDlgButtonChecked(dialog, OptionsDialog::showGrid);
    painter.grid.x = SpacingIn(dialog, OptionsDialog::gridX);
    painter.grid.y = SpacingIn(dialog, OptionsDialog::gridY);
    painter.grid.Write(painter.environment);
    if (bool const is3D = IsDlgButtonChecked(dialog, OptionsDialog::default3D); is3D != Is3D(painter)) {
        sysSetSetting(painter.environment, "Window", "Default3D", is3D ? "1" : "0");
        painter.defaults.ResetColours(CurrentApplication(painter.environment), is3D); // the rest was chosen
    }
    RepaintAllControls(painter);
    return true;
}

}

std::intptr_t KVWS_DlgOptionsProc(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::PainterOptions, Fill, Apply }.Receive(page, message, wParam, lParam);
}

std::intptr_t KVWS_DlgCLDebugProc(Window, unsigned, WPARAM, LPARAM) { return 0; }

void ShowPainterOptions(PainterRecord& painter)
{
    std::vector<PropertyPage> own;
    bool const hasOnlyScript = painter.kind.type == SystemType::FunctionObject;
    if (painter.kind.type == SystemType::Menu)
        own.push_back({ OptionsDialog::menu, MenuPageProcedure, &painter });
    else if (!hasOnlyScript)
        own.push_back({ OptionsDialog::general, KVWS_DlgOptionsProc, &painter });
    bool const hasFields = painter.kind.isForm || painter.kind.base == SystemType::GridsheetObject;
    if (painter.kind.HasSurface() && !hasFields) {
        own.push_back({ OptionsDialog::prefixes1, KVWS_DlgPrefixesProc, &painter });
        own.push_back({ OptionsDialog::prefixes2, KVWS_DlgPrefixesProc, &painter });
    }
    if (painter.kind.views.Has(ViewCode::script) && !painter.kind.isForm)
        own.push_back({ OptionsDialog::completion, CompletionPageProcedure, &painter });
    if (hasFields)
        own.push_back({ GenerationPage::dialog, GenerationPageProcedure, &painter });
    std::vector<PropertyPage*> pages;
    for (auto& page : own)
        pages.push_back(&page);
    for (int i = 0; i < 3; ++i) {
        OptionsPage ofView { .page = i };
        painter.TellViews(NotifyCode::MakeOptionsPage, &ofView);
        if (ofView.made)
            pages.push_back(ofView.made);
    }
    PropertyPage toolBar { OptionsDialog::toolBar, KVWS_DlgTBProc, &painter };
    if (painter.kind.type == SystemType::Window && !painter.kind.isForm)
        pages.push_back(&toolBar);
    vmRunPropertySheet(
        painter.frameWindow, LoadString(hasOnlyScript ? TextId::EditorOptions : TextId::Options), pages);
}
