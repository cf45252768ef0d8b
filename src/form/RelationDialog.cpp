/*
 * Lets the developer join master and detail either by a foreign key from a list or by up to four
 * pairs of columns. Start collects the keys, fills the boxes and shows the stored relation.
 * Afterwards the notifications keep both ways exclusive: choosing a key empties the boxes, and a
 * chosen pair takes the selection from the list. Accept hands the pairs of whichever is in use to
 * JoinedGridsheets::Set and closes the dialog only if that succeeds.
 */
#include "form/RelationDialog.h"

#include "KVUDO90.h"
#include "form/Relation.h"
#include "painted/PainterDialog.h"
#include "platform/CodePage.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/GridsheetDialog.h"

#include <algorithm>

namespace {

// The boxes of a row are found by adding the row to firstFrom or firstTo: row 2 has 4223 and 4233.
// The two ranges must not overlap, and firstFrom must stay the lower one, since ChangePair tells
// the sides apart by comparing with firstTo.
constexpr int keyList = 7371, more = 7367, firstFrom = 4221, firstTo = 4231, rows = 4;

// The items from 126 units downwards lie below the initial height of 125 and come into sight only
// through ShowAllColumns. A further row needs items here, a larger "rows" and a larger "bottom"
// there.
constexpr DialogItemResource relationDialogItems[] = {
    { "Static", "&Primary/Foreign Keys:", -1, 7, 7, 190, 8, SS_LEFT },
    { "ListBox", "", keyList, 7, 18, 190, 44, DialogStyle::list, WS_EX_CLIENTEDGE },
    { "Static", "* Select a Primary/Foreign key that relates", -1, 7, 68, 190, 8, SS_LEFT },
    { "Static", "  the master data to the detail data.", -1, 7, 78, 190, 8, SS_LEFT },
    { "Static", "       Or", -1, 7, 88, 190, 8, SS_LEFT },
    { "Static", "* Select the More >> button to choose from", -1, 7, 98, 190, 8, SS_LEFT },
    { "Static", "  all possible relationships.", -1, 7, 108, 190, 8, SS_LEFT },
    { "Static", "&From Column:", -1, 7, 126, 88, 8, SS_LEFT },
    { "ComboBox", "", firstFrom, 7, 137, 88, 80, DialogStyle::dropDown },
    { "Static", "->", -1, 98, 139, 10, 8, SS_LEFT },
    { "Static", "&To Column:", -1, 109, 126, 88, 8, SS_LEFT },
    { "ComboBox", "", firstTo, 109, 137, 88, 80, DialogStyle::dropDown },
    { "ComboBox", "", firstFrom + 1, 7, 153, 88, 80, DialogStyle::dropDown },
    { "Static", "->", -1, 98, 155, 10, 8, SS_LEFT },
    { "ComboBox", "", firstTo + 1, 109, 153, 88, 80, DialogStyle::dropDown },
    { "ComboBox", "", firstFrom + 2, 7, 169, 88, 80, DialogStyle::dropDown },
    { "Static", "->", -1, 98, 171, 10, 8, SS_LEFT },
    { "ComboBox", "", firstTo + 2, 109, 169, 88, 80, DialogStyle::dropDown },
    { "ComboBox", "", firstFrom + 3, 7, 185, 88, 80, DialogStyle::dropDown },
    { "Static", "->", -1, 98, 187, 10, 8, SS_LEFT },
    { "ComboBox", "", firstTo + 3, 109, 185, 88, 80, DialogStyle::dropDown },
    { "Button", "OK", IDOK, 204, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 204, 24, 50, 14, DialogStyle::button },
    { "Button", "&More >>", more, 204, 41, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 204, 58, 50, 14, DialogStyle::button },
};

}

DialogResource const relationDialog { 6143, "Select Master/Detail Relationship", 0, 0, 261, 125,
    DialogStyle::dialog, relationDialogItems };

