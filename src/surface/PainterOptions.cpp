/*
 * Runs the options dialog for the grid and the 3D default. The painter travels as the dialog's
 * parameter: Fill shows its grid and the stored setting at the start, and Apply writes both back
 * on OK and repaints the controls.
 */
#include "surface/PainterOptions.h"

#include "KVUDO90.h"
#include "platform/development/Environment.h"
#include "platform/system/Settings.h"
#include "platform/windows/Dialogs.h"
#include "platform/windows/Messages.h"
#include "surface/PainterRecord.h"
#include "surface/SurfacePicture.h"

namespace {

bool Is3D(PainterRecord const& painter)
{
    // Counts as on until a setting has been stored.
    return sysGetSettingInt(painter.environment, "Window", "Default3D", 1);
}

void Fill(Window dialog, PainterRecord const& painter)
{
    CheckDlgButton(dialog, OptionsDialog::snapToGrid, painter.grid.on);
    CheckDlgButton(dialog, OptionsDialog::showGrid, painter.grid.show);
    CheckDlgButton(dialog, OptionsDialog::default3D, Is3D(painter));
    SetDlgItemInt(dialog, OptionsDialog::gridX, painter.grid.x);
    SetDlgItemInt(dialog, OptionsDialog::gridY, painter.grid.y);
}

int SpacingIn(Window dialog, int item)
{
    // An empty or unreadable field counts as 0, and whatever is below 1 becomes the standard
    // spacing. So 0 and -4 give LayoutGrid::spacing, while 1 stays 1.
    auto const pixels = GetDlgItemInt(dialog, item).value_or(0);
    return pixels < 1 ? LayoutGrid::spacing : pixels;
}

void Apply(Window dialog, PainterRecord& painter)
{
    painter.grid.on = IsDlgButtonChecked(dialog, OptionsDialog::snapToGrid);
    painter.grid.show = IsDlgButtonChecked(dialog, OptionsDialog::showGrid);
    painter.grid.x = SpacingIn(dialog, OptionsDialog::gridX);
    painter.grid.y = SpacingIn(dialog, OptionsDialog::gridY);
    painter.grid.Write(painter.environment);
    // Is3D still reads the former setting here, so it must be asked before the new one is stored.
    // Without the comparison each OK would reset the default colours, even when 3D was left as it
    // was.
    if (bool const is3D = IsDlgButtonChecked(dialog, OptionsDialog::default3D); is3D != Is3D(painter)) {
        sysSetSetting(painter.environment, "Window", "Default3D", is3D ? "1" : "0");
        painter.defaults.ResetColours(ApplicationStyle().colours, is3D); // the rest was chosen
    }
    RepaintAllControls(painter);
}

}

std::intptr_t KVWS_DlgOptionsProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        // The painter comes only with this message, so it is kept in the window for the later OK.
        SetWindowLong(dialog, GWL_USERDATA, lParam);
        Fill(dialog, *RecordAt<PainterRecord>(lParam));
        return 1;
    }
    if (message != WM_COMMAND || (LOWORD(wParam) != IDOK && LOWORD(wParam) != IDCANCEL))
        return 0;
    if (LOWORD(wParam) == IDOK)
        Apply(dialog, *RecordAt<PainterRecord>(GetWindowLong(dialog, GWL_USERDATA)));
    // Cancel comes here too, without Apply, and so leaves grid and settings alone.
    EndDialog(dialog, LOWORD(wParam));
    return 1;
}

void ShowPainterOptions(PainterRecord& painter)
{
    std::ignore = DialogBoxParam(OptionsDialog::dialog, painter.frameWindow, KVWS_DlgOptionsProc, &painter);
}
