#include "KVUDO90.h"
#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/system/Settings.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PlacedControls.h"
#include "surface/adding/DefaultNames.h"

namespace {

std::string Prefix(Environment& environment, PlacedControl const& row)
{
    auto const chosen = sysGetSettingString(environment, "Window", DefaultNames::KeyOf(row), "");
    return chosen.empty() ? std::string(row.prefix) : chosen;
}

// Each of the two pages has the fields of some rows.
template<class Visitor>
void EachField(Window page, Visitor visit)
{
    for (auto const& row : PlacedControls::all)
        if (Window const field = row.field ? GetDlgItem(page, row.field) : Window())
            visit(field, row);
}

void Fill(Window page, PainterRecord& painter)
{
    EachField(page, [&](Window field, PlacedControl const& row) {
        SetWindowText(field, Prefix(painter.environment, row));
        SendMessage(field, EM_LIMITTEXT, 17);
    });
}

bool Apply(Window page, PainterRecord& painter)
{
    EachField(page, [&](Window field, PlacedControl const& row) {
        if (auto const typed = GetWindowText(field); typed != Prefix(painter.environment, row))
            sysSetSetting(painter.environment, "Window", DefaultNames::KeyOf(row), typed);
    });
    return true;
}

}

std::intptr_t KVWS_DlgPrefixesProc(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const isFirst(GetDlgItem(page, PlacedControls::all[0].field));
    return PainterPage { isFirst ? HelpTopic::FirstPrefixes : HelpTopic::SecondPrefixes, Fill, Apply }
        .Receive(page, message, wParam, lParam);
}
