#include "platform/CodePage.h"
#include "platform/dialogs/DialogObjectBase.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <algorithm>
#include <utility>

static constexpr int unlisted = 256;
static constexpr DialogItemResource quickSelectItems[] = {
    { "Static", "", unlisted, 7, 184, 317, 8, SS_LEFT | SS_NOPREFIX },
    { "Static", "&Tables:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", DatabaseDialog::tables, 7, 17, 120, 132, DialogStyle::list | LBS_MULTIPLESEL,
        WS_EX_CLIENTEDGE },
    { "Static", "&Columns:", -1, 135, 7, 132, 8, SS_LEFT },
    { "ListBox", "", DatabaseDialog::columns, 135, 17, 132, 132, DialogStyle::list | LBS_MULTIPLESEL,
        WS_EX_CLIENTEDGE },
    { "Static", "&Sorted by:", -1, 7, 157, 40, 8, SS_LEFT },
    { "ComboBox", "", DatabaseDialog::order, 50, 155, 130, 100, DialogStyle::dropDown },
    { "Button", "&Descending", DatabaseDialog::descending, 188, 156, 79, 10, DialogStyle::checkBox },
    { "Static", "", DatabaseDialog::note, 7, 173, 317, 8, SS_LEFT | SS_NOPREFIX },
    { "Button", "OK", IDOK, 274, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 274, 24, 50, 14, DialogStyle::button },
};
DialogResource const quickSelectDialog { DatabaseDialog::quickSelect, "Quick Select", 0, 0, 331, 197,
    DialogStyle::dialog, quickSelectItems };

namespace {

struct ColumnPlace {
    Table const* table;
    TableColumn const* column;

    std::string Written() const { return QuotedName(table->name) + '.' + QuotedName(column->name); }
};

// How two tables belong together, whichever refers to the other; empty when they do not.
std::string JoinOf(Table const& a, Table const& b)
{
    auto const condition = [](Table const& from, Table const& to) {
        std::string text;
        for (auto const& key : from.foreignKeys) {
            if (!SameName(key.table, to.name) || key.columns.size() != key.tableColumns.size())
                continue;
            for (std::size_t i = 0; i < key.columns.size(); ++i)
                text += (text.empty() ? "" : " AND ") + QuotedName(from.name) + '.'
                    + QuotedName(key.columns[i]) + " = " + QuotedName(to.name) + '.'
                    + QuotedName(key.tableColumns[i]);
            break;
        }
        return text;
    };
    auto const text = condition(a, b);
    return text.empty() ? condition(b, a) : text;
}

class QuickSelectDialog final : public DialogObjectBase {
public:
    QuickSelectDialog(Connection& database, QuickSelect const& asked, std::vector<Table> there)
        : connection(database)
        , question(asked)
        , tables(std::move(there))
    {
    }
    std::optional<std::string> Ask(Window owner)
    {
        bool const isTaken = DialogBoxParam(DatabaseDialog::quickSelect, owner, Procedure, Self()) == IDOK;
        return isTaken ? std::optional(Select()) : std::nullopt;
    }

private:
    Window Item(int id) const { return GetDlgItem(window, id); }
    ListBox List(int id) const { return ListBox(Item(id)); }
    std::vector<int> SelectedIn(int list) const { return List(list).AllSelected(); }

    bool OnInit() override;
    bool OnCommand(int item, int notification) override;
    void OnTables();
    bool IsJoined(Table const*) const; // to the others
    // These two give what there is to tell.
    std::string KeepJoined(std::vector<Table const*> const& selected);
    std::optional<std::string> Join(Table const&);
    void ListColumns(std::vector<std::string> const& chosen);
    void TellWhatIsMissing();
    std::string Select() const;

