#include "surface/opening/PaneLayouts.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/system/Settings.h"

static constexpr char section[] = "Layout\\Default";

void ApplyStoredLayout(PainterRecord const& painter)
{
    auto& panes = *painter.services.GetService<LayoutManager>();
    auto const& views = painter.kind.views;
    panes.SetDefaultLayout(views.firstLayout);
    panes.ApplyLayout(sysGetSettingString(painter.environment, section, views.key, views.firstLayout));
}

void StoreLayout(PainterRecord const& painter)
{
    if (auto const text = painter.services.GetService<LayoutManager>()->CurrentLayout(); !text.empty())
        sysSetSetting(painter.environment, section, painter.kind.views.key, text);
}
