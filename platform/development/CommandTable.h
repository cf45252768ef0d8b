#pragma once

#include "platform/development/CommandIds.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <string_view>

// All that is told of a command, wherever it is shown.
struct CommandRow {
    int number;
    std::string_view caption = {}; // in menus
    std::string_view hint = {}; // what it is good for; behind a line end the name of its button
    std::string_view picture = {}; // of its button, one of those that are packed into the program
};

inline constexpr CommandRow commandRows[] = {
#define COMMAND(name, ...) { __VA_ARGS__ },
#include "platform/development/CommandRows.inc"
#undef COMMAND
};
static_assert(std::ranges::is_sorted(commandRows, std::ranges::less_equal(), &CommandRow::number));

// Nothing is told of a number that is no command.
constexpr CommandRow RowOfCommand(int number)
{
    auto const* const found = std::ranges::lower_bound(commandRows, number, {}, &CommandRow::number);
    return found != std::end(commandRows) && found->number == number ? *found : CommandRow { number };
}
