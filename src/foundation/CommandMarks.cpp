/*
 * Shows the state of a menu command by a check mark or, for commands listed in a small table, by
 * exchanging their text.
 */
#include "foundation/CommandMarks.h"

#include "platform/development/CommandIds.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

struct TwoTexts {
    int command;
    TextId whenChecked, otherwise;
};
constexpr TwoTexts commandsWithTwoTexts[]
    = { { CommandId::BreakpointEnable, TextId::EnableBreakpoint, TextId::DisableBreakpoint },
          { CommandId::BreakpointInsert, TextId::InsertBreakpoint, TextId::ClearBreakpoint } };

}

void ShowMark(Menu menu, int command, bool checked)
{
    auto const texts = std::ranges::find(commandsWithTwoTexts, command, &TwoTexts::command);
    // MF_ENABLED is 0 like MF_UNCHECKED, so it removes the mark. A text is exchanged together with
    // the item's present state, so that a greyed command stays grey.
    if (texts == std::end(commandsWithTwoTexts))
        CheckMenuItem(menu, command, checked ? MF_CHECKED : MF_ENABLED);
    else if (auto const state = GetMenuState(menu, command, MF_BYCOMMAND))
        ModifyMenu(
            menu, command, *state, command, LoadString(checked ? texts->whenChecked : texts->otherwise));
}
