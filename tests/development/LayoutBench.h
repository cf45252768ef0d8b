/*
 * Sets up a painter's window with a real layout manager and simple views, so that tests can work
 * it by mouse and keyboard and read the outcome. The manager is made during WM_CREATE of the
 * window and calls back to MakeView for each view it wants. Views are kept alive by their own
 * windows; the bench holds weak pointers and finds them by code. One log collects the codes of
 * opened views and the layout notifications, in the order they happen.
 */
#pragma once

#include "platform/development/CommandView.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "platform/windows/desktop/Bench.h"

#include <map>
#include <optional>
#include <set>

// A view that is nothing but a white window.
class PlainView final : public CommandView {
public:
    PlainView(ServiceRegistry& services, ViewFrame& pane, std::string_view code)
        : CommandView(services, pane, code)
    {
        frame.SetTitle("View " + std::string(code));
        frame.SetShortTitle(code);
    }

    void Create(Window parent)
    {
        // Several views and benches share the class within one process, so it is registered once.
        if (!GetClassInfo("PlainView"))
            RegisterClass({ .name = "PlainView",
                .procedure = Procedure,
                .background = GetSysColorBrush(COLOR_WINDOW) });
        // Has to come before the window, whose messages already use the view. The view must be
        // owned by a shared pointer by now, which is why this is not done in the constructor.
        self = std::static_pointer_cast<PlainView>(shared_from_this());
        // Created without a size; the place comes from the layout manager.
        window = CreateWindowEx(0, "PlainView", GetViewCode(), WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0,
            0, 0, parent, {}, this);
    }

    Window GetViewWindow() const override { return window; }
    bool QueryCloseView() override { return mayClose; }
    std::string GetLayoutString() const override { return values; }
    void SetLayoutString(std::string_view text) override { values = text; }

    ViewFrame& Frame() { return frame; }

    bool mayClose = true;
    std::string values;

private:
    static LRESULT Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
    {
        if (message == WM_NCCREATE)
            SetWindowLong(window, GWL_USERDATA, RecordAt<CreateStruct>(lParam)->createParams);
        // Set from WM_NCCREATE on, and the messages handled below come after that one.
        auto* const view = RecordAt<PlainView>(GetWindowLong(window, GWL_USERDATA));
        switch (message) {
        case WM_CREATE:
            view->JoinTurns();
            break;
        case WM_SETFOCUS:
            view->Activate();
            break;
        case WM_DESTROY:
            view->LeaveTurns();
            break;
        case WM_NCDESTROY:
            view->window = {};
            // This may delete the view, so nothing may touch it afterwards. Whoever still holds a
            // reference finds it without a window.
            view->self.reset();
            return 0;
        }
        return DefWindowProc(window, message, wParam, lParam);
    }

    Window window;
    Ref<PlainView> self; // until the last message
};

// A painter's window with a layout manager and plain views.
class LayoutBench
    : public Bench
    , public NotificationReceiver {
public:
    LayoutBench()
    {
        registry.RegisterService<NotificationHub>(hub);
        // Done before the window exists, so that the log misses nothing the layout manager sends.
        hub.Advise(*this);
        if (!GetClassInfo("TestPainter"))
            RegisterClass({ .name = "TestPainter", .procedure = Procedure });
        window = CreateWindowEx(0, "TestPainter", {}, WS_POPUP | WS_VISIBLE, 0, 0, 800, 600, {}, {}, this);
        Run();
    }
    ~LayoutBench() override
    {
        // The window has to go while the members are alive, because WM_DESTROY still uses the
        // layout manager and onDestroy. A test may have destroyed it already.
        if (IsWindow(window))
            DestroyWindow(window);
    }

    PlainView* Find(std::string_view code) const
    {
        auto const found = views.find(std::string(code));
        // The plain pointer outlives this reference because the view holds itself as long as it
        // has a window. A closed view that somebody still holds counts as not found.
        auto const view = found == views.end() ? nullptr : found->second.lock();
        return view && view->GetViewWindow() ? view.get() : nullptr;
    }
    Rect Place(std::string_view code) const // on the screen; empty when it is not shown
    {
        PlainView const* const view = Find(code);
        return view && IsWindowVisible(view->GetViewWindow()) ? GetWindowRect(view->GetViewWindow())
                                                              : Rect {};
    }
    // The title is the strip of 18 above the view, so 9 up is its middle. The view has to be
    // visible: for a covered one Place is empty and the point means nothing.
    Point Title(std::string_view code) const { return Place(code).TopLeft() + Point { 60, -9 }; }
    Point CloseButton(std::string_view code) const { return { Place(code).right - 10, Title(code).y }; }
    // There should be one at most; if two views took themselves for active, both codes would show
    // up, as in "AC".
    std::string Active() const // codes of all views that think they are
    {
        std::string active;
        for (auto const& [code, view] : views)
            active += Find(code) && Find(code)->GetViewState().active ? code : "";
        return active;
    }

    Answer OnNotify(NotifyCode code, Notice) override
    {
        log += code == NotifyCode::LayoutChanging ? "changing "
            : code == NotifyCode::LayoutChanged   ? "changed "
                                                  : "";
        // Any other answer would keep the hub from telling the receivers that follow.
        return Answer::none;
    }

    ServiceRegistry registry;
    NotificationHub hub;
    Window window;
    // Empty until WM_CREATE, since the manager needs the window. It stands after the registry and
    // the hub so that it is destroyed before them.
    std::optional<LayoutManager> layout;
    std::set<std::string, std::less<>> unknown;
    std::string log;
    std::function<void()> onDestroy = [] {}; // after the layout manager has been told

private:
    Ref<View> MakeView(std::string_view code, ViewFrame& frame, Window parent)
    {
        // Stands for a view that cannot be opened; it leaves no trace in the log.
        if (unknown.contains(code))
            return nullptr;
        log += std::string(code) + ' ';
        auto const view = std::make_shared<PlainView>(registry, frame, code);
        view->Create(parent);
        // Opening a code again replaces the entry of the closed view.
        views[std::string(code)] = view;
        return view;
    }

    static LRESULT Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
    {
        if (message == WM_NCCREATE)
            SetWindowLong(window, GWL_USERDATA, RecordAt<CreateStruct>(lParam)->createParams);
        auto* const bench = RecordAt<LayoutBench>(GetWindowLong(window, GWL_USERDATA));
        if (message == WM_CREATE)
            bench->layout.emplace(bench->registry, window,
                [bench](std::string_view code, ServiceRegistry&, ViewFrame& frame, Window parent) {
                    return bench->MakeView(code, frame, parent);
                });
        // The layout manager sees the messages first, from WM_CREATE on, and those it deals with
        // end here.
        if (bench->layout && bench->layout->PreTranslate({ window, message, wParam, lParam }))
            return 0;
        if (message == WM_DESTROY)
            bench->onDestroy();
        return DefWindowProc(window, message, wParam, lParam);
    }

    std::map<std::string, std::weak_ptr<PlainView>> views;
};
