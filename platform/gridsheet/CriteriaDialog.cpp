/*
 * Builds and runs a modal dialog with a line for each argument of the SELECT and each detail
 * column that asks for criteria, and turns the entries into conditions and argument values. The
 * constructor collects the lines; Ask lays them out and runs the dialog, whose procedure calls
 * Fill at the start and Accept on OK. A line, its comparison box and its value field belong
 * together by the same row number. Accept reads the lines through ReadLine and closes the dialog
 * only when none is refused, leaving the result in criteria.
 */
#include "platform/gridsheet/CriteriaDialog.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/database/SelectArguments.h"
#include "platform/dialogs/DialogObjectBase.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/controls/TypedSearch.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/DialogWindow.h"

#include <algorithm>

namespace {

// Accept looks a comparison up by its index in the box, so the boxes must be filled in this order.
// The first one also serves lines without a box.
constexpr char const* comparisons[] = { "=", "<>", "<", "<=", ">", ">=", "like" };

// A field for a column that is not shown, or for what a SELECT works out.
class OwnField {
public:
    explicit OwnField(SelectedColumn const& column)
        : content(block, DeclaredColumn(column))
    {
    }
    FieldContent const& Content() const { return content; }

private:
    // Must stay above content, which is initialised from it: members are set up in the order of
    // their declaration.
    AttributeBlock const block = KindOf(SystemType::GridsheetColumn).defaults;
    FieldContent const content;
};

// Where nothing was ever chosen, a check box looks as if it were off, and a list may have a text for it.
std::vector<Condition> ChosenConditions(
    FieldContent const& content, std::string const& comparison, Value const& value)
{
    auto const& column = content.look.column;
    // A choice with an empty code stands for a missing value. Of the comparisons only "<>" becomes
    // "is not" here.
    if (value.IsMissing())
        return { { column, comparison == "<>" ? "is not" : "is", {} } };
    constexpr int off = 1; // in the code table
    bool const isBox = content.look.editStyle == EditStyle::checkBox, isOff = content.CodeOf(value) == off;
    // Only a box that is sought as off with "=" goes on below. A box compared by "<>" with its
    // code for on, say 1, becomes "is not 1".
    if (!isBox || !isOff || comparison != "=")
        return { { column, isBox && !isOff && comparison == "<>" ? "is not" : comparison, value } };
    // With the codes 1 for on and 0 for off, "= 0" becomes the single condition "is not 1"; a
    // third code would add another.
    std::vector<Condition> isNoOther;
    for (auto const& choice : content.choices)
        if (auto const other = content.ValueOf(choice); content.CodeOf(other) != off)
            isNoOther.push_back({ column, "is not", other });
    return isNoOther;
}

class CriteriaDialog final : public DialogObjectBase {
public:
    CriteriaDialog(Bands const& gridsheet, Connection* connection, std::span<std::string const> arguments)
        : bands(gridsheet)
    {
        // Accept hands the argument values back in the order of these lines, so it has to be that
        // of the names.
        for (auto const& name : arguments)
            lines.push_back({ name, connection ? FieldOf(*connection, name) : nullptr, true });
        for (auto const& object : ObjectsOf(bands.Find("detail")))
            if (object.content && object.content->IsOn(Property::Criteria))
                lines.push_back({ LabelOf(object), &*object.content });
    }

    std::optional<Criteria> Ask(Window owner);

private:
    static constexpr int firstComparison = 1000, firstValue = 2000, rowHeight = 26;

    // Only an argument may have no content, which is why both questions below look at isArgument
    // before they use it.
    struct Line {
        std::string label;
        FieldContent const* content; // as which it is read; null: nobody knows its type
        bool isArgument = false;

        bool HasComparison() const { return !isArgument && !content->IsOn(Property::CriteriaEqual); }
        bool IsChosen() const // from the texts of its code table
        {
            return !isArgument && !content->choices.empty() && !content->IsOn(Property::CriteriaEdit);
        }
    };

    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM) override;
    void Fill() const;
    int SelectedIn(int box) const { return ComboBox(GetDlgItem(window, box)).Selected(); }
    void Accept();
    FieldContent::Reading ReadLine(int row, std::string const& comparison) const;

    std::string LabelOf(BandObject const&) const;
    FieldContent const* FieldOf(Connection&, std::string const& argument);

    Bands const& bands;
    // Held by pointer, so that the fields stay where they are when the vector grows: the lines
    // keep their addresses.
    std::vector<std::unique_ptr<OwnField>> ownFields;
    std::vector<Line> lines;
    Criteria criteria;
};

