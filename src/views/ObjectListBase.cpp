/*
 * Connects a list view to the painter: it answers which object the view is about, takes its
 * command states from the shared object commands, and notes a chosen tool in the painter record
 * without claiming the command.
 */
#include "views/ObjectListBase.h"

#include "platform/development/ServiceRegistry.h"
#include "surface/CreateCommands.h"
#include "surface/PainterRecord.h"
#include "views/ObjectCommands.h"

ObjectListBase::ObjectListBase(ServiceRegistry& services, ViewFrame& pane, ViewKind const& kind)
    : ViewBase(services, pane, kind)
    , painter(*services.GetService<PainterRecord>())
{
}

Answer ObjectListBase::OnNotify(NotifyCode code, Notice notice)
{
    if (code != NotifyCode::AskObject || !GetViewState().active || !painter.mainObject)
        return ViewBase::OnNotify(code, notice);
    auto const& selection = painter.selectionList;
    // The object selected last is the current one. The test for an empty selection also protects
    // std::prev, which needs an element before the end.
    ControlObject const& current = selection.IsEmpty() ? *painter.mainObject : **std::prev(selection.end());
    notice.As<ClassRef>() = current.GetClassRef();
    return Answer::handled;
}

void ObjectListBase::GetEditStates(CommandStateTable& table) const { AddObjectEditStates(painter, table); }

void ObjectListBase::GetMenuStates(CommandStateTable& table) const { AddObjectMenuStates(painter, table); }

bool ObjectListBase::RunMenuCommand(int command)
{
    if (command == CreateTool::none || FindCreateCommand(command))
        painter.tool.command = command;
    return false; // the painter shows the tool
}
