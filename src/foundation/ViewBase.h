#pragma once

#include "foundation/WindowObjectBase.h"
#include "platform/development/CommandView.h"

#include <optional>

// What tells one kind of view from the others before it does anything.
struct ViewKind {
    char const* code; // names it in layouts and notifications
    std::optional<TextId> title; // none: the view gives its frame a title itself
    char const* windowClass = "CKVWS_View";
    int background = COLOR_WINDOW;
    Style style = 0; // scroll bars
};

// A view of the painter's object in a window of its own. Derive from it and make it with MakeView.
class ViewBase
    : public WindowObjectBase
    , public CommandView {
public:
    ViewBase(ServiceRegistry&, ViewFrame&, ViewKind const&);
    ~ViewBase() override;

    [[nodiscard]] bool Create(Window parent);

    Window GetViewWindow() const override { return window; }
    bool QueryCloseView() override { return true; }

protected:
    // Call it for every message that is not handled.
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;

    virtual void OnCreate() { }
    virtual void OnDestroy() { } // the window and all that it holds are still there

private:
    void OnCommand(int command);
    void OnMouseWheel(int keys, int delta);

    ViewKind const viewKind;
    int wheelAcross = 0, wheelDown = 0; // turned, but not yet far enough to scroll
};

// Null when its window could not be created.
template<class T, class... More>
Ref<View> MakeView(ServiceRegistry& services, ViewFrame& frame, Window parent, More const&... more)
{
    auto const view = std::make_shared<T>(services, frame, more...);
    return view->Create(parent) ? view : nullptr;
}
