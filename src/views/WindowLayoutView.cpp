#include "views/WindowLayoutView.h"

#include "platform/development/ServiceRegistry.h"
#include "platform/windows/Controls.h"
#include "surface/PainterRecord.h"
#include "views/ObjectListBase.h"

namespace {

constexpr ViewKind kindOfView { .code = "WSL",
    .title = 51317,
    .windowClass = "CKVWS_WindowLayoutView",
    .background = COLOR_BTNFACE,
    .style = WS_HSCROLL | WS_VSCROLL };

// There is no surface yet: the view shows its ground only, and nothing to scroll.
class WindowLayoutView final : public ObjectListBase {
public:
    WindowLayoutView(ServiceRegistry& services, ViewFrame& pane)
        : ObjectListBase(services, pane, kindOfView)
    {
    }

private:
    void OnCreate() override
    {
        painter.surfaceContainer = window;
        EnableScrollBar(window, SB_BOTH, false);
    }
    void OnDestroy() override { painter.surfaceContainer = {}; }
};

}

Ref<View> CreateWindowLayoutView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return services.GetService<PainterRecord>() ? MakeView<WindowLayoutView>(services, frame, parent)
                                                : nullptr;
}
