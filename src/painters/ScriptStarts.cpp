#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/ScriptCommand.h"
#include "painters/CommandGroups.h"
#include "painters/ViewFactory.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"

namespace {

// Starts a new script or structure in the view that takes it, which may have to be opened for it.
struct ScriptStart {
    int command;
    char const *receiver, *view;
    CodeKind kind;
    char const* list; // where there is none, there is only one, or none at all
};
constexpr ScriptStart scriptStarts[] = {
    { CommandId::StructureNew, ViewCode::structure, ViewCode::structure, CodeKind::structure,
        ViewCode::structureList },
    { CommandId::NewFunction, ViewCode::prototype, ViewCode::script, CodeKind::function,
        ViewCode::functionList },
    { CommandId::NewEvent, ViewCode::prototype, ViewCode::script, CodeKind::event, ViewCode::eventList },
};

// Script views serve them, and without one nobody else would grey them.
constexpr int scriptViewCommands[] = { CommandId::PasteStatement, CommandId::PasteFunction,
    CommandId::PasteSql, CommandId::NextMarker, CommandId::ShowPrototype, CommandId::ShowErrors,
    CommandId::DropControlList, CommandId::DropScriptList, CommandId::DropAncestorList,
    CommandId::FocusPrototype, CommandId::FocusScript, CommandId::FocusErrors, CommandId::ContextHelp };

void Start(PainterRecord& painter, int command)
{
    auto const& start = *std::ranges::find(scriptStarts, command, &ScriptStart::command);
    NewScript script { start.receiver, start.kind };
    if (painter.TellViews(NotifyCode::StartNew, &script) == Answer::handled)
        return;
    painter.TellViews(NotifyCode::AskObject, &script.object); // while the view that knows it is active
    painter.services.GetService<LayoutManager>()->ShowView(start.view);
    painter.TellViews(NotifyCode::StartNew, &script);
}

void Edit(PainterRecord& painter, int command)
{
    EditScript(painter, command == CommandId::TabPageScript ? painter.currentObject : nullptr);
}

void DropList(PainterRecord& painter, int command) { painter.TellViews(NotifyCode::OpenDropDown, &command); }

constexpr CommandGroup::Handler handlers[] = {
    { CommandId::ScriptEdit, Edit },
    { CommandId::ScriptEditItem, Edit },
    { CommandId::TabPageScript, Edit },
    { CommandId::StructureNew, Start },
    { CommandId::NewFunction, Start },
    { CommandId::NewEvent, Start },
    { CommandId::DropBarList1, DropList },
    { CommandId::DropBarList2, DropList },
    { CommandId::DropBarList3, DropList },
};

void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    for (auto const& start : scriptStarts)
        table.Add(start.command, painter.mainObject && OffersView(painter, start.list));
    for (int const command : { CommandId::ScriptEdit, CommandId::ScriptEditItem, CommandId::TabPageScript })
        table.Add(command, painter.mainObject && OffersView(painter, ViewCode::script));
    bool const hasScript = painter.IsViewOpen(ViewCode::script) || painter.IsViewOpen(ViewCode::declarations);
    for (int const command : scriptViewCommands)
        table.Add(command, hasScript);
}

}

constexpr CommandGroup scriptCommands { handlers, AddStates };
