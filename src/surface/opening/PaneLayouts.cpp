#include "surface/opening/PaneLayouts.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/system/Settings.h"

static constexpr char section[] = "Layout\\Default";

// Where there are no scripts, nothing could be done without the drawing.
static std::string WithDrawing(KindViews const& views, std::string layout)
{
    bool const lacksDrawing = layout.find(ViewCode::layout) == std::string::npos;
    if (lacksDrawing && views.Has(ViewCode::layout) && !views.Has(ViewCode::script))
        layout += "KVF{0 WSL{0 }}19 70 609 472";
    return layout;
}

void ApplyStoredLayout(PainterRecord const& painter)
{
    auto& panes = *painter.services.GetService<LayoutManager>();
    auto const& views = painter.kind.views;
    panes.SetDefaultLayout(views.firstLayout);
    panes.ApplyLayout(
        WithDrawing(views, sysGetSettingString(painter.environment, section, views.key, views.firstLayout)));
    if (panes.FindView(ViewCode::layout)) // the drawing comes first; a script that was asked for follows
        panes.ShowView(ViewCode::layout);
}

void StoreLayout(PainterRecord const& painter)
{
    auto const& panes = *painter.services.GetService<LayoutManager>();
    if (auto const text = panes.CurrentLayout(); !text.empty() && panes.IsArranged())
        sysSetSetting(painter.environment, section, painter.kind.views.key, text);
}
