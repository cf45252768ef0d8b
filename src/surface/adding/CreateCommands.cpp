/*
 * Builds one table at compile time that leads from a command's id to the types it creates: first
 * the placed controls that have a tool, then the commands listed here. Lookup gives null for an
 * unknown id.
 */
#include "surface/adding/CreateCommands.h"

#include "resources/PlacedControls.h"

#include <algorithm>
#include <array>

namespace {

constexpr CreateCommand otherCommands[] = {
    { CommandId::ToolReport, SystemType::Gridsheet, 0, true },
    { CommandId::ToolUserObjectPlain, SystemType::UserObject },
    { CommandId::ToolComputedField, 0, SystemType::GridsheetCompute },
    { CommandId::ToolColumn, 0, SystemType::GridsheetColumn },
};

constexpr auto isPlaced = [](PlacedControl const& control) { return control.tool != 0; };
constexpr auto commands = [] {
    // Counted with the same test as the loop below, so the rows fill the array exactly: 30 such
    // controls and 4 other commands make 34.
    constexpr auto placed = std::ranges::count_if(PlacedControls::all, isPlaced);
    std::array<CreateCommand, placed + std::size(otherCommands)> rows {};
    auto next = rows.begin();
    for (auto const& control : PlacedControls::all)
        if (isPlaced(control))
            *next++ = { control.tool, control.type, control.inGridsheet };
    std::ranges::copy(otherCommands, next);
    return rows;
}();

}

std::span<CreateCommand const> const createCommands = commands;

CreateCommand const* FindCreateCommand(int id)
{
    // If two rows had the same id, the first would win, so a placed control goes before the other
    // commands.
    auto const found = std::ranges::find(commands, id, &CreateCommand::id);
    return found == commands.end() ? nullptr : &*found;
}