// The text beside the field, else the name of the column.
std::string CriteriaDialog::LabelOf(BandObject const& column) const
{
    for (auto const* const band : { "detail", "header" })
        for (auto const& object : ObjectsOf(bands.Find(band)))
            if (object.IsLabelOf(column) && !object.block.text.empty())
                return object.block.text;
    return column.content->look.column;
}

// That of the column with which it is compared, as one sees it.
FieldContent const* CriteriaDialog::FieldOf(Connection& connection, std::string const& argument)
{
    std::string reason;
    auto const& select = bands.Gridsheet().select;
    auto const shown = vmSelectedColumns(connection, select, reason);
    auto const compared = ComparedWith(connection, select, argument);
    if (!shown || !compared)
        return nullptr;
    // A field of the detail band is preferred, as its codes, mask and format then serve the
    // argument, too. Columns without a table are passed over, for they cannot be the one compared.
    for (auto const& column : shown->columns)
        for (auto const& object : ObjectsOf(bands.Find("detail")))
            if (object.content && !column.table.empty() && column.table == compared->table
                && column.column == compared->column && SameName(object.content->look.column, column.name))
                return &*object.content;
    return &ownFields.emplace_back(std::make_unique<OwnField>(*compared))->Content();
}

std::optional<Criteria> CriteriaDialog::Ask(Window owner)
{
    // Nothing to ask gives empty criteria, which the caller can tell from the none of a cancelled
    // dialog.
    if (lines.empty())
        return criteria;
    constexpr int margin = 10, labelEnd = 140, comparisonEnd = 205, valueEnd = 420;
    constexpr int around = 120; // title, buttons and what the desktop keeps for itself
    DialogLayout layout { .caption = "Specify Retrieval Criteria", .style = DialogStyle::dialog };
    int const count = static_cast<int>(lines.size());
    int const most = std::max((GetWindowRect(GetDesktopWindow()).Height() - around) / rowHeight, 1);
    // Rounded up twice: as many blocks side by side as the desktop height requires, then the lines
    // spread evenly over them. With 50 lines and a height of 1080, 36 fit below each other, which
    // makes 2 blocks of 25.
    int const blocks = (count + most - 1) / most, inBlock = (count + blocks - 1) / blocks;
    for (int row = 0; row < count; ++row) {
        int const top = margin + row % inBlock * rowHeight, left = row / inBlock * valueEnd;
        auto const& line = lines[static_cast<std::size_t>(row)];
        layout.controls.push_back(
            { "Static", line.label, -1, { left + margin, top + 4, left + labelEnd - 5, top + 18 },
                SS_LEFT | SS_NOPREFIX | SS_ENDELLIPSIS | SS_NOTIFY });
        if (line.HasComparison())
            layout.controls.push_back({ "ComboBox", "", firstComparison + row,
                { left + labelEnd, top, left + comparisonEnd - 5, top + 160 }, DialogStyle::dropDown });
        bool const isChosen = line.IsChosen();
        layout.controls.push_back({ isChosen ? "ComboBox" : "Edit", "", firstValue + row,
            { left + comparisonEnd, top, left + valueEnd, isChosen ? top + 160 : top + 21 },
            isChosen ? DialogStyle::dropDown : DialogStyle::field,
            isChosen ? Style { 0 } : Style { WS_EX_CLIENTEDGE } });
    }
    int const below = 2 * margin + inBlock * rowHeight, right = blocks * valueEnd;
    layout.controls.push_back(
        { "Button", "OK", IDOK, { right - 170, below, right - 90, below + 23 }, DialogStyle::defaultButton });
    layout.controls.push_back(
        { "Button", "Cancel", IDCANCEL, { right - 80, below, right, below + 23 }, DialogStyle::button });
    layout.client = { right + margin, below + 23 + margin };
    auto const answer = RunDialog(layout, owner, Procedure, Self(),
        { .kind = ModalWait::Kind::dialog, .id = criteriaDialog, .caption = std::string(layout.caption) });
    return answer == IDOK ? std::optional(criteria) : std::nullopt;
}

void CriteriaDialog::Fill() const
{
    for (int row = 0; row < std::ssize(lines); ++row) {
        // Selecting the first entry each time lets a box begin with "=" or with the empty choice.
        auto const add = [&](int list, std::string const& text) {
            ComboBox const box(GetDlgItem(window, list + row));
            box.Add(text);
            box.Select(0);
        };
        auto const& line = lines[static_cast<std::size_t>(row)];
        for (auto const* const comparison : comparisons)
            add(firstComparison, comparison);
        if (!line.IsChosen())
            continue;
        // The empty entry asks for nothing. It moves the choices down by one, which ReadLine takes
        // back.
        add(firstValue, "");
        for (auto const& choice : line.content->choices) // those of a check box have no texts
            add(firstValue, choice.text.empty() ? choice.value : choice.text);
    }
}

