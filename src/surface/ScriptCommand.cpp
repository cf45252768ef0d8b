#include "surface/ScriptCommand.h"

#include "KVUDO90.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/LayoutManager.h"
#include "platform/runtime/Scripts.h"
#include "platform/system/CommandStates.h"
#include "platform/windows/Input.h"
#include "surface/PainterRecord.h"

namespace {

int ScriptKindOf(KindCode painter)
{
    constexpr int ofApplication = 1040, ofWindow = 1041, ofUserObject = 1043;
    switch (painter) {
    case KindCode::application:
        return ofApplication;
    case KindCode::userObject:
        return ofUserObject;
    default:
        return ofWindow;
    }
}

}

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
    auto const* const first = painter.selectionList.First();
    auto const* const edited = object ? object : first ? first : painter.mainObject;
    if (edited)
        KVWS_ScriptInvoke(painter, *edited);
    else
        MessageBeep();
}

void KVWS_ScriptInvoke(PainterRecord& painter, ControlObject const& object)
{
    constexpr auto scriptView = "WSS";
    ScriptLocation location {
        .object = object.GetClassRef(), .viewCode = scriptView, .painterKind = ScriptKindOf(painter.kindCode)
    };
    if (painter.TellViews(NotifyCode::OpenScript, &location) != Answer::none)
        return;
    if (auto* const panes = painter.services.GetService<LayoutManager>();
        panes && panes->ShowView(scriptView))
        painter.TellViews(NotifyCode::OpenScript, &location);
}
