#include "painted/ScriptCommand.h"

#include "KVUDO90.h"
#include "painted/HostObjects.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Input.h"

void ShowScriptCommand(PainterRecord& painter, ControlObject const& object)
{
    auto& environment = painter.environment;
    int const next = vmClassHasScripts(environment.runtime, object.GetClassRef()) ? CommandId::ScriptEditItem
                                                                                  : CommandId::ScriptEdit;
    if (int const former = std::exchange(painter.scriptCommand, next); former != next)
        sysRemapCommand(environment, painter.painterWindow, former, next);
}

void EditScript(PainterRecord& painter, ControlObject const* object)
{
    if (object)
        KVWS_ScriptInvoke(painter, *object);
    else if (auto const shown = ShownObjects(painter); !shown.empty())
        KVWS_ScriptInvoke(painter, *shown.front());
    else
        MessageBeep();
}

void OpenScript(PainterRecord& painter, ScriptLocation location)
{
    if (!painter.kind.views.Has(location.viewCode))
        return;
    location.painterKind = painter.kind.scriptKind;
    if (painter.TellViews(NotifyCode::OpenScript, &location) != Answer::none)
        return;
    if (auto* const panes = painter.services.GetService<LayoutManager>();
        panes && panes->ShowView(location.viewCode))
        painter.TellViews(NotifyCode::OpenScript, &location);
}

void KVWS_ScriptInvoke(PainterRecord& painter, ControlObject const& object)
{
    if (!HasObject(painter, object))
        return;
    if (painter.kind.isForm) { // its buttons have actions in place of scripts
        if (auto* const placed = painter.Find(object.GetClassRef())) {
            SelectionChange selection(painter);
            selection.Clear();
            selection.Add(*placed);
        }
        SendMessage(painter.painterWindow, WM_COMMAND, CommandId::ScriptEdit);
        return;
    }
    OpenScript(painter, { .object = object.GetClassRef(), .viewCode = ViewCode::script });
}
