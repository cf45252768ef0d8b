/*
 * Sets up one property list on a bench and plays the painter's part towards it. Show sends the
 * objects through the hub; the request for properties comes back to OnNotify, which keeps the list
 * for GoTo and lets fill add entries. So Show has to come before GoTo.
 */
#pragma once

#include "platform/development/NotificationHub.h"
#include "platform/development/PropertyList.h"
#include "platform/development/PropertyViews.h"
#include "tests/development/TestFrame.h"
#include "tests/symbols/SymbolBench.h"
#include "tests/windows/ControlBench.h"

#include <map>

// A painter's window with nothing but the property list in it.
class PropertyListPane : private NotificationReceiver {
public:
    explicit PropertyListPane(SymbolBench& services)
        : painter(services)
    {
        painter.registry.RegisterService<NotificationHub>(std::make_shared<NotificationHub>());
        // Advised before the view is made, so that no request from it goes unheard.
        Hub().Advise(*this);
        view = devCreatePLView(painter.registry, frame, bench.parent);
        MoveWindow(view->GetViewWindow(), 0, 0, 300, 560);
        bench.Run();
    }
    ~PropertyListPane()
    {
        // A test may have let go of the view already.
        if (view)
            DestroyWindow(view->GetViewWindow());
        Hub().Unadvise(*this);
    }

    NotificationHub& Hub() const { return *painter.registry.GetService<NotificationHub>(); }
    void Show(std::vector<Ref<ITypeSymbol>> objects)
    {
        Hub().Notify(NotifyCode::ShowPropertiesOf, &objects);
        bench.Run();
    }
    void GoTo(std::string_view entry)
    {
        list->FindEntry(entry)->Focus();
        bench.Run();
    }

    SymbolBench& painter;
    ControlBench bench;
    TestFrame frame;
    Ref<View> view;
    // Null until the first FillProperties notice.
    PropertyList* list = nullptr;
    std::function<void(PropertiesRequest&)> fill; // what the painter adds
    std::map<int, int> states; // of the commands, as last told

private:
    Answer OnNotify(NotifyCode code, Notice notice) override
    {
        if (code == NotifyCode::CommandStates)
            for (auto const& [command, state] : notice.As<CommandStateTable>().states)
                states[command] = state;
        // The states are only noted; a request for properties is what gets the answer handled.
        if (code != NotifyCode::FillProperties)
            return Answer::none;
        list = notice.As<PropertiesRequest>().list;
        if (fill)
            fill(notice.As<PropertiesRequest>());
        return Answer::handled;
    }
};
