/*
 * Finds the painter around a window and passes the call on to it or to its commands. Where there
 * is no painter, the menu is empty, a button counts as disabled and the other calls do nothing.
 */
#include "platform/system/frame/FrameCommands.h"

#include "platform/system/frame/PainterFrame.h"

Menu sysGetFrameMenu(Environment&, Window window)
{
    auto const painter = PainterFrame::Around(window);
    return painter ? painter->commands.GetMenu() : Menu {};
}

void sysUpdateCommandStates(Environment&, Window window)
{
    if (auto const painter = PainterFrame::Around(window))
        painter->CommandStatesChanged();
}

void sysSetButtonState(Environment&, Window window, int command, ButtonState state)
{
    if (auto const painter = PainterFrame::Around(window)) {
        // Stored first, so that whatever Changed leads to finds the new state.
        painter->commands.SetState(command, state);
        painter->Changed();
    }
}

ButtonState sysGetButtonState(Environment&, Window window, int command)
{
    auto const painter = PainterFrame::Around(window);
    return painter ? painter->commands.GetState(command) : ButtonState::disabled;
}

void sysRemapCommand(Environment&, Window window, int former, int command)
{
    if (auto const painter = PainterFrame::Around(window))
        painter->Remap(former, command);
}
