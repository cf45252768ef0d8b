#include "painters/CommandDisplay.h"

#include "foundation/CommandMarks.h"
#include "platform/development/CommandIds.h"
#include "platform/system/FrameCommands.h"

#include <algorithm>

namespace {

// Nothing happens on these yet: they stay off, whatever is reported of them.
// clang-format off
constexpr int unbuiltCommands[] = {
    CommandId::OleProperties, CommandId::OlePasteSpecial, // OLE controls: both need components
    CommandId::PasteRemoteProcedures, // Scripts: databases here have no procedures
};
// clang-format on

bool IsUnbuilt(int command)
{
    return std::ranges::find(unbuiltCommands, command) != std::end(unbuiltCommands);
}

}

void AddUnbuiltCommands(CommandStateTable& table)
{
    for (int const command : unbuiltCommands)
        table.Add(command, false);
}

void ShowCommandStates(Environment& environment, Window painter, CommandStateTable const& table)
{
    Menu const menu = sysGetFrameMenu(environment, painter);
    for (auto const [command, state] : table.states) {
        bool const enabled = state & CommandStateTable::Enabled && !IsUnbuilt(command);
        bool const checked = state & CommandStateTable::Checked;
        if (EnableMenuItem(menu, command, enabled ? MF_ENABLED : MF_GRAYED) == -1)
            sysSetButtonState(environment, painter, command,
                !enabled      ? ButtonState::disabled
                    : checked ? ButtonState::pressed
                              : ButtonState::normal);
        else if (checked || state & CommandStateTable::Unchecked)
            ShowMark(menu, command, checked);
    }
}