namespace {

// A foreign key that leads from one table to the other.
struct JoiningKey {
    // Shown in the list and also used by AddKeys to recognise a key that is already there.
    std::string label;
    // The master's column comes first in a pair, whichever table holds the foreign key.
    ColumnPairs pairs;
    bool isWhole = true; // the master has all columns of its primary key
};

// Finds the name under which a selection offers a column of a table; empty when it does not offer
// it.
std::string NameOf(
    std::vector<SelectedColumn> const& columns, std::string_view table, std::string_view column)
{
    for (auto const& each : columns)
        if (SameName(each.table, table) && SameName(each.column, column))
            return each.name;
    return {};
}

class RelationDialog final : public GridsheetDialog {
public:
    explicit RelationDialog(PainterRecord& record)
        : GridsheetDialog(record, relationDialog.id, HelpTopic::FormRelation)
        , joined(record)
    {
    }

private:
    void Start() override
    {
        // Comes before the boxes are filled, because it has both sides offer further columns.
        ListKeys();
        for (int row = 0; row < rows; ++row) {
            Fill(firstFrom + row, joined.master.offered);
            Fill(firstTo + row, joined.detail.offered);
        }
        auto const stored = joined.Get();
        // The pairs are compared in their order, so a key is recognised only if its columns were
        // stored in the order of the key.
        auto const key = std::ranges::find(keys, stored, &JoiningKey::pairs);
        // Nothing stored suggests the first key. A relation of five columns that equals a key is
        // shown in the list, as there are only four rows. One of up to four columns is shown in
        // the rows, even if it equals a key.
        if (stored.empty()) {
            KeyBox().Select(0);
        } else if (stored.size() > rows && key != keys.end()) { // no room for all its columns
            KeyBox().Select(static_cast<int>(key - keys.begin()));
        } else {
            for (std::size_t i = 0; i < stored.size() && i < rows; ++i) {
                Show(firstFrom + static_cast<int>(i), stored[i].from);
                Show(firstTo + static_cast<int>(i), stored[i].to);
            }
        }
        EnableWindow(GetDlgItem(window, keyList), !keys.empty());
        // Without keys the rows are the only way to choose, and a stored relation should be seen
        // at once.
        if (keys.empty() || !stored.empty())
            ShowAllColumns();
        UpdateOk();
    }

    void ListKeys()
    {
        auto const connection = FindConnection(painter.environment);
        BusyMessage const busy(painter.environment, TextId::LoadingTables);
        auto const tables = connection ? vmLoadTableList(*connection) : std::nullopt;
        // Without a connection or a table list no keys are collected, and Start then opens the
        // rows for a choice by hand.
        if (!tables)
            return;
        joined.detail.OfferAllOf(*connection, *tables);
        if (joined.isManyToOne) // else the developer selects its whole key himself
            joined.master.OfferAllOf(*connection, *tables);
        // Both SELECTs may name several tables, so every master table is tried with every detail
        // table.
        for (auto const& masterTable : joined.master.selected.tables)
            for (auto const& detailTable : joined.detail.selected.tables) {
                auto const *const first = FindTable(*tables, masterTable),
                                  *const second = FindTable(*tables, detailTable);
                if (first && second)
                    AddKeys(*first, *second);
            }
        for (auto const& key : keys)
            KeyBox().Add(key.label);
    }

    // Details refer to their master; where many masters have one detail, it is the other way round.
    void AddKeys(Table const& masterTable, Table const& detailTable)
    {
        // "from" holds the foreign key and "to" is the table it refers to.
        auto const &from = joined.isManyToOne ? masterTable : detailTable,
                   &to = joined.isManyToOne ? detailTable : masterTable;
        // Both column lists must be equally long, because the loop below reads them with the same
        // index.
        auto const leads = [&](ForeignKey const& key) {
            return SameName(key.table, to.name) && key.columns.size() == key.tableColumns.size();
        };
        // Two keys between the same tables would have the same label, and the second would be
        // dropped as a duplicate. Only then are the columns added, as in "customer -> invoice
        // (payer)".
        bool const areSeveral = std::ranges::count_if(from.foreignKeys, leads) > 1;
        for (auto const& key : from.foreignKeys) {
            if (!leads(key))
                continue;
            JoiningKey joining { masterTable.name + " -> " + detailTable.name };
            for (auto const& column : key.columns)
                if (areSeveral)
                    joining.label += (&column == &key.columns.front() ? " (" : ", ") + column;
            joining.label += areSeveral ? ")" : "";
            for (std::size_t i = 0; i < key.columns.size(); ++i) {
                // The key's own columns belong to the side that holds it, so the two lists change
                // places with the direction.
                auto const& ofMaster = joined.isManyToOne ? key.columns[i] : key.tableColumns[i];
                auto const& ofDetail = joined.isManyToOne ? key.tableColumns[i] : key.columns[i];
                auto const name = NameOf(joined.detail.offered, detailTable.name, ofDetail);
                // A detail column that is not offered is entered by its plain column name. For the
                // master the name stays empty, which marks the key as not whole, and Accept then
                // refuses it.
                joining.pairs.push_back({ NameOf(joined.master.offered, masterTable.name, ofMaster),
                    name.empty() ? ofDetail : name });
                joining.isWhole &= !joining.pairs.back().from.empty();
            }
            // The same two tables can meet more than once, for instance when a SELECT names one
            // twice; the first entry stays.
            if (std::ranges::find(keys, joining.label, &JoiningKey::label) == keys.end())
                keys.push_back(std::move(joining));
        }
    }

    void Fill(int box, std::vector<SelectedColumn> const& columns)
    {
        // Index 0 belongs to "(None)". ChosenIn, Choose and ChangePair rely on it, and the first
        // real column has index 1.
        Box(box).Add(none);
        for (auto const& column : columns)
            Box(box).Add(column.name);
        Box(box).Select(0);
    }
    ComboBox Box(int box) const { return ComboBox(GetDlgItem(window, box)); }
    std::string ChosenIn(int box) const // empty: none
    {
        int const index = Box(box).Selected();
        return index > 0 ? Box(box).TextOf(index) : std::string();
    }
    // Neither a name that is not found nor the "(None)" entry at index 0 counts as chosen.
    bool Choose(int box, std::string const& name)
    {
        int const found = Box(box).Find(name);
        if (found > 0)
            Box(box).Select(found);
        return found > 0;
    }

