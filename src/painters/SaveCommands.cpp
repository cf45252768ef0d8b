#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/windows/Messages.h"

static void Save(PainterRecord& painter, int command)
{
    KVWS_GroupSave(
        painter, command == CommandId::FileSaveAs ? SaveUnder::newName : SaveUnder::sameName, SaveFor::good);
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
