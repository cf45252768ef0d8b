/*
 * Lets the developer choose the prefixes for the default names of placed controls, on two pages
 * whose fields are laid out at compile time from one table. Both pages share one procedure, which
 * hands Fill, Accepts and Apply to PainterPage. EachField limits those three to the rows whose
 * field lies on the page at hand. The values live in the settings under "Window", and Prefix reads
 * them with the prefix from the table as the default.
 */
#include "KVUDO90.h"
#include "options/PainterOptions.h"
#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/system/Settings.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/PlacedControls.h"
#include "surface/adding/DefaultNames.h"

namespace {

// Two columns of fields with their labels.
template<std::size_t first, std::size_t count>
constexpr auto MakeItems()
{
    std::array<DialogItemResource, 2 * count> items {};
    // Rounded up, so that an odd count leaves the longer column on the left: 5 controls give 3
    // rows, and the fourth starts the right column at x = 114, y = 8.
    constexpr int rows = (count + 1) / 2;
    for (int i = 0; i < static_cast<int>(count); ++i) {
        auto const& control = PlacedControls::all[first + static_cast<std::size_t>(i)];
        auto* const item = &items[static_cast<std::size_t>(2 * i)];
        int const x = 6 + i / rows * 108, y = 8 + i % rows * 20;
        item[0] = { "Static", control.label, -1, x, y, 68, 16, SS_LEFT };
        item[1] = { "Edit", "", control.field, x + 68, y - 2, 36, 13, DialogStyle::field, WS_EX_CLIENTEDGE };
    }
    return items;
}

constexpr auto firstItems = MakeItems<0, PlacedControls::onFirstPage>();
constexpr auto secondItems = MakeItems<PlacedControls::onFirstPage, PlacedControls::onSecondPage>();

}

DialogResource const firstPrefixPage { 6120, "Prefixes 1", 0, 0, pageWidth, pageHeight, DialogStyle::page,
    firstItems };
DialogResource const secondPrefixPage { 6121, "Prefixes 2", 0, 0, pageWidth, pageHeight, DialogStyle::page,
    secondItems };

namespace {

std::string Prefix(Environment& environment, PlacedControl const& row)
{
    // The default covers a setting that is missing, the test below one that was stored empty.
    // Apply stores an emptied field as it is, so both cases end at the standard prefix.
    auto const chosen = sysGetSettingString(environment, "Window", DefaultNames::KeyOf(row), row.prefix);
    return chosen.empty() ? std::string(row.prefix) : chosen;
}

// Each of the two pages has the fields of some rows.
template<class Visitor>
void EachField(Window page, Visitor visit)
{
    // A row without a field is skipped, and so is one whose field is on the other page, since
    // GetDlgItem finds nothing there.
    for (auto const& row : PlacedControls::all)
        if (Window const field = row.field ? GetDlgItem(page, row.field) : Window())
            visit(field, row);
}

void Fill(Window page, PainterRecord& painter)
{
    EachField(page, [&](Window field, PlacedControl const& row) {
        SetWindowText(field, Prefix(painter.environment, row));
        EditField(field).LimitText(17);
    });
}

// An emptied field stands for the standard prefix.
bool Accepts(Window page, PainterRecord& painter)
{
    // The id of the first field that fails. Once it is set, later fields cannot replace it, so the
    // focus goes to the topmost mistake in table order.
    int wrong = 0;
    EachField(page, [&](Window field, PlacedControl const& row) {
        auto const typed = GetWindowText(field);
        if (!wrong && !typed.empty() && !DefaultNames::CanBegin(typed))
            wrong = row.field;
    });
    return !wrong || RefuseName(painter, page, wrong);
}

void Apply(Window page, PainterRecord& painter)
{
    // Only prefixes that differ from the one in force are written, so an untouched page stores
    // nothing.
    EachField(page, [&](Window field, PlacedControl const& row) {
        if (auto const typed = GetWindowText(field); typed != Prefix(painter.environment, row))
            sysSetSetting(painter.environment, "Window", DefaultNames::KeyOf(row), typed);
    });
}

}

std::intptr_t KVWS_DlgPrefixesProc(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // The first control of the table has its field on the first page alone, which tells the shared
    // procedure where it is.
    bool const isFirst(GetDlgItem(page, PlacedControls::all[0].field));
    return PainterPage { isFirst ? HelpTopic::FirstPrefixes : HelpTopic::SecondPrefixes, Fill, Apply,
        Accepts }
        .Receive(page, message, wParam, lParam);
}
