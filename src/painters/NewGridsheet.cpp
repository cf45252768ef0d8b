/*
 * Asks how a new gridsheet is to get its data and be laid out, then lets the user define the
 * select. AskForGridsheet needs a database connection first, runs the dialog, and passes its two
 * answers on: isText picks the select dialog, isGrid the layout. It returns nothing if a step
 * fails or is cancelled.
 */
#include "painters/NewGridsheet.h"

#include "painted/MessageBoxes.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/dialogs/DialogObjectBase.h"
#include "platform/system/Settings.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/windows/Messages.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"

namespace {

// Each pair must stay consecutive, since CheckRadioButton clears a whole range of numbers, such as
// 4141 to 4142.
constexpr int quickSelect = 4141, sqlSelect = 4142, freeForm = 4151, grid = 4152;

// WS_GROUP starts a new group, so the two pairs of radio buttons switch independently and OK ends
// the second.
constexpr DialogItemResource newGridsheetDialogItems[] = {
    { "Button", "Data Source", -1, 7, 7, 82, 42, BS_GROUPBOX },
    { "Button", "&Quick Select", quickSelect, 14, 20, 70, 10, DialogStyle::radioButton | WS_GROUP },
    { "Button", "&SQL Select", sqlSelect, 14, 33, 70, 10, BS_AUTORADIOBUTTON },
    { "Button", "Style", -1, 96, 7, 82, 42, BS_GROUPBOX },
    { "Button", "&Free Form", freeForm, 103, 20, 70, 10, DialogStyle::radioButton | WS_GROUP },
    { "Button", "&Grid", grid, 103, 33, 70, 10, BS_AUTORADIOBUTTON },
    { "Button", "OK", IDOK, 186, 11, 50, 14, DialogStyle::defaultButton | WS_GROUP },
    { "Button", "Cancel", IDCANCEL, 186, 28, 50, 14, DialogStyle::button },
};

}

DialogResource const newGridsheetDialog { 6170, "New Gridsheet", 0, 0, 243, 56, DialogStyle::dialog,
    newGridsheetDialogItems };

namespace {

class NewGridsheetDialog final : public DialogObjectBase {
public:
    explicit NewGridsheetDialog(PainterRecord& record)
        : DialogObjectBase({ record.frameWindow, {} }, newGridsheetDialog.id)
        , environment(record.environment)
        , isText(sysGetSettingInt(environment, section, key, 1) == writtenAsText)
    {
    }

private:
    static constexpr int writtenAsText = 2; // in the settings
    static constexpr char section[] = "window", key[] = "DefaultDataSource";

    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM) override
    {
        if (message == WM_INITDIALOG) {
            // The data source starts as last stored, with quick select for a missing setting; the
            // style starts as free form each time.
            CheckRadioButton(window, quickSelect, sqlSelect, isText ? sqlSelect : quickSelect);
            CheckRadioButton(window, freeForm, grid, freeForm);
            return 1;
        }
        int const item = LOWORD(wParam);
        if (message != WM_COMMAND || (item != IDOK && item != IDCANCEL))
            return 0;
        // The buttons are read while the dialog still exists. Cancel reads them too but stores
        // nothing.
        isText = IsDlgButtonChecked(window, sqlSelect);
        isGrid = IsDlgButtonChecked(window, grid);
        if (item == IDOK)
            sysSetSetting(environment, section, key, isText ? "2" : "1");
        EndDialog(window, item);
        return 1;
    }

    // Declared before isText, whose initial value is read through it.
    Environment& environment;

public:
    bool isText, isGrid = false;
};

}

std::optional<GridsheetStart> AskForGridsheet(PainterRecord& painter)
{
    auto const connection = FindConnection(painter.environment);
    if (!connection) {
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::NoDatabase);
        return {};
    }
    NewGridsheetDialog question(painter);
    if (question.DoModal() != IDOK)
        return {};
    // By now OK has stored the data source, so it is remembered even if this select is abandoned.
    auto const select = question.isText ? sqlEditSelect(*connection, painter.frameWindow, "")
                                        : sqlQuickSelect(*connection, painter.frameWindow, {});
    if (!select)
        return {};
    return GridsheetStart { *select, question.isGrid ? FieldLayout::grid : FieldLayout::free };
}
