#pragma once

#include <algorithm>
#include <span>

// What a painter does on a command. The function is told the command, since some serve several.
template<class Painter>
struct CommandHandler {
    int command;
    void (Painter::*run)(int command);
};

// False: the table does not have the command.
template<class Painter>
bool RunCommand(Painter& painter, std::span<CommandHandler<Painter> const> handlers, int command)
{
    auto const handler = std::ranges::find(handlers, command, &CommandHandler<Painter>::command);
    if (handler == handlers.end())
        return false;
    (painter.*handler->run)(command);
    return true;
}
