/*
 * Connects a view of the painted object's controls to the painter: it answers which object the
 * view is about and passes states and commands on to the shared object commands. It accepts
 * library drops from OnCreate until OnDestroy.
 */
#include "views/ObjectViewBase.h"

#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/ServiceRegistry.h"
#include "views/ObjectCommands.h"

ObjectViewBase::ObjectViewBase(ServiceRegistry& services, ViewFrame& pane, ViewKind const& kind)
    : ViewBase(services, pane, kind)
    , painter(*services.GetService<PainterRecord>())
{
}

void ObjectViewBase::OnCreate() { drops.emplace(painter, *this); }

void ObjectViewBase::OnDestroy() { drops.reset(); }

Answer ObjectViewBase::OnNotify(NotifyCode code, Notice notice)
{
    if (code != NotifyCode::AskObject || !GetViewState().active || !painter.mainObject)
        return ViewBase::OnNotify(code, notice);
    // The object shown last is the one asked for. back needs at least one, so the main object is
    // tested first.
    notice.As<ClassRef>() = ShownObjects(painter).back()->GetClassRef();
    return Answer::handled;
}

void ObjectViewBase::GetEditStates(CommandStateTable& table) const { AddObjectEditStates(painter, table); }

void ObjectViewBase::GetMenuStates(CommandStateTable& table) const { AddObjectMenuStates(painter, table); }

bool ObjectViewBase::RunEditCommand(int command)
{
    // Inherited objects must leave the selection first, because the command then takes whatever is
    // still selected.
    SpareInherited(painter, command);
    return RunObjectEditCommand(painter, command);
}

bool ObjectViewBase::RunMenuCommand(int command) { return RunObjectMenuCommand(painter, command); }
