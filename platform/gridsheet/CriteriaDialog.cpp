#include "platform/gridsheet/CriteriaDialog.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/dialogs/ShellDialog.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogWindow.h"

#include <algorithm>
#include <list>

namespace {

constexpr char const* comparisons[] = { "=", "<>", "<", "<=", ">", ">=", "like" };

class CriteriaDialog final : public ShellDialog {
public:
    explicit CriteriaDialog(Bands const& gridsheet)
        : bands(gridsheet)
    {
        for (auto const& object : ObjectsOf(bands.Find("detail")))
            if (object.content && object.content->IsOn(Property::Criteria))
                columns.push_back(&object);
    }

    bool IsNeeded() const { return !columns.empty(); }
    std::optional<std::vector<Condition>> Ask(Window owner);

private:
    static constexpr int firstComparison = 1000, firstValue = 2000, rowHeight = 26;

    std::intptr_t OnMessage(unsigned message, WPARAM wParam, LPARAM) override;
    void Fill() const;
    void Accept();

    std::string LabelOf(BandObject const&) const;
    static bool IsChosen(BandObject const& column) // from the texts of its code table
    {
        return !column.content->choices.empty() && !column.content->IsOn(Property::CriteriaEdit);
    }
    std::string TypedIn(int row) const;

    Bands const& bands;
    std::vector<BandObject const*> columns;
    std::vector<Condition> conditions;
};

// The text beside the field, else the name of the column.
std::string CriteriaDialog::LabelOf(BandObject const& column) const
{
    for (auto const* const band : { "detail", "header" })
        for (auto const& object : ObjectsOf(bands.Find(band)))
            if (sameName(object.block.name, column.block.name + "_t") && !object.block.text.empty())
                return object.block.text;
    return column.content->look.column;
}

std::optional<std::vector<Condition>> CriteriaDialog::Ask(Window owner)
{
    constexpr int margin = 10, labelEnd = 140, comparisonEnd = 205, valueEnd = 420;
    constexpr Style choice = WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST;
    constexpr Style field = WS_TABSTOP | ES_AUTOHSCROLL, button = WS_TABSTOP | BS_PUSHBUTTON;
    std::list<std::string> labels; // the layout only refers to them
    DialogLayout layout { .caption = "Specify Retrieval Criteria",
        .style = WS_POPUP | WS_CAPTION | WS_SYSMENU };
    int top = margin;
    for (int row = 0; row < std::ssize(columns); ++row, top += rowHeight) {
        auto const& column = *columns[static_cast<std::size_t>(row)];
        labels.push_back(LabelOf(column));
        layout.controls.push_back(
            { "Static", labels.back(), -1, { margin, top + 4, labelEnd, top + 18 }, SS_LEFT });
        if (!column.content->IsOn(Property::CriteriaEqual))
            layout.controls.push_back({ "ComboBox", "", firstComparison + row,
                { labelEnd, top, comparisonEnd - 5, top + 160 }, choice });
        bool const isChosen = IsChosen(column);
        layout.controls.push_back({ isChosen ? "ComboBox" : "Edit", "", firstValue + row,
            { comparisonEnd, top, valueEnd, isChosen ? top + 160 : top + 21 }, isChosen ? choice : field,
            isChosen ? Style { 0 } : Style { WS_EX_CLIENTEDGE } });
    }
    top += margin;
    layout.controls.push_back({ "Button", "OK", IDOK, { valueEnd - 170, top, valueEnd - 90, top + 23 },
        WS_TABSTOP | BS_DEFPUSHBUTTON });
    layout.controls.push_back(
        { "Button", "Cancel", IDCANCEL, { valueEnd - 80, top, valueEnd, top + 23 }, button });
    layout.client = { valueEnd + margin, top + 23 + margin };
    auto const answer = RunDialog(layout, owner, Procedure, Self(),
        { .kind = ModalWait::Kind::dialog, .id = criteriaDialog, .caption = std::string(layout.caption) });
    return answer == IDOK ? std::optional(conditions) : std::nullopt;
}

void CriteriaDialog::Fill() const
{
    for (int row = 0; row < std::ssize(columns); ++row) {
        for (auto const* const comparison : comparisons)
            SendDlgItemMessage(dialog, firstComparison + row, CB_ADDSTRING, 0, comparison);
        SendDlgItemMessage(dialog, firstComparison + row, CB_SETCURSEL, 0);
        auto const& column = *columns[static_cast<std::size_t>(row)];
        if (!IsChosen(column))
            continue;
        SendDlgItemMessage(dialog, firstValue + row, CB_ADDSTRING, 0, "");
        for (auto const& choice : column.content->choices)
            SendDlgItemMessage(dialog, firstValue + row, CB_ADDSTRING, 0, choice.text.c_str());
        SendDlgItemMessage(dialog, firstValue + row, CB_SETCURSEL, 0);
    }
}

std::string CriteriaDialog::TypedIn(int row) const
{
    Window const item = GetDlgItem(dialog, firstValue + row);
    auto const& column = *columns[static_cast<std::size_t>(row)];
    if (!IsChosen(column))
        return GetWindowText(item);
    auto const index = static_cast<int>(SendMessage(item, CB_GETCURSEL));
    return index > 0 ? column.content->choices[static_cast<std::size_t>(index - 1)].value : std::string();
}

// A field that is left empty asks for nothing.
void CriteriaDialog::Accept()
{
    conditions.clear();
    for (int row = 0; row < std::ssize(columns); ++row) {
        auto const typed = TypedIn(row);
        if (typed.empty())
            continue;
        auto const& content = *columns[static_cast<std::size_t>(row)]->content;
        auto const index
            = std::max<LRESULT>(SendDlgItemMessage(dialog, firstComparison + row, CB_GETCURSEL), 0);
        std::string const comparison
            = GetDlgItem(dialog, firstComparison + row) ? comparisons[index] : comparisons[0];
        bool const isPattern = comparison == "like";
        auto const reading
            = isPattern ? FieldContent::Reading { Value(typed), {} } : content.ReadValue(typed);
        if (!reading.value) {
            MessageBox(dialog, reading.refusal, GetWindowText(dialog), MB_OK | MB_ICONEXCLAMATION);
            SetFocus(GetDlgItem(dialog, firstValue + row));
            return;
        }
        conditions.push_back({ content.look.column, comparison, *reading.value });
    }
    EndDialog(dialog, IDOK);
}

std::intptr_t CriteriaDialog::OnMessage(unsigned message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG)
        Fill();
    else if (message == WM_COMMAND && LOWORD(wParam) == IDOK)
        Accept();
    else if (message == WM_COMMAND && LOWORD(wParam) == IDCANCEL)
        EndDialog(dialog, IDCANCEL);
    return message == WM_INITDIALOG || message == WM_COMMAND;
}

}

std::optional<std::vector<Condition>> AskForConditions(Window owner, Bands const& bands)
{
    CriteriaDialog dialog(bands);
    return dialog.IsNeeded() ? dialog.Ask(owner) : std::vector<Condition>();
}
