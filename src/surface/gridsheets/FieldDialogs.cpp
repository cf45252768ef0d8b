#include "surface/gridsheets/FieldDialogs.h"

#include "KVUDO90.h"
#include "controls/GridRules.h"
#include "painted/GridsheetRoles.h"
#include "painted/PainterDialog.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/UndoManager.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Formats.h"
#include "platform/values/Units.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/GridsheetDialog.h"
#include "surface/gridsheets/UpdateTable.h"

#include <algorithm>

namespace {

enum { columnList = 7350, tableList = 7372, heightField = 7359, unitLabel = 7361, textField = 7360 };
enum { detailButton = 7354, masterButton = 7355 };
enum { masterChosen = 6, detailChosen = 7 }; // answers that hosts know, too

constexpr DialogItemResource selectColumnDialogItems[] = {
    { "Static", "&Columns:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", columnList, 7, 18, 120, 100, DialogStyle::list, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 18, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 134, 35, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 134, 52, 50, 14, DialogStyle::button },
};

constexpr DialogItemResource bandHeightDialogItems[] = {
    { "Static", "Heigh&t:", -1, 7, 9, 28, 8, SS_LEFT },
    { "Edit", "", heightField, 38, 7, 40, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "", unitLabel, 82, 9, 46, 8, SS_LEFT },
    { "Button", "OK", IDOK, 134, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 134, 24, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 134, 41, 50, 14, DialogStyle::button },
};

constexpr DialogItemResource fieldTextDialogItems[] = {
    { "Static", "Use Ctrl+Enter to open a new line.", -1, 7, 7, 120, 8, SS_LEFT },
    { "Static", "&Text:", -1, 7, 20, 120, 8, SS_LEFT },
    { "Edit", "", textField, 7, 31, 120, 40, WS_TABSTOP | ES_MULTILINE | ES_AUTOVSCROLL, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 134, 24, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 134, 41, 50, 14, DialogStyle::button },
};

constexpr DialogItemResource masterOrDetailDialogItems[] = {
    { "Button", "Data Source", -1, 7, 7, 120, 42, BS_GROUPBOX },
    { "Button", "&Master", masterButton, 15, 20, 100, 10, WS_TABSTOP | BS_RADIOBUTTON },
    { "Button", "&Detail", detailButton, 15, 33, 100, 10, BS_RADIOBUTTON },
    { "Button", "OK", IDOK, 134, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 134, 24, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 134, 41, 50, 14, DialogStyle::button },
};

constexpr DialogItemResource updateTableDialogItems[] = {
    { "Static", "&Tables:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", tableList, 7, 18, 120, 100, DialogStyle::list | LBS_SORT, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 18, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 134, 35, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 134, 52, 50, 14, DialogStyle::button },
};

constexpr DialogItemResource askedColumnsDialogItems[] = {
    { "Static", "Ask for a &value of:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", columnList, 7, 18, 120, 100, DialogStyle::list | LBS_MULTIPLESEL, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 18, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 134, 35, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 134, 52, 50, 14, DialogStyle::button },
};

}

DialogResource const selectColumnDialog { 6140, "Select Column", 0, 0, 191, 125, DialogStyle::dialog,
    selectColumnDialogItems };
DialogResource const bandHeightDialog { 6141, "", 0, 0, 191, 62, DialogStyle::dialog, bandHeightDialogItems };
DialogResource const fieldTextDialog { 6142, "Set Grid Column Text", 0, 0, 191, 78, DialogStyle::dialog,
    fieldTextDialogItems };
DialogResource const masterOrDetailDialog { 6144, "Select Data Source", 0, 0, 191, 62, DialogStyle::dialog,
    masterOrDetailDialogItems };
DialogResource const updateTableDialog { 6147, "Select Update Table", 0, 0, 191, 125, DialogStyle::dialog,
    updateTableDialogItems };
DialogResource const askedColumnsDialog { 6171, "Criteria", 0, 0, 191, 125, DialogStyle::dialog,
    askedColumnsDialogItems };

namespace {

// A list from which one line is taken.
class ListDialog : public GridsheetDialog {
protected:
    ListDialog(PainterRecord& record, int dialogId, int topic, int box)
        : GridsheetDialog(record, dialogId, topic)
        , list(box)
    {
    }

    ListBox List() const { return ListBox(GetDlgItem(window, list)); }
    std::string Selected() const // empty: nothing
    {
        int const index = List().Selected();
        return index < 0 ? std::string() : List().TextOf(index);
    }
    void OnNotification(int item, int notification) override
    {
        if (item == list && notification == LBN_DBLCLK)
            PostMessage(window, WM_COMMAND, IDOK);
    }

