/*
 * Commits the script view and the declarations view where they show global declarations, stops at
 * the first that refuses, and then stores the global texts that wait; without a LayoutManager only
 * the waiting ones are stored.
 */
#include "script/GlobalTexts.h"

#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "script/ScriptView.h"
#include "script/texts/WaitingTexts.h"

bool StoreGlobalTexts(ServiceRegistry& painter)
{
    auto* const panes = painter.GetService<LayoutManager>();
    for (auto const code : { ViewCode::script, ViewCode::declarations })
        if (auto* const view = panes ? dynamic_cast<ScriptView*>(panes->FindView(code)) : nullptr;
            view && IsGlobal(view->Script().Shown().Place().kind) && !view->Script().Commit())
            return false;
    return WaitingTexts::Of(painter).StoreGlobal();
}
