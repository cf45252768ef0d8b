#include "surface/gridsheets/FieldDialogs.h"

#include "KVUDO90.h"
#include "foundation/OwnedDialog.h"
#include "painted/BandPlaces.h"
#include "painted/Captions.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/system/Settings.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Formats.h"
#include "platform/values/Units.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "resources/HelpTopics.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/DataSource.h"
#include "surface/gridsheets/FormGridsheets.h"
#include "surface/gridsheets/GridsheetDialog.h"

#include <algorithm>

namespace {

// A list from which one line is taken.
class ListDialog : public GridsheetDialog {
protected:
    ListDialog(PainterRecord& record, int dialogId, int topic, int box)
        : GridsheetDialog(record, dialogId, topic)
        , list(box)
    {
    }

    void Add(std::string const& line) { SendDlgItemMessage(window, list, LB_ADDSTRING, 0, line.c_str()); }
    void Select(int index) { SendDlgItemMessage(window, list, LB_SETCURSEL, index); }
    std::string Selected() const // empty: nothing
    {
        Window const box = GetDlgItem(window, list);
        auto const index = static_cast<int>(SendMessage(box, LB_GETCURSEL));
        return index < 0 ? std::string() : GetListText(box, index);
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
        : ListDialog(record, 6140, HelpTopic::SelectColumn, 7350)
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
        if (auto const selected = ColumnsOf(painter.environment, gridsheet))
            columns = selected->columns;
        auto const shown = ColumnFieldsOf(gridsheet);
        for (auto const& column : columns)
            if (std::ranges::none_of(shown, [&](auto const* field) {
                    return sameName(field->GetPropertyText(Property::Column), column.name);
                }))
                Add(column.name);
        Select(0);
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
        : GridsheetDialog(record, 6141, IsColumn(record) ? HelpTopic::DetailHeight : HelpTopic::HeaderHeight)
        , band(FindBand(CurrentGridsheet(record), IsColumn(record) ? "detail" : "header"))
    {
    }

private:
    static constexpr int height = 7359, unit = 7361;

    static bool IsColumn(PainterRecord const& painter)
    {
        return painter.currentObject && painter.currentObject->GetTypeCode() == SystemType::GridsheetColumn;
    }

    void Start() override
    {
        constexpr std::size_t longest = 12;
        SetWindowText(window, LoadString(IsColumn(painter) ? TextId::DetailHeight : TextId::HeaderHeight));
        SetDlgItemText(window, unit, "centimeters");
        auto const units = std::to_string(band ? band->GetPropertyLong(Property::Height) : 0);
        SetDlgItemText(window, height, vmConvertMeasure(units, Measure::UnitsToCentimetres));
        SendDlgItemMessage(window, height, EM_LIMITTEXT, longest);
    }
    void Accept() override
    {
        constexpr int least = 48, margin = 16; // what lies in the band has to find room
        auto const text = vmConvertMeasure(GetDlgItemText(window, height), Measure::CentimetresToUnits);
        int const units = std::max(static_cast<int>(ParseInteger(text).value), least);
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
        : GridsheetDialog(record, 6142, HelpTopic::FieldText)
    {
    }

private:
    static constexpr int text = 7360;

    void Start() override
    {
        if (painter.currentObject)
            SetDlgItemText(window, text, painter.currentObject->GetPropertyText(Property::Text));
    }
    void Accept() override
    {
        if (painter.currentObject)
            painter.currentObject->SetPropertyText(Property::Text, GetDlgItemText(window, text));
        EndDialog(window, IDOK);
    }
};

// Only gives an answer: which Gridsheet of two is meant.
class MasterDetailDialog final : public GridsheetDialog {
public:
    explicit MasterDetailDialog(PainterRecord& record)
        : GridsheetDialog(record, 6144, HelpTopic::MasterOrDetail)
    {
    }

private:
    static constexpr int detail = 7354, master = 7355;

    void Start() override { CheckRadioButton(window, detail, master, master); }
    void Accept() override
    {
        constexpr int masterChosen = 6, detailChosen = 7;
        EndDialog(window, IsDlgButtonChecked(window, master) ? masterChosen : detailChosen);
    }
    void OnNotification(int item, int notification) override
    {
        if (item != detail && item != master)
            return;
        CheckRadioButton(window, detail, master, item);
        if (notification == BN_DOUBLECLICKED)
            PostMessage(window, WM_COMMAND, IDOK);
    }
};

class UpdateTableDialog final : public ListDialog {
public:
    explicit UpdateTableDialog(PainterRecord& record)
        : ListDialog(record, 6147, HelpTopic::UpdateTable, 7372)
    {
    }

private:
    void Start() override
    {
        auto& gridsheet = CurrentGridsheet(painter);
        auto const selected = ColumnsOf(painter.environment, gridsheet);
        for (auto const& table : selected ? selected->tables : std::vector<std::string>())
            Add(table);
        auto const present = gridsheet.GetPropertyText(Property::UpdateTable);
        Window const box = GetDlgItem(window, list);
        for (auto i = static_cast<int>(SendMessage(box, LB_GETCOUNT)); i-- > 0;)
            if (sameName(GetListText(box, i), present))
                Select(i);
    }
    void Accept() override
    {
        auto const table = Selected();
        if (table.empty())
            return;
        BusyMessage const busy(painter.environment, TextId::SettingUpdateTable);
        if (SetUpdateTable(painter, CurrentGridsheet(painter), table))
            EndDialog(window, IDOK);
        else
            sysMessageBox(
                painter.environment, window, GetWindowText(window), MB_ICONHAND, TextId::TableNotUpdated);
    }
};

// All columns that are shown; those that ask are selected.
class CriteriaDialog final : public GridsheetDialog {
public:
    explicit CriteriaDialog(PainterRecord& record)
        : GridsheetDialog(record, 6171, HelpTopic::Criteria)
    {
        for (auto const& object : FindBand(CurrentGridsheet(painter), "detail")->GetChildren())
            if (object->GetTypeCode() == SystemType::GridsheetColumn)
                columns.push_back(object.get());
    }

private:
    static constexpr int list = 7350;

    void Start() override
    {
        Window const box = GetDlgItem(window, list);
        for (auto const* const column : columns) {
            SendMessage(box, LB_ADDSTRING, 0, column->GetPropertyText(Property::Column).c_str());
            SendMessage(box, LB_SETSEL, column->GetPropertyLong(Property::Criteria) != 0,
                SendMessage(box, LB_GETCOUNT) - 1);
        }
    }
    void Accept() override
    {
        Window const box = GetDlgItem(window, list);
        UndoGroup const step(Undo(), LoadString(TextId::PropertyChangeStep));
        for (std::size_t i = 0; i < columns.size(); ++i)
            if (int const asks = SendMessage(box, LB_GETSEL, i) != 0;
                asks != columns[i]->GetPropertyLong(Property::Criteria))
                columns[i]->SetPropertyLong(Property::Criteria, asks);
        EndDialog(window, IDOK);
    }

    std::vector<ControlObject*> columns;
};

}

std::intptr_t PF_DlgColProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunOwnedDialog<ColumnDialog, PainterRecord>(dialog, message, wParam, lParam);
}

std::intptr_t PF_DlgGridHgtProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunOwnedDialog<GridHeightDialog, PainterRecord>(dialog, message, wParam, lParam);
}

std::intptr_t PF_DlgGridTextProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunOwnedDialog<GridTextDialog, PainterRecord>(dialog, message, wParam, lParam);
}

std::intptr_t PF_DlgMstDtlProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunOwnedDialog<MasterDetailDialog, PainterRecord>(dialog, message, wParam, lParam);
}

std::intptr_t PF_DlgUpdateProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunOwnedDialog<UpdateTableDialog, PainterRecord>(dialog, message, wParam, lParam);
}

std::optional<SelectedColumn> ChooseColumn(PainterRecord& painter, ControlObject const& gridsheet)
{
    ColumnDialog question(painter, gridsheet);
    question.DoModal();
    return question.chosen;
}

void AskForBandHeight(PainterRecord& painter) { GridHeightDialog(painter).DoModal(); }

void AskForHeadingText(PainterRecord& painter) { GridTextDialog(painter).DoModal(); }

void AskForCriteria(PainterRecord& painter) { CriteriaDialog(painter).DoModal(); }

void AskForUpdateTable(PainterRecord& painter) { UpdateTableDialog(painter).DoModal(); }
