#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "painters/SaveQuestion.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/runtime/Classes.h"
#include "print/PrintRun.h"
#include "script/ScriptView.h"

// A report shows what is stored, so the changes are saved first or nothing is printed.
static void Print(PainterRecord& painter, int)
{
    if (!AskToSave(painter, Changes::mustBePrinted) || painter.isUntitled)
        return;
    Runtime& runtime = painter.environment.runtime;
    auto const place = [&](EntryId entry, TypeCode type) {
        return PrintEntry { vmGetClassLibrary(runtime, entry),
            vmGetEntryName(runtime, entry) + std::string(SourceExtension(type)) };
    };
    PrintEntryList entries { place(painter.entry, painter.kind.Entry().type) };
    for (EntryId const gridsheet : painter.gridsheetEntries)
        entries.push_back(place(gridsheet, SystemType::GridsheetObject));
    PW_Print(painter.environment, painter.painterWindow, entries, 1);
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
    table.Add(CommandId::FilePrint, painter.mainObject && (painter.HasUnsaved() || !painter.isUntitled));
    table.Add(CommandId::ScriptPrint, painter.mainObject && FindCurrentScriptView(painter.services));
}

constexpr CommandGroup printCommands { handlers, AddStates };