FieldContent::Reading CriteriaDialog::ReadLine(int row, std::string const& comparison) const
{
    Window const field = GetDlgItem(window, firstValue + row);
    auto const& line = lines[static_cast<std::size_t>(row)];
    if (line.IsChosen()) {
        if (auto const word = VainWordIn(field, true); !word.empty()) // nobody wants to find all rows instead
            return { {}, WhyNoChoice(word) };
        // Entry 3 is choices[2]; entry 0, the empty one, gives a missing value.
        int const index = ComboBox(field).Selected();
        return { index > 0 ? line.content->ValueOf(line.content->choices[static_cast<std::size_t>(index - 1)])
                           : Value(),
            {} };
    }
    auto const text = GetWindowText(field);
    // Comes before the field's own reading, since a pattern need not be a valid number or date:
    // "12" becomes "%12%", and "12%" stays as it is.
    if (comparison == "like") { // who writes no wildcard seeks a part of the text
        bool const isPattern = text.empty() || text.find('%') != std::string::npos;
        return { text.empty() ? Value() : Value(isPattern ? text : '%' + text + '%'), {} };
    }
    if (line.content)
        return line.content->ReadSought(text);
    if (auto const date = vmParseDateTime(text, DateTimeKind::DateAndTime)) // as most fields show it
        return { Value(PlainText(*date)), {} };
    // A number is taken only if it writes back exactly as typed. The whole number in "007" writes
    // as "7", so the text is kept with its zeros.
    auto const whole = ParseInteger(text);
    auto const number = ParseDouble(text).value;
    return { std::to_string(whole.value) == text ? Value(whole.value)
            : vmFormatNumber(number, {}) == text ? Value(number)
                                                 : Value(text),
        {} };
}

// A field that is left empty asks for nothing.
void CriteriaDialog::Accept()
{
    // An earlier OK may have been refused halfway, after some lines had already added theirs.
    criteria = {};
    for (int row = 0; row < std::ssize(lines); ++row) {
        auto const& line = lines[static_cast<std::size_t>(row)];
        int const index = line.HasComparison() ? SelectedIn(firstComparison + row) : 0;
        std::string const comparison = comparisons[std::max(index, 0)];
        auto reading = ReadLine(row, comparison);
        // Tab leads to the comparison first, and some type the value there.
        if (auto const word = VainWordIn(GetDlgItem(window, firstComparison + row), true);
            !word.empty() && reading.value && reading.value->IsMissing())
            reading = { {}, WhyNoChoice(word) };
        // The first refusal ends the attempt: the dialog stays open, with the focus in the value
        // field of that line.
        if (!reading.value) {
            MessageBox(window, reading.refusal, GetWindowText(window), MB_OK | MB_ICONEXCLAMATION);
            SetFocus(GetDlgItem(window, firstValue + row));
            return;
        }
        // An argument is passed on even when it is empty, or those after it would move into its
        // place.
        if (line.isArgument)
            criteria.arguments.push_back(
                line.content ? line.content->Stored(*reading.value) : *reading.value);
        else if (line.IsChosen() && SelectedIn(firstValue + row) > 0)
            std::ranges::move(ChosenConditions(*line.content, comparison, *reading.value),
                std::back_inserter(criteria.conditions));
        else if (!reading.value->IsMissing())
            criteria.conditions.push_back({ line.content->look.column, comparison, *reading.value });
    }
    EndDialog(window, IDOK);
}

std::intptr_t CriteriaDialog::DialogProc(unsigned message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG) { // what is typed at once is a value
        Fill();
        SetFocus(GetDlgItem(window, firstValue));
        // 0 tells Windows that the focus has been set; otherwise it would choose a control itself.
        return 0;
    }
    if (message == WM_COMMAND && LOWORD(wParam) == IDOK)
        Accept();
    else if (message == WM_COMMAND && LOWORD(wParam) == IDCANCEL)
        EndDialog(window, IDCANCEL);
    return message == WM_COMMAND;
}

}

std::optional<Criteria> AskForCriteria(
    Window owner, Bands const& bands, Connection* connection, std::span<std::string const> arguments)
{
    return CriteriaDialog(bands, connection, arguments).Ask(owner);
}
