#include "surface/PainterOptions.h"

#include "foundation/DialogObjectBase.h"
#include "platform/development/Environment.h"
#include "platform/system/Settings.h"
#include "platform/windows/Messages.h"
#include "surface/PainterRecord.h"
#include "surface/SurfacePicture.h"

namespace {

class Options final : public DialogObjectBase {
public:
    explicit Options(PainterRecord& record)
        : DialogObjectBase({ record.frameWindow, record.environment.mainWindow }, OptionsDialog::dialog)
        , painter(record)
    {
    }

private:
    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_INITDIALOG) {
            Fill();
            return 1;
        }
        if (message != WM_COMMAND || (LOWORD(wParam) != IDOK && LOWORD(wParam) != IDCANCEL))
            return DialogObjectBase::DialogProc(message, wParam, lParam);
        if (LOWORD(wParam) == IDOK)
            Apply();
        EndDialog(window, LOWORD(wParam));
        return 1;
    }

    void Fill()
    {
        CheckDlgButton(window, OptionsDialog::snapToGrid, painter.grid.on);
        CheckDlgButton(window, OptionsDialog::showGrid, painter.grid.show);
        CheckDlgButton(window, OptionsDialog::default3D, Is3D());
        SetDlgItemInt(window, OptionsDialog::gridX, painter.grid.x);
        SetDlgItemInt(window, OptionsDialog::gridY, painter.grid.y);
    }

    void Apply()
    {
        painter.grid.on = IsDlgButtonChecked(window, OptionsDialog::snapToGrid);
        painter.grid.show = IsDlgButtonChecked(window, OptionsDialog::showGrid);
        painter.grid.x = Spacing(OptionsDialog::gridX);
        painter.grid.y = Spacing(OptionsDialog::gridY);
        painter.grid.Write(painter.environment);
        if (bool const is3D = IsDlgButtonChecked(window, OptionsDialog::default3D); is3D != Is3D()) {
            sysSetSetting(painter.environment, "Window", "Default3D", is3D ? "1" : "0");
            painter.defaults.ResetColours(ApplicationStyle().colours, is3D); // the rest was chosen
        }
        RepaintAllControls(painter);
    }

    bool Is3D() const { return sysGetSettingInt(painter.environment, "Window", "Default3D", 1); }
    int Spacing(int item) const
    {
        auto const pixels = GetDlgItemInt(window, item).value_or(0);
        return pixels < 1 ? LayoutGrid::spacing : pixels;
    }

    PainterRecord& painter;
};

}

void ShowPainterOptions(PainterRecord& painter) { Options(painter).DoModal(); }
