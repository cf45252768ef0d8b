/*
 * Binds the Gridsheet commands to what they do and tells which of them are possible now. A painter
 * whose kind lists gridsheetCommands searches handlers for a chosen command and calls AddStates
 * when it fills its command table. The commands that switch a property on or off share one table,
 * switches, and one lookup, OwnerOf, so that the state shown and the object changed belong
 * together.
 */
#include "controls/GridRules.h"
#include "painted/GridsheetRoles.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/Resources.h"
#include "surface/gridsheets/DataSource.h"
#include "surface/gridsheets/FieldDialogs.h"

namespace {

// Ties a command to the property it flips. isOfGridsheet says whether the property belongs to the
// Gridsheet that is meant or to the current object.
struct PropertySwitch {
    int command;
    PropertyWord property;
    bool isOfGridsheet;
};
constexpr PropertySwitch switches[] = {
    { CommandId::FormCriteriaRequired, Property::CriteriaEqual, false },
    { CommandId::FormCriteriaOverride, Property::CriteriaEdit, false },
    { CommandId::FormGridLines, Property::Gridlines, true },
};

ControlObject* OwnerOf(PainterRecord const& painter, PropertySwitch const& row)
{
    auto* const owner = row.isOfGridsheet ? GridsheetMeant(painter) : painter.currentObject;
    // Null when there is no owner or its type does not have the property. Toggle then changes
    // nothing and AddStates disables the command.
    return owner && FindProperty(owner->GetTypeCode(), row.property) ? owner : nullptr;
}

void Toggle(PainterRecord& painter, int command)
{
    // The result is dereferenced without a test, so a command that is handled by Toggle must have
    // a row in switches.
    auto const& row = *std::ranges::find(switches, command, &PropertySwitch::command);
    OwnUndoStep const step(painter.services.GetService<UndoManager>());
    if (auto* const owner = OwnerOf(painter, row))
        owner->SetPropertyLong(row.property, !owner->GetPropertyLong(row.property));
}

void EditDataSource(PainterRecord& painter, int)
{
    if (auto* const gridsheet = GridsheetMeant(painter))
        EditSelect(painter, *gridsheet);
}

// Two commands can share a function, as both heights do. Toggle needs the command number to find
// its row; the lambdas drop it because their dialogs work from the painter.
constexpr CommandGroup::Handler handlers[] = {
    { CommandId::FormEditSelect, EditDataSource },
    { CommandId::FormEditDataSource, EditDataSource },
    { CommandId::FormUpdateProperties, [](PainterRecord& painter, int) { AskForUpdateTable(painter); } },
    { CommandId::FormUpdateTable, [](PainterRecord& painter, int) { AskForUpdateTable(painter); } },
    { CommandId::FormPromptCriteria, [](PainterRecord& painter, int) { AskForCriteria(painter); } },
    { CommandId::FormDetailHeight, [](PainterRecord& painter, int) { AskForBandHeight(painter); } },
    { CommandId::FormHeaderHeight, [](PainterRecord& painter, int) { AskForBandHeight(painter); } },
    { CommandId::FormSetText, [](PainterRecord& painter, int) { AskForHeadingText(painter); } },
    { CommandId::FormCriteriaRequired, Toggle },
    { CommandId::FormCriteriaOverride, Toggle },
    { CommandId::FormGridLines, Toggle },
};

void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    auto const* const object = painter.currentObject;
    auto const* const gridsheet = GridsheetMeant(painter);
    // Both tests accept that nothing is current and give false, so the rows below need no check of
    // their own.
    auto const isOf = [&](TypeCode type) { return object && object->GetTypeCode() == type; };
    bool const isInGrid = object && IsInGrid(*object);
    for (int const command : { CommandId::FormEditSelect, CommandId::FormEditDataSource,
             CommandId::FormUpdateProperties, CommandId::FormUpdateTable, CommandId::FormPromptCriteria })
        table.Add(command, gridsheet);
    // The detail height is offered on a column and the header height on a heading text, both only
    // inside a grid. Setting the text does not need the grid.
    table.Add(CommandId::FormDetailHeight, isInGrid && isOf(SystemType::GridsheetColumn));
    table.Add(CommandId::FormHeaderHeight, isInGrid && isOf(SystemType::GridsheetText));
    table.Add(CommandId::FormSetText, isOf(SystemType::GridsheetText));
    // Neither has a handler in this group, so both are reported as disabled.
    for (int const unused : { CommandId::FormFont, CommandId::FormValidation })
        table.Add(unused, false);
    for (auto const& row : switches) {
        auto const* const owner = OwnerOf(painter, row);
        // The third argument is the tick, read from the same property that Toggle flips.
        table.Add(row.command, owner, owner && owner->GetPropertyLong(row.property));
    }
}

}

constexpr CommandGroup gridsheetCommands { handlers, AddStates };