    int const list;
};

// A dialog is only opened when there is one.
ControlObject& CurrentGridsheet(PainterRecord const& painter) { return *GridsheetMeant(painter); }

class ColumnDialog final : public ListDialog {
public:
    ColumnDialog(PainterRecord& record, ControlObject const& asked)
        : ListDialog(record, selectColumnDialog.id, HelpTopic::SelectColumn, columnList)
        , gridsheet(asked)
    {
    }
    explicit ColumnDialog(PainterRecord& record)
        : ColumnDialog(record, CurrentGridsheet(record))
    {
    }

    std::optional<SelectedColumn> chosen;

private:
    void Start() override
    {
        if (auto const selected = TypedColumnsOf(painter.environment, gridsheet))
            columns = selected->columns;
        auto const shown = ColumnFieldsOf(gridsheet);
        for (auto const& column : columns)
            if (std::ranges::none_of(shown, [&](auto const* field) {
                    return SameName(field->GetPropertyText(Property::Column), column.name);
                }))
                List().Add(column.name);
        List().Select(0);
    }
    void Accept() override
    {
        auto const name = Selected();
        if (name.empty())
            return;
        chosen = *std::ranges::find(columns, name, &SelectedColumn::name);
        EndDialog(window, IDOK);
    }

    ControlObject const& gridsheet;
    std::vector<SelectedColumn> columns;
};

// Of the detail band when the current object is a column, else of the header.
class GridHeightDialog final : public GridsheetDialog {
public:
    explicit GridHeightDialog(PainterRecord& record)
        : GridsheetDialog(
            record, bandHeightDialog.id, IsColumn(record) ? HelpTopic::DetailHeight : HelpTopic::HeaderHeight)
        , band(FindBand(CurrentGridsheet(record), IsColumn(record) ? "detail" : "header"))
    {
    }

private:
    static bool IsColumn(PainterRecord const& painter)
    {
        return painter.currentObject && painter.currentObject->GetTypeCode() == SystemType::GridsheetColumn;
    }

    void Start() override
    {
        constexpr std::size_t longest = 12;
        SetWindowText(window, LoadString(IsColumn(painter) ? TextId::DetailHeight : TextId::HeaderHeight));
        SetDlgItemText(window, unitLabel, "centimeters");
        auto const units = std::to_string(band ? band->GetPropertyLong(Property::Height) : 0);
        SetDlgItemText(window, heightField, vmConvertMeasure(units, Measure::UnitsToCentimetres));
        EditField(GetDlgItem(window, heightField)).LimitText(longest);
    }
    void Accept() override
    {
        constexpr int least = 48, most = 32767, margin = 16; // what lies in the band has to find room
        auto const typed = GetDlgItemText(window, heightField);
        auto const height = ParseInteger(vmConvertMeasure(typed, Measure::CentimetresToUnits)).value;
        if (typed.empty() || !ParseDouble(typed).whole || height > most) {
            sysMessageBox(painter.environment, window, GetWindowText(window), MB_ICONEXCLAMATION,
                TextId::InvalidNumber);
            return FocusControl(GetDlgItem(window, heightField));
        }
        int const units = std::max(static_cast<int>(height), least);
        if (band) {
            UndoGroup const step(Undo(), LoadString(TextId::SizeOrMoveStep));
            for (auto const& object : band->GetChildren())
                if (painter.currentObject && object->GetTypeCode() == painter.currentObject->GetTypeCode())
                    object->SetPropertyLong(Property::Height, units - margin);
            band->SetPropertyLong(Property::Height, units);
        }
        EndDialog(window, IDOK);
    }

