/*
 * Keeps a command's state in its menu item where the menu has one, and otherwise in a map that
 * falls back to the usual state.
 */
#include "platform/system/frame/Commands.h"

#include "platform/development/CommandTable.h"

Commands::Commands(Menu shown, ButtonState state)
    : menu(shown)
    , usual(state)
{
}

ButtonState Commands::GetState(int command) const
{
    if (auto const item = GetMenuState(menu, command, MF_BYCOMMAND)) {
        if (*item & (MF_GRAYED | MF_DISABLED))
            return ButtonState::disabled;
        return *item & MF_CHECKED ? ButtonState::pressed : ButtonState::normal;
    }
    auto const found = outsideTheMenu.find(command);
    return found == outsideTheMenu.end() ? usual : found->second;
}

void Commands::SetState(int command, ButtonState state)
{
    // EnableMenuItem gives -1 when the menu has no such item, and the map takes the state instead.
    if (EnableMenuItem(menu, command, state == ButtonState::disabled ? MF_GRAYED : MF_ENABLED) == -1)
        outsideTheMenu[command] = state;
    else
        CheckMenuItem(menu, command, state == ButtonState::pressed ? MF_CHECKED : MF_ENABLED);
}

std::string Commands::NameOf(int command)
{
    auto const text = RowOfCommand(command).hint;
    // Without a line break find gives npos, and npos + 1 wraps to 0.
    return std::string(text.substr(text.find('\n') + 1)); // all of it when there is one line
}

std::string Commands::HintOf(int command)
{
    auto const text = RowOfCommand(command).hint;
    return std::string(text.substr(0, text.find('\n')));
}
