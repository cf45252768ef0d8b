#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Dependents.h"
#include "platform/windows/Messages.h"
#include "surface/opening/PaintedObject.h"

// In its new place it may be built from other classes of the same names. It is shown so, or what is changed
// next would be compared with the former ones.
static void ShowMoved(PainterRecord& painter, std::vector<EntryId> const& formerParts)
{
    auto const library = GetObjectLibrary(painter);
    bool const isOther = !vmFindNamesakes(painter.environment.runtime, formerParts, library).empty();
    if (isOther && !painter.HasUnsaved()) // a document may have found no room
        OpenPaintedObject(painter, { .entry = GetObjectName(painter), .library = library });
}

static void Save(PainterRecord& painter, int command)
{
    EntryId const former = painter.entry;
    auto const parts = vmGetParts(painter.environment.runtime, former);
    auto const name = command == CommandId::FileSaveAs ? SaveUnder::newName : SaveUnder::sameName;
    if (KVWS_GroupSave(painter, name, SaveFor::good) && painter.entry != former)
        ShowMoved(painter, parts);
}

static void Close(PainterRecord& painter, int) { PostMessage(painter.frameWindow, WM_CLOSE); }

// To the painter that asked for this one, with all changes.
static void Return(PainterRecord& painter, int command)
{
    if (!painter.HasUnsaved() || KVWS_GroupSave(painter, SaveUnder::sameName, SaveFor::good))
        Close(painter, command);
}

static void SaveAll(PainterRecord& painter, int command)
{
    SendMessage(painter.environment.mainWindow, WM_COMMAND, command);
}

static constexpr CommandGroup::Handler handlers[] = {
    { CommandId::FileSave, Save },
    { CommandId::FileSaveAs, Save },
    { CommandId::FileSaveAll, SaveAll },
    { CommandId::FileClose, Close },
    { CommandId::Return, Return },
    { CommandId::FunctionClose, Close }, // which asks
    { CommandId::ReturnToWindow, Return },
    { CommandId::ReturnToMenu, Return },
    { CommandId::ReturnToUserObject, Return },
    { CommandId::ReturnToFunction, Return },
};

static void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    table.Add(CommandId::FileSave, painter.mainObject && painter.HasUnsaved());
    table.Add(CommandId::FileSaveAs, painter.mainObject);
}

constexpr CommandGroup saveCommands { handlers, AddStates };
