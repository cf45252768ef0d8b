/*
 * Carries a table of command states over to the frame's menu and tool buttons, and supplies the
 * states of commands that have no function yet. Those are entered as disabled through the same
 * table, so they need no handling of their own when the states are shown.
 */
#include "painters/CommandDisplay.h"

#include "foundation/CommandMarks.h"
#include "platform/development/CommandIds.h"
#include "platform/system/frame/FrameCommands.h"

namespace {

// Nothing happens on these yet: they are off.
// clang-format off
constexpr int unbuiltCommands[] = {
    CommandId::OleProperties, CommandId::OlePasteSpecial, // OLE controls: both need components
    CommandId::PasteRemoteProcedures, // Scripts: databases here have no procedures
};
// clang-format on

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
        bool const enabled = state & CommandStateTable::Enabled;
        // Checked and Unchecked are separate bits: a command with neither is not an on/off
        // command, and its menu mark is left alone. On a button, disabled takes precedence over
        // pressed.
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
