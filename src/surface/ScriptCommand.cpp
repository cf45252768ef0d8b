/*
 * Brings the developer to the script of an object and keeps the script command in step with it.
 * EditScript and ShowWantedScript both end in OpenScript, which offers a location to the painter's
 * views and opens a pane if no view takes it.
 */
#include "surface/ScriptCommand.h"

#include "KVUDO90.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/LayoutManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Formats.h"
#include "platform/runtime/Scripts.h"
#include "platform/system/FrameCommands.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Input.h"
#include "surface/PainterRecord.h"

void ShowScriptCommand(PainterRecord& painter, ControlObject const& object)
{
    auto& environment = painter.environment;
    // Which command is current depends on whether the object's class has scripts. The painter
    // remembers the last one, since remapping needs the former command as well as the new one, and
    // is left out when they are equal.
    int const next = vmClassHasScripts(environment.runtime, object.GetClassRef()) ? CommandId::ScriptEditItem
                                                                                  : CommandId::ScriptEdit;
    if (int const former = std::exchange(painter.scriptCommand, next); former != next)
        sysRemapCommand(environment, painter.painterWindow, former, next);
}

void EditScript(PainterRecord& painter, ControlObject const* object)
{
    auto const* const first = painter.selectionList.First();
    // The object given comes first, then the first selected one, then the painted object. Only
    // when there is none of them does it beep.
    auto const* const edited = object ? object : first ? first : painter.mainObject;
    if (edited)
        KVWS_ScriptInvoke(painter, *edited);
    else
        MessageBeep();
}

void OpenScript(PainterRecord& painter, ScriptLocation location)
{
    location.painterKind = painter.kind.scriptKind;
    // Any answer but none means that a view has taken the location. Otherwise the pane is shown
    // first and the views are asked a second time, as there may now be one that can take it.
    if (painter.TellViews(NotifyCode::OpenScript, &location) != Answer::none)
        return;
    if (auto* const panes = painter.services.GetService<LayoutManager>();
        panes && panes->ShowView(location.viewCode))
        painter.TellViews(NotifyCode::OpenScript, &location);
}

void KVWS_ScriptInvoke(PainterRecord& painter, ControlObject const& object)
{
    OpenScript(painter, { .object = object.GetClassRef(), .viewCode = "WSS" });
}

void ShowWantedScript(PainterRecord& painter, PainterOpenRequest const& request)
{
    auto& runtime = painter.environment.runtime;
    auto const find = [&](char const* key) {
        auto const found = request.attached.find(key);
        return found == request.attached.end() ? std::string() : found->second;
    };
    auto const control = find("control"), event = find("event");
    // An event is required, a control is not: without one the event is sought in the painted
    // object itself.
    if (event.empty() || !painter.editedEntry)
        return;
    auto const object
        = control.empty() ? painter.editedEntry->object : vmFindObject(runtime, painter.entry, control);
    for (auto const& known : vmGetEventList(runtime, object)) {
        if (!sameName(known.name, event))
            continue;
        OpenScript(painter, { .object = object, .script = known.id, .viewCode = "WSS" });
        // Lines are counted from 1 in the request and from 0 in the notification, so "12" goes to
        // 11. It has to follow OpenScript, or the line would be sought in whatever script was
        // shown before.
        painter.TellViews(NotifyCode::GoToLine, static_cast<int>(ParseInteger(find("line")).value) - 1);
        return;
    }
}
