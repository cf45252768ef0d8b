#include "surface/opening/PaneLayouts.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/system/Settings.h"

static constexpr char section[] = "Layout\\Default";

void ApplyStoredLayout(PainterRecord const& painter)
{
    auto& panes = *painter.services.GetService<LayoutManager>();
    auto const& views = painter.kind.views;
    panes.SetDefaultLayout(views.firstLayout);
    panes.ApplyLayout(sysGetSettingString(painter.environment, section, views.key, views.firstLayout));
    if (panes.FindView(ViewCode::layout)) // the drawing comes first; a script that was asked for follows
        panes.ShowView(ViewCode::layout);
}

void StoreLayout(PainterRecord const& painter)
{
    auto const& panes = *painter.services.GetService<LayoutManager>();
    if (auto const text = panes.CurrentLayout(); !text.empty() && panes.IsArranged())
        sysSetSetting(painter.environment, section, painter.kind.views.key, text);
}
