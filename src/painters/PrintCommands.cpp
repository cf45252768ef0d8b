#include "painters/CommandGroups.h"
#include "painters/SaveQuestion.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/EntryPlaces.h"
#include "print/PrintRun.h"
#include "script/ScriptView.h"
#include "surface/Captions.h"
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

// As it stands in the view, also when it is not stored yet.
static void PrintScript(PainterRecord& painter, int)
{
    if (auto const* const view = FindCurrentScriptView(painter.services))
        PrintScriptText(painter.environment, painter.painterWindow,
            GetObjectName(painter) + ": " + view->GetTitle(), view->GetEditor().GetText());
}

static constexpr CommandGroup::Handler handlers[]
    = { { CommandId::FilePrint, Print }, { CommandId::ScriptPrint, PrintScript } };

static void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    table.Add(CommandId::FilePrint, painter.mainObject && (painter.modified || !painter.isUntitled));
    table.Add(CommandId::ScriptPrint, painter.mainObject && FindCurrentScriptView(painter.services));
}

constexpr CommandGroup printCommands { handlers, AddStates };
