#include "painters/CommandGroups.h"

#include "KVUDO90.h"
#include "platform/development/CommandIds.h"
#include "platform/windows/Messages.h"
#include "surface/PainterRecord.h"

static void Save(PainterRecord& painter, int command)
{
    KVWS_GroupSave(
        painter, command == CommandId::FileSaveAs ? SaveUnder::newName : SaveUnder::sameName, SaveFor::good);
}

static void Close(PainterRecord& painter, int) { PostMessage(painter.frameWindow, WM_CLOSE); }

static constexpr CommandGroup::Handler handlers[] = {
    { CommandId::FileSave, Save },
    { CommandId::FileSaveAs, Save },
    { CommandId::FileClose, Close },
};

static void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    table.Add(CommandId::FileSave, painter.mainObject && painter.modified);
    table.Add(CommandId::FileSaveAs, painter.mainObject);
}

constexpr CommandGroup saveCommands { handlers, AddStates };
