#include "views/ObjectCommands.h"

#include "painted/BandPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/development/CommandIds.h"
#include "surface/adding/CreateCommands.h"
#include "surface/clipboard/PasteControls.h"
#include "surface/documents/OleCommands.h"

using namespace CommandId;

namespace {

// What may speak against a command.
enum Obstacle : unsigned {
    locked = 1, // nothing is placed on the painted object, or there is none
    onlyInheritedSelected = 2,
    gridsheetSelected = 4,
    nothingPlaced = 8,
    nothingCopied = 16,
};

struct ObjectCommand {
    int id;
    std::size_t selected; // so many controls at least
    unsigned obstacles;
};

constexpr ObjectCommand editCommands[] = {
    { EditCopy, 1, locked },
    { EditCut, 1, locked | onlyInheritedSelected },
    { EditDelete, 1, locked | onlyInheritedSelected },
    { TabPageCopy, 1, locked },
    { TabPageCut, 1, locked | onlyInheritedSelected },
    { TabPageDelete, 1, locked | onlyInheritedSelected },
    { EditDuplicate, 1, locked | gridsheetSelected },
    { EditPaste, 0, locked | nothingCopied },
    { EditPasteHere, 0, locked | nothingCopied },
    { EditSelectAll, 0, locked | nothingPlaced },
};

constexpr ObjectCommand menuCommands[] = {
    { BringToFront, 1, locked | onlyInheritedSelected },
    { SendToBack, 1, locked | onlyInheritedSelected },
    { AlignLeft, 2, locked },
    { AlignCenterHorizontal, 2, locked },
    { AlignRight, 2, locked },
    { AlignTop, 2, locked },
    { AlignCenterVertical, 2, locked },
    { AlignBottom, 2, locked },
    { SpaceHorizontal, 3, locked },
    { SpaceVertical, 3, locked },
    { SameWidth, 2, locked },
    { SameHeight, 2, locked },
    { SameSize, 2, locked },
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
    auto const& selection = painter.selectionList;
    if (std::ranges::all_of(selection, &ControlObject::IsInherited))
        found |= onlyInheritedSelected;
    if (std::ranges::find(selection, TypeCode { SystemType::Gridsheet }, &ControlObject::GetTypeCode)
        != selection.end())
        found |= gridsheetSelected;
    return found;
}

bool CanPlace(PainterRecord const& painter, CreateCommand const& command)
{
    if (IsPaintedGridsheet(painter.mainObject))
        return command.inGridsheet != 0;
    return painter.kind.isForm || (command.type != 0 && !command.onlyInForms);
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
        addTool(command.id, CanPlace(painter, command));
    AddStates(menuCommands, painter, obstacles, table);
    AddOleStates(painter, table);
}