    void Show(int box, std::string const& name) // also one whose SELECT cannot be read
    {
        // A stored name that the box lacks is added first and then looked up again, so that the
        // relation is shown complete.
        if (!Choose(box, name) && Box(box).Add(name) > 0)
            Choose(box, name);
    }

    void ShowAllColumns()
    {
        constexpr int bottom = 208; // in dialog units
        Rect const place = GetWindowRect(window), client = GetClientRect(window);
        // Only the client area is measured in dialog units; the frame is added in pixels. If 208
        // units make 338 pixels and window and client area differ by 30, the window becomes 368
        // high.
        int const height = MapDialogRect({ 0, 0, 0, bottom }).bottom + place.Height() - client.Height();
        SetWindowPos(window, {}, 0, 0, place.Width(), height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        // The dialog does not shrink again, so the button has done its work.
        EnableWindow(GetDlgItem(window, more), false);
    }

    void OnNotification(int item, int notification) override
    {
        if (item == more && notification == BN_CLICKED)
            return ShowAllColumns();
        // The item must be tested as well as the code, because LBN_SELCHANGE and CBN_SELCHANGE
        // have the same value in Windows. The double click is posted as OK, so the dialog closes
        // only after this notification has been dealt with.
        if (item == keyList && notification == LBN_DBLCLK)
            PostMessage(window, WM_COMMAND, IDOK);
        else if (item == keyList && notification == LBN_SELCHANGE)
            for (int row = 0; row < rows; ++row)
                for (int const box : { firstFrom + row, firstTo + row })
                    Box(box).Select(0);
        else if (item != keyList && notification == CBN_SELCHANGE)
            ChangePair(item);
        else
            return;
        UpdateOk();
    }

    // A column never stands alone.
    void ChangePair(int box)
    {
        // Box 4222 leads to 4232, and 4233 back to 4223.
        int const partner = box < firstTo ? box - firstFrom + firstTo : box - firstTo + firstFrom;
        auto const name = ChosenIn(box);
        // Emptying one side empties the other. Choosing a column fills an empty partner with the
        // column of the same name or, failing that, with the first one. A partner that was already
        // chosen stays.
        if (name.empty())
            Box(partner).Select(0);
        else if (ChosenIn(partner).empty() && !Choose(partner, name))
            Box(partner).Select(1);
    }

    ColumnPairs ChosenPairs() const
    {
        ColumnPairs pairs;
        // Empty rows are skipped, so the pairs need not begin in the first row. Testing one side
        // is enough, because ChangePair fills or empties both together.
        for (int row = 0; row < rows; ++row)
            if (auto from = ChosenIn(firstFrom + row); !from.empty())
                pairs.push_back({ std::move(from), ChosenIn(firstTo + row) });
        return pairs;
    }
    ListBox KeyBox() const { return ListBox(GetDlgItem(window, keyList)); }

    void UpdateOk()
    {
        bool const hasPairs = !ChosenPairs().empty();
        // Pairs take precedence over the list. When the last pair is emptied, the first key is
        // selected again, so OK is disabled only if there is neither a pair nor a key.
        if (hasPairs)
            KeyBox().Select(-1);
        else if (KeyBox().Selected() < 0 && !keys.empty())
            KeyBox().Select(0);
        EnableWindow(GetDlgItem(window, IDOK), hasPairs || KeyBox().Selected() >= 0);
    }

    void Accept() override
    {
        int const chosen = KeyBox().Selected();
        // The place in the list serves as the index into keys, so the list must keep the order in
        // which ListKeys added the labels.
        auto const* const key = chosen < 0 ? nullptr : &keys[static_cast<std::size_t>(chosen)];
        // The dialog stays open after this message, and likewise when Set fails, which has then
        // told the reason itself.
        if (key && !key->isWhole)
            sysMessageBox(painter.environment, window, GetWindowText(window), MB_ICONEXCLAMATION,
                TextId::RelationUnresolved);
        else if (joined.Set(key ? key->pairs : ChosenPairs()))
            EndDialog(window, IDOK);
    }

    static constexpr char none[] = "(None)";

    JoinedGridsheets joined;
    std::vector<JoiningKey> keys;
};

}

// The condition handed over demands both Gridsheets, the same one that AskForRelation tests before
// it opens the dialog.
std::intptr_t PF_StyleJoinProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<RelationDialog>(dialog, message, wParam, lParam,
        [](PainterRecord& painter) { return JoinedGridsheets(painter).AreThere(); });
}

// False also when the dialog was cancelled.
bool AskForRelation(PainterRecord& painter)
{
    return JoinedGridsheets(painter).AreThere() && RelationDialog(painter).DoModal() == IDOK;
}