    Connection& connection;
    QuickSelect const& question;
    std::vector<Table> const tables;
    std::vector<Table const*> joined; // the first one first
    std::vector<ColumnPlace> columns; // as they are listed
    std::vector<ColumnPlace> chosen;
    int order = 0; // 0: none, else a column from 1
    bool isDescending = false;
};

bool QuickSelectDialog::OnInit()
{
    SetWindowText(window, question.caption.empty() ? "Quick Select" : question.caption);
    if (int const count = CountUnlisted(connection))
        SetDlgItemText(window, unlisted,
            FormatText("Not listed, since the code page lacks characters of their names: %i.", count));
    for (auto const& table : tables)
        List(DatabaseDialog::tables).Add(table.name);
    std::string reason;
    auto const former
        = question.select.empty() ? std::nullopt : vmSelectedColumns(connection, question.select, reason);
    std::vector<std::string> names;
    for (auto const& name : former ? former->tables : std::vector<std::string>())
        if (auto const* const table = FindTable(tables, name)) {
            joined.push_back(table);
            List(DatabaseDialog::tables).SetSelected(static_cast<int>(table - tables.data()), true);
        }
    for (auto const& column : former ? former->columns : std::vector<SelectedColumn>())
        names.push_back(QuotedName(column.table) + '.' + QuotedName(column.column));
    ListColumns(names);
    return true;
}

bool QuickSelectDialog::OnCommand(int item, int notification)
{
    if (item == IDCANCEL)
        EndDialog(window, IDCANCEL);
    else if (item == DatabaseDialog::tables && notification == LBN_SELCHANGE)
        OnTables();
    else if (item == DatabaseDialog::columns && notification == LBN_SELCHANGE)
        TellWhatIsMissing();
    else if (item == IDOK) {
        for (int const index : SelectedIn(DatabaseDialog::columns))
            chosen.push_back(columns[static_cast<std::size_t>(index)]);
        order = ComboBox(Item(DatabaseDialog::order)).Selected();
        isDescending = IsDlgButtonChecked(window, DatabaseDialog::descending);
        EndDialog(window, IDOK);
    }
    return true;
}

// The tables keep the order in which they were chosen. One that nothing joins to the others takes their
// place.
void QuickSelectDialog::OnTables()
{
    std::vector<Table const*> selected;
    for (int const index : SelectedIn(DatabaseDialog::tables))
        selected.push_back(&tables[static_cast<std::size_t>(index)]);
    auto const former = joined;
    auto note = KeepJoined(selected);
    for (auto const* const table : selected)
        if (std::ranges::find(former, table) == former.end())
            note = Join(*table).value_or(note);
    for (auto const& table : tables)
        List(DatabaseDialog::tables)
            .SetSelected(
                static_cast<int>(&table - tables.data()), std::ranges::find(joined, &table) != joined.end());
    std::vector<std::string> kept;
    for (int const index : SelectedIn(DatabaseDialog::columns))
        kept.push_back(columns[static_cast<std::size_t>(index)].Written());
    ListColumns(kept);
    if (!note.empty())
        SetDlgItemText(window, DatabaseDialog::note, note);
}

bool QuickSelectDialog::IsJoined(Table const* table) const
{
    return std::ranges::any_of(joined, [&](auto const* each) { return !JoinOf(*each, *table).empty(); });
}

// Without those that are not selected any more, and what only they have joined.
std::string QuickSelectDialog::KeepJoined(std::vector<Table const*> const& selected)
{
    auto left = std::exchange(joined, {});
    std::erase_if(
        left, [&](auto const* table) { return std::ranges::find(selected, table) == selected.end(); });
    auto const isNext = [&](Table const* table) { return IsJoined(table); };
    for (auto next = left.begin(); next != left.end(); next = std::ranges::find_if(left, isNext)) {
        joined.push_back(*next);
        left.erase(next);
    }
    return left.empty()
        ? std::string()
        : FormatText("Nothing joins %s to %s any more.", left.front()->name, joined.front()->name);
}

std::optional<std::string> QuickSelectDialog::Join(Table const& table)
{
    std::optional<std::string> note;
    if (question.isOneTableOnly || !IsJoined(&table)) {
        if (!question.isOneTableOnly && !joined.empty())
            note = FormatText("Nothing joins %s to %s, so it takes the place of that.", table.name,
                joined.size() == 1 ? joined.front()->name : "the others");
        else if (!SelectedIn(DatabaseDialog::columns).empty()) // they are chosen no longer
            note = FormatText(
                "%s takes the place of %s. SQL Select can join them.", table.name, joined.front()->name);
        joined.clear();
    }
    joined.push_back(&table);
    return note;
}

void QuickSelectDialog::ListColumns(std::vector<std::string> const& wanted)
{
    auto const list = List(DatabaseDialog::columns);
    ComboBox const orders(Item(DatabaseDialog::order));
    list.Clear();
    orders.Clear();
    orders.Add("(as they are stored)");
    columns.clear();
    for (auto const* const table : joined)
        for (auto const& column : table->columns) {
            auto const shown = joined.size() > 1 ? table->name + '.' + column.name : column.name;
            columns.push_back({ table, &column });
            list.Add(shown);
            orders.Add(shown);
            if (std::ranges::find(wanted, columns.back().Written()) != wanted.end())
                list.SetSelected(static_cast<int>(columns.size()) - 1, true);
        }
    orders.Select(0);
    TellWhatIsMissing();
}

void QuickSelectDialog::TellWhatIsMissing()
{
    bool const hasColumns = !SelectedIn(DatabaseDialog::columns).empty();
    EnableWindow(Item(IDOK), hasColumns);
    SetDlgItemText(window, DatabaseDialog::note,
        joined.empty()    ? "Choose a table with a click or the space bar."
            : !hasColumns ? "Choose columns. In their list, Ctrl+A takes all."
                          : "");
}

std::string QuickSelectDialog::Select() const
{
    std::string select;
    for (auto const& column : chosen)
        select += (select.empty() ? "SELECT " : ", ") + column.Written();
    select += "\r\nFROM " + QuotedName(joined.front()->name);
    for (auto table = joined.begin() + 1; table != joined.end(); ++table) {
        std::string join;
        for (auto other = joined.begin(); other != table && join.empty(); ++other)
            join = JoinOf(**other, **table);
        select += "\r\nLEFT JOIN " + QuotedName((*table)->name) + " ON " + join;
    }
    if (order > 0)
        select += "\r\nORDER BY " + columns[static_cast<std::size_t>(order - 1)].Written()
            + (isDescending ? " DESC" : "");
    return select;
}

}

std::optional<std::string> sqlQuickSelect(Connection& connection, Window owner, QuickSelect const& question)
{
    auto tables = LoadTables(connection, owner);
    return tables ? QuickSelectDialog(connection, question, std::move(*tables)).Ask(owner) : std::nullopt;
}
