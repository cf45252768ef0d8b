/*
 * Decides which edit, arrange and tool commands are possible on the painted object, and runs them.
 * Two tables give each command its id, the number of selected controls it needs, the obstacles
 * that forbid it and the function that does it. For the states, FindObstacles gathers what holds
 * now and AddStates compares it with each table row; for running, the row is found by id and its
 * function called. Tools are not in the tables: their states come from CanPlace, and choosing one
 * is only recorded in the painter. SpareInherited has to run before an edit command that deletes.
 */
#include "views/ObjectCommands.h"

#include "KVUDO90.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Input.h"
#include "resources/TextIds.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/adding/CreateCommands.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/arranging/AlignSelection.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/clipboard/CopyControls.h"
#include "surface/clipboard/DuplicateControls.h"
#include "surface/clipboard/PasteControls.h"
#include "surface/documents/OleCommands.h"
#include "surface/gridsheets/PlaceField.h"

using namespace CommandId;

namespace {

// What may speak against a command.
enum Obstacle : unsigned {
    locked = 1, // nothing is placed on the painted object, or there is none
    // Also set when nothing is selected. The commands that name it need at least one control
    // anyway.
    onlyInheritedSelected = 2,
    gridsheetSelected = 4,
    nothingPlaced = 8,
    nothingCopied = 16,
};

// The obstacles are bits of Obstacle. They and the count decide the state only; Run goes by the id
// alone.
struct ObjectCommand {
    int id;
    std::size_t selected; // so many controls at least
    unsigned obstacles;
    void (*run)(PainterRecord&, int command);
};

void Delete(PainterRecord& painter, int)
{
    auto const& selection = painter.selectionList;
    DeleteControls(painter, { selection.begin(), selection.end() });
}

bool Copy(PainterRecord& painter)
{
    bool const isCopied = CopySelection(painter);
    if (!isCopied)
        MessageBeep(); // the clipboard is in use
    return isCopied;
}
// This overload has the signature that the table needs. It drops the result, which only Cut has a
// use for.
void Copy(PainterRecord& painter, int) { Copy(painter); }
void Cut(PainterRecord& painter, int)
{
    auto const& selection = painter.selectionList;
    // Deletes only after the copy has succeeded; otherwise the controls would be gone from the
    // surface without being on the clipboard.
    if (Copy(painter))
        DeleteControls(painter, { selection.begin(), selection.end() }, TabGaps::keep);
}

// Cut and delete are barred when all that is selected is inherited, while copy is not, since it
// leaves the originals in place. Paste needs no selection, hence the 0.
constexpr ObjectCommand editCommands[] = {
    { EditCopy, 1, locked, Copy },
    { EditCut, 1, locked | onlyInheritedSelected, Cut },
    { EditDelete, 1, locked | onlyInheritedSelected, Delete },
    { TabPageCopy, 1, locked, Copy },
    { TabPageCut, 1, locked | onlyInheritedSelected, Cut },
    { TabPageDelete, 1, locked | onlyInheritedSelected, Delete },
    { EditDuplicate, 1, locked | gridsheetSelected, [](auto& painter, int) { DuplicateSelection(painter); } },
    { EditPaste, 0, locked | nothingCopied, [](auto& painter, int) { PasteControls(painter); } },
    { EditPasteHere, 0, locked | nothingCopied,
        [](auto& painter, int) { PasteControls(painter, painter.pastePoint); } },
    { EditSelectAll, 0, locked | nothingPlaced, [](auto& painter, int) { SelectAll(painter); } },
};

// Aligning and matching sizes take two controls, spacing takes three. AlignSelection has the
// signature of run itself and tells its commands apart by the id passed to it.
constexpr ObjectCommand menuCommands[] = {
    { BringToFront, 1, locked | onlyInheritedSelected,
        [](auto& painter, int) { MoveSelectionTo(painter, Layer::front); } },
    { SendToBack, 1, locked | onlyInheritedSelected,
        [](auto& painter, int) { MoveSelectionTo(painter, Layer::back); } },
    { AlignLeft, 2, locked, AlignSelection },
    { AlignCenterHorizontal, 2, locked, AlignSelection },
    { AlignRight, 2, locked, AlignSelection },
    { AlignTop, 2, locked, AlignSelection },
    { AlignCenterVertical, 2, locked, AlignSelection },
    { AlignBottom, 2, locked, AlignSelection },
    { SpaceHorizontal, 3, locked, AlignSelection },
    { SpaceVertical, 3, locked, AlignSelection },
    { SameWidth, 2, locked, AlignSelection },
    { SameHeight, 2, locked, AlignSelection },
    { SameSize, 2, locked, AlignSelection },
};

// The result points into one of the static tables, so it stays valid; null means that the id is
// not in this table.
ObjectCommand const* Find(std::span<ObjectCommand const> commands, int id)
{
    auto const found = std::ranges::find(commands, id, &ObjectCommand::id);
    return found == commands.end() ? nullptr : &*found;
}

bool Run(std::span<ObjectCommand const> commands, PainterRecord& painter, int id)
{
    auto const* const command = Find(commands, id);
    if (command)
        command->run(painter, id);
    return command;
}

// Only those that the commands ask for: each may look at all that is selected.
unsigned FindObstacles(std::span<ObjectCommand const> commands, PainterRecord const& painter)
{
    // The union of all obstacles in the table tells which of the costlier tests are worth making.
    // The menu table names neither nothingCopied nor gridsheetSelected, so for it the clipboard
    // test and the search for a gridsheet are left out.
    unsigned asked = 0, found = 0;
    for (ObjectCommand const& command : commands)
        asked |= command.obstacles;
    if (asked & nothingCopied && !CanPasteControls(painter))
        found |= nothingCopied;
    if (!painter.mainObject || painter.mainObject->HasLockedLayout())
        found |= locked;
    // The main object is the first entry of the control list, so a list of one entry holds no
    // controls. Testing the main object first keeps std::next away from a list that may be empty.
    if (!painter.mainObject || std::next(painter.controlList.begin()) == painter.controlList.end())
        found |= nothingPlaced;
    auto const& selection = painter.selectionList;
    if (std::ranges::all_of(selection, &ControlObject::IsInherited))
        found |= onlyInheritedSelected;
    if (asked & gridsheetSelected
        && std::ranges::find(selection, TypeCode { SystemType::Gridsheet }, &ControlObject::GetTypeCode)
            != selection.end())
        found |= gridsheetSelected;
    return found;
}

bool CanPlace(PainterRecord const& painter, CreateCommand const& command)
{
    // When a gridsheet itself is painted, it alone decides and the kind of painter does not
    // matter.
    if (IsPaintedGridsheet(painter.mainObject))
        return TakesField(*painter.mainObject, command);
    if (command.type != 0)
        return painter.kind.isForm || !command.onlyInForms;
    // A command without a type of its own makes something only inside a gridsheet. It is possible
    // on a form as soon as one direct child is, or holds, a gridsheet that takes the field.
    return painter.kind.isForm && painter.mainObject
        && std::ranges::any_of(painter.mainObject->GetChildren(), [&](auto const& control) {
               auto const* const gridsheet = GridsheetIn(*control);
               return gridsheet && TakesField(*gridsheet, command);
           });
}

void AddStates(std::span<ObjectCommand const> commands, PainterRecord const& painter, unsigned obstacles,
    CommandStateTable& table)
{
    for (ObjectCommand const& command : commands) {
        bool const isFree = !(command.obstacles & obstacles);
        // With one control selected, AlignLeft fails as 1 is less than 2, and with two
        // SpaceHorizontal still fails as it needs 3. Obstacles that the row does not name are
        // masked out, so extra bits do no harm.
        table.Add(command.id, isFree && painter.selectionList.Count() >= command.selected);
    }
}

}