    ControlObject* const band;
};

class GridTextDialog final : public GridsheetDialog {
public:
    explicit GridTextDialog(PainterRecord& record)
        : GridsheetDialog(record, fieldTextDialog.id, HelpTopic::FieldText)
    {
    }

private:
    void Start() override
    {
        if (painter.currentObject)
            SetDlgItemText(window, textField, painter.currentObject->GetPropertyText(Property::Text));
    }
    void Accept() override
    {
        if (painter.currentObject)
            painter.currentObject->SetPropertyText(Property::Text, GetDlgItemText(window, textField));
        EndDialog(window, IDOK);
    }
};

// Only gives an answer: which Gridsheet of two is meant.
class MasterDetailDialog final : public GridsheetDialog {
public:
    explicit MasterDetailDialog(PainterRecord& record)
        : GridsheetDialog(record, masterOrDetailDialog.id, HelpTopic::MasterOrDetail)
    {
    }

private:
    void Start() override { CheckRadioButton(window, detailButton, masterButton, masterButton); }
    void Accept() override
    {
        EndDialog(window, IsDlgButtonChecked(window, masterButton) ? masterChosen : detailChosen);
    }
    void OnNotification(int item, int notification) override
    {
        if (item != detailButton && item != masterButton)
            return;
        CheckRadioButton(window, detailButton, masterButton, item);
        if (notification == BN_DOUBLECLICKED)
            PostMessage(window, WM_COMMAND, IDOK);
    }
};

class UpdateTableDialog final : public ListDialog {
public:
    explicit UpdateTableDialog(PainterRecord& record)
        : ListDialog(record, updateTableDialog.id, HelpTopic::UpdateTable, tableList)
    {
    }

private:
    void Start() override
    {
        auto& gridsheet = CurrentGridsheet(painter);
        auto const selected = ColumnsOf(painter.environment, gridsheet);
        for (auto const& table : selected ? selected->updateTables : std::vector<std::string>())
            List().Add(table);
        auto const present = gridsheet.GetPropertyText(Property::UpdateTable);
        for (int i = List().Count(); i-- > 0;)
            if (SameName(List().TextOf(i), present))
                List().Select(i);
    }
    void Accept() override
    {
        auto const table = Selected();
        if (table.empty())
            return;
        BusyMessage const busy(painter.environment, TextId::SettingUpdateTable);
        OwnUndoStep const step(Undo(), LoadString(TextId::PropertyChangeStep));
        UpdateTable present(painter, CurrentGridsheet(painter));
        if (present.Set(table))
            EndDialog(window, IDOK);
        else
            sysShowMessageBox(painter.environment, window, GetWindowText(window), MB_ICONHAND,
                TextId::TableNotUpdated, present.Describe(TextId::TableNotUpdated, table));
    }
};

// All columns that are shown; those that ask are selected.
class CriteriaDialog final : public GridsheetDialog {
public:
    explicit CriteriaDialog(PainterRecord& record)
        : GridsheetDialog(record, askedColumnsDialog.id, HelpTopic::Criteria)
        , columns(ColumnFieldsOf(CurrentGridsheet(record)))
    {
    }

private:
    void Start() override
    {
        ListBox const box(GetDlgItem(window, columnList));
        for (auto const* const column : columns) {
            box.Add(column->GetPropertyText(Property::Column));
            box.SetSelected(box.Count() - 1, column->GetPropertyLong(Property::Criteria) != 0);
        }
    }
    void Accept() override
    {
        ListBox const box(GetDlgItem(window, columnList));
        OwnUndoStep const step(Undo(), LoadString(TextId::PropertyChangeStep));
        for (std::size_t i = 0; i < columns.size(); ++i)
            if (int const asks = box.IsSelected(static_cast<int>(i));
                asks != columns[i]->GetPropertyLong(Property::Criteria))
                columns[i]->SetPropertyLong(Property::Criteria, asks);
        EndDialog(window, IDOK);
    }

    std::vector<ControlObject*> const columns;
};

}

std::intptr_t PF_DlgColProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<ColumnDialog>(dialog, message, wParam, lParam, GridsheetMeant);
}

std::intptr_t PF_DlgGridHgtProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<GridHeightDialog>(dialog, message, wParam, lParam, GridsheetMeant);
}

std::intptr_t PF_DlgGridTextProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<GridTextDialog>(dialog, message, wParam, lParam);
}

std::intptr_t PF_DlgMstDtlProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<MasterDetailDialog>(dialog, message, wParam, lParam);
}

std::intptr_t PF_DlgUpdateProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<UpdateTableDialog>(dialog, message, wParam, lParam, GridsheetMeant);
}

std::optional<SelectedColumn> ChooseColumn(PainterRecord& painter, ControlObject const& gridsheet)
{
    ColumnDialog question(painter, gridsheet);
    question.DoModal();
    return question.chosen;
}

ControlObject* AskForMasterOrDetail(PainterRecord& painter)
{
    auto const answer = MasterDetailDialog(painter).DoModal();
    return answer == masterChosen ? FindByRole(painter, GridsheetRole::master)
        : answer == detailChosen  ? FindByRole(painter, GridsheetRole::detail)
                                  : nullptr;
}

void AskForBandHeight(PainterRecord& painter) { GridHeightDialog(painter).DoModal(); }

void AskForHeadingText(PainterRecord& painter) { GridTextDialog(painter).DoModal(); }

void AskForCriteria(PainterRecord& painter) { CriteriaDialog(painter).DoModal(); }

void AskForUpdateTable(PainterRecord& painter) { UpdateTableDialog(painter).DoModal(); }
