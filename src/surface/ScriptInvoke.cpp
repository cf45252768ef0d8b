/*
 * Shows the script of an object by offering its location to the painter's views, and opens the
 * script pane when none of them takes it.
 */
#include "surface/ScriptInvoke.h"

#include "platform/development/LayoutManager.h"
#include "platform/development/ServiceRegistry.h"
#include "surface/PainterRecord.h"

void KVWS_ScriptInvoke(PainterRecord& painter, ControlObject const& object)
{
    constexpr auto scriptView = "WSS";
    ScriptLocation location { .object = object.GetClassRef(), .viewCode = scriptView };
    if (painter.TellViews(NotifyCode::OpenScript, &location) != Answer::none)
        return;
    // The second offer is made only if the pane could be shown.
    if (auto* const panes = painter.services.GetService<LayoutManager>();
        panes && panes->ShowView(scriptView))
        painter.TellViews(NotifyCode::OpenScript, &location);
}