void SpareInherited(PainterRecord& painter, int id)
{
    auto const* const command = Find(editCommands, id);
    // A copy, because the loop below changes the selection that it was taken from.
    std::vector<ControlObject*> inherited(painter.selectionList.begin(), painter.selectionList.end());
    std::erase_if(inherited, [](auto const* object) { return !object->IsInherited(); });
    // Only commands barred by onlyInheritedSelected are concerned. With three controls selected,
    // one of them inherited, EditDelete is enabled; this drops the one, and the other two are
    // deleted.
    if (!command || !(command->obstacles & onlyInheritedSelected) || inherited.empty())
        return;
    SelectionChange selection(painter);
    for (auto* const object : inherited)
        selection.Remove(*object);
    sysShowMessage(painter.environment, TextId::InheritedStays);
}

bool RunObjectEditCommand(PainterRecord& painter, int command) { return Run(editCommands, painter, command); }

bool RunObjectMenuCommand(PainterRecord& painter, int command)
{
    // A command served here ends the search. The tools come last, since they are only noted and
    // then passed on.
    if (RunOleCommand(painter, command) || Run(menuCommands, painter, command))
        return true;
    if (command == ToolOle) {
        KVWS_UtilSelectOLE(painter);
        return true;
    }
    if (command == ToolUserObject) {
        StartUserObjectTool(painter);
        return true;
    }
    if (command == CreateTool::none || FindCreateCommand(command))
        painter.SetTool(command);
    return false; // the painter shows the tool
}

void AddObjectEditStates(PainterRecord const& painter, CommandStateTable& table)
{
    AddStates(editCommands, painter, FindObstacles(editCommands, painter), table);
}

void AddObjectMenuStates(PainterRecord const& painter, CommandStateTable& table)
{
    unsigned const obstacles = FindObstacles(menuCommands, painter);
    auto const addTool = [&](int id, bool exists) {
        // The last argument is true for the tool in use, so that its button can be shown as
        // chosen. A locked object disables every tool, even the one that stands for none.
        table.Add(id, exists && !(obstacles & locked), id == painter.tool.command);
    };
    addTool(CreateTool::none, true);
    for (CreateCommand const& command : createCommands)
        addTool(command.id, CanPlace(painter, command));
    AddStates(menuCommands, painter, obstacles, table);
    AddOleStates(painter, table);
}
