#include "painters/CommandGroups.h"
#include "painters/SaveQuestion.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/EntryPlaces.h"
#include "print/PrintRun.h"
#include "surface/PainterRecord.h"

// A report shows what is stored, so the developer is asked about changes first.
static void Print(PainterRecord& painter, int)
{
    if (!AskToSave(painter, Changes::mayBeLost) || painter.isUntitled)
        return;
    Runtime& runtime = painter.environment.runtime;
    auto const name
        = vmGetEntryName(runtime, painter.entry) + std::string(SourceExtension(painter.kind.entryType));
    PW_Print(painter.environment, painter.painterWindow,
        { { vmGetClassLibrary(runtime, painter.entry), name } }, 1);
}

static constexpr CommandGroup::Handler handlers[] = { { CommandId::FilePrint, Print } };

static void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    table.Add(CommandId::FilePrint, painter.mainObject && (painter.modified || !painter.isUntitled));
}

constexpr CommandGroup printCommands { handlers, AddStates };
