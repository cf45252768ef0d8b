#pragma once

#include "platform/development/CommandTable.h"
#include "platform/windows/Resources.h"
#include "platform/windows/menus/Menus.h"

#include <array>

// Menus, tool bars and keys are lists of commands, made when the program is built. What several have in
// common is written once, and joined.
template<class Item, std::size_t... sizes>
consteval std::array<Item, (sizes + ...)> Join(std::array<Item, sizes> const&... parts)
{
    std::array<Item, (sizes + ...)> whole {};
    auto next = whole.begin();
    ((next = std::ranges::copy(parts, next).out), ...);
    return whole;
}

// The buttons of a tool bar or a palette, with gaps between groups.
template<class... Command>
consteval std::array<int, sizeof...(Command)> Buttons(Command... commands)
{
    return { static_cast<int>(commands)... };
}

consteval std::string_view CaptionOf(int command)
{
    auto const caption = RowOfCommand(command).caption;
    return caption.empty() ? throw "a command in a menu needs a caption" : caption;
}

// A menu of several levels, with lines where there are gaps. A command whose text is left out has its own
// caption.
template<std::size_t count>
consteval std::array<MenuItemResource, count> MenuOf(MenuItemResource const (&rows)[count])
{
    auto menu = std::to_array(rows);
    for (MenuItemResource& row : menu)
        if (row.command == CommandId::Gap)
            row.command = 0;
        else if (row.command != 0 && row.text.empty())
            row.text = CaptionOf(row.command);
    return menu;
}

// A menu of one popup.
struct PopupItem {
    consteval PopupItem(CommandId::Code id, std::string_view text = {}, unsigned itemState = MF_ENABLED)
        : command(id)
        , caption(text)
        , state(itemState)
    {
    }

    int command;
    std::string_view caption;
    unsigned state;
};
// Until somebody reports its state
consteval PopupItem Grey(CommandId::Code command) { return { command, {}, MF_GRAYED }; }

template<std::size_t count>
consteval std::array<MenuItemResource, count + 1> Popup(
    std::string_view title, PopupItem const (&items)[count])
{
    MenuItemResource rows[count + 1] = { { 0, 0, title } };
    std::ranges::transform(items, rows + 1, [](PopupItem const& item) {
        return MenuItemResource { 1, item.command, item.caption, item.state };
    });
    return MenuOf(rows);
}
