#include "painters/CommandDisplay.h"

#include "platform/development/CommandIds.h"
#include "platform/system/FrameCommands.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

// Nothing happens on these yet: they stay off, whatever is reported of them.
// clang-format off
constexpr int unbuiltCommands[] = {
    CommandId::OleProperties, CommandId::OlePasteSpecial, // OLE controls: both need components
    CommandId::ModifyGridsheet, // Gridsheet controls: Modify
    CommandId::AssistantAdd, CommandId::AssistantRemove, CommandId::AssistantMarlock, CommandId::AssistantComMts, // Code Assistants
    // Scripts: prototypes
    CommandId::NewEvent, CommandId::NewFunction, CommandId::ScriptDelete, CommandId::ShowPrototype,
    CommandId::FocusPrototype,
    // Scripts: what can be pasted
    CommandId::PasteFunction,
    CommandId::PasteGlobal, CommandId::PasteShared, CommandId::PasteInstance, CommandId::PasteWindow,
    CommandId::PasteObject, CommandId::PasteArgument, CommandId::PasteFromFile, CommandId::PasteBuiltInFunction,
    CommandId::PasteUserFunction, CommandId::PasteExternalFunction, CommandId::PasteRemoteProcedures,
    // Scripts: the others
    CommandId::ActivateRevoRarade, CommandId::ContextHelp, CommandId::BreakpointInsert,
    CommandId::BreakpointEnable,
};
// clang-format on

// Commands that tell by their text what they will do next.
struct TwoTexts {
    int command;
    TextId whenChecked, otherwise;
};
constexpr TwoTexts commandsWithTwoTexts[]
    = { { CommandId::BreakpointEnable, TextId::EnableBreakpoint, TextId::DisableBreakpoint },
          { CommandId::BreakpointInsert, TextId::InsertBreakpoint, TextId::ClearBreakpoint } };

bool IsUnbuilt(int command)
{
    return std::ranges::find(unbuiltCommands, command) != std::end(unbuiltCommands);
}

void ShowMark(Menu menu, int command, bool checked)
{
    auto const texts = std::ranges::find(commandsWithTwoTexts, command, &TwoTexts::command);
    if (texts == std::end(commandsWithTwoTexts))
        CheckMenuItem(menu, command, checked ? MF_CHECKED : MF_ENABLED);
    else
        ModifyMenu(menu, command, *GetMenuState(menu, command, MF_BYCOMMAND), command,
            LoadString(checked ? texts->whenChecked : texts->otherwise));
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
