#include "views/ObjectCommands.h"

#include "surface/CreateCommands.h"
#include "surface/PainterRecord.h"
#include "surface/PasteControls.h"

namespace {

// What may speak against a command.
enum Obstacle : unsigned {
    locked = 1, // nothing is placed on the painted object, or there is none
    inheritedSelected = 2,
    onlyInheritedSelected = 4,
    gridsheetSelected = 8,
    nothingPlaced = 16,
    nothingCopied = 32,
};

struct ObjectCommand {
    int id;
    std::size_t selected; // so many controls at least
    unsigned obstacles;
};

constexpr ObjectCommand editCommands[] = {
    { 1262, 1, locked | inheritedSelected }, // Copy
    { 1260, 1, locked | inheritedSelected }, // Cut
    { 1266, 1, locked | inheritedSelected }, // Delete
    { 40154, 1, locked | inheritedSelected }, // the same for tab pages
    { 40155, 1, locked | inheritedSelected }, { 40153, 1, locked | inheritedSelected },
    { 40056, 1, locked | inheritedSelected | gridsheetSelected }, // Duplicate
    { 1264, 0, locked | nothingCopied }, // Paste
    { 40079, 0, locked | nothingCopied }, // Paste at the pointer
    { 1268, 0, locked | nothingPlaced }, // Select All
};

constexpr ObjectCommand menuCommands[] = {
    { 1470, 1, locked | onlyInheritedSelected }, // Bring to Front
    { 1472, 1, locked | onlyInheritedSelected }, // Send to Back
    { 1774, 2, locked }, // Align: left
    { 1776, 2, locked }, // horizontal centre
    { 1778, 2, locked }, // right
    { 1780, 2, locked }, // top
    { 1782, 2, locked }, // vertical centre
    { 1784, 2, locked }, // bottom
    { 1786, 3, locked }, // Space: horizontal
    { 1788, 3, locked }, // vertical
    { 1790, 2, locked }, // Size: width
    { 1792, 2, locked }, // height
    { 1816, 2, locked }, // both
};

unsigned FindObstacles(PainterRecord const& painter)
{
    unsigned found = 0;
    if (!CanPasteControls(painter))
        found |= nothingCopied;
    if (!painter.mainObject || painter.mainObject->HasLockedLayout())
        found |= locked;
    if (std::ranges::distance(painter.controlList) < 2) // the painted object is one of them
        found |= nothingPlaced;
    bool ownSelected = false;
    for (ControlObject const* const control : painter.selectionList) {
        bool const inherited = control->IsInherited();
        if (inherited)
            found |= inheritedSelected;
        ownSelected |= !inherited;
        if (control->GetTypeCode() == SystemType::Gridsheet)
            found |= gridsheetSelected;
    }
    return ownSelected ? found : found | onlyInheritedSelected;
}

void AddStates(std::span<ObjectCommand const> commands, PainterRecord const& painter, unsigned obstacles,
    CommandStateTable& table)
{
    for (ObjectCommand const& command : commands) {
        bool const isFree = !(command.obstacles & obstacles);
        table.Add(command.id, isFree && painter.selectionList.Count() >= command.selected);
    }
}

}

void AddObjectEditStates(PainterRecord const& painter, CommandStateTable& table)
{
    AddStates(editCommands, painter, FindObstacles(painter), table);
}

void AddObjectMenuStates(PainterRecord const& painter, CommandStateTable& table)
{
    unsigned const obstacles = FindObstacles(painter);
    auto const addTool = [&](int id, bool exists) {
        table.Add(id, exists && !(obstacles & locked), id == painter.tool.command);
    };
    addTool(CreateTool::none, true);
    for (CreateCommand const& command : createCommands)
        addTool(command.id, !command.onlyInForms || painter.kindCode == KindCode::form);
    AddStates(menuCommands, painter, obstacles, table);
}
