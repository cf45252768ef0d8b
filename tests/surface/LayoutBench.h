/*
 * Loads a window with five controls from source text and opens it in a layout view, so that tests
 * built on it can select controls, work on them and look at pixels. The constructor goes from the
 * library entry to the main object, then to its controls and last to the view, as each step uses
 * the one before. Tests name points in pixels of the surface, and OnScreen turns them into points
 * of the screen.
 */
#pragma once

#include "KVUDO90.h"
#include "controls/ControlFactory.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionChange.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SymbolBench.h"
#include "tests/views/ViewBench.h"
#include "views/WindowLayoutView.h"

#include <sstream>

// A stored window in the layout view of a painter. Its client area measures 400 by 300, and one pixel is four
// units.
class LayoutBench : public testing::Test {
protected:
    LayoutBench()
    {
        LibraryEntry(PROCESS_ATTACH);
        // The hub and the painter must be registered before the view is created, as the view is
        // given this registry.
        services.registry.RegisterService<NotificationHub>(hub);
        services.registry.RegisterService<PainterRecord>(painter);
        library.Write("w_draw.srw", text);
        painter.entry = library.Load("w_draw", SystemType::Window);
        auto main = CreateControlObject(painter, Find("w_draw"));
        // Only a plain pointer is kept here; the next line hands the ownership to the list.
        painter.mainObject = main.get();
        painter.controlList.SetMain(std::move(main));
        for (auto const* const control : { "cb_ok", "st_clear", "cb_gone", "r_box", "ln_up" })
            painter.controlList.Insert(CreateControlObject(painter, Find(control)), *painter.mainObject);
        painter.grid.on = false;
        painter.grid.show = true;
        view = CreateWindowLayoutView(services.registry, frame, pane);
        MoveWindow(view->GetViewWindow(), 0, 0, 500, 400);
        bench.Run();
    }
    ~LayoutBench() override
    {
        // Undo steps and windows go before the controls, so that neither outlives the objects it
        // was used with.
        Undo().Clear();
        DestroyWindow(pane);
        painter.controlList.Clear();
        LibraryEntry(PROCESS_DETACH);
    }

    // The name must be that of a control in the list, as the result is used without a look.
    ControlObject& Object(std::string_view name) { return *painter.controlList.Find(Find(name)); }

    // Takes names with blanks between them and selects them in this order, which matters to
    // commands that follow the first one. An empty text clears the selection.
    void Select(std::string const& names)
    {
        SelectionChange change(painter);
        change.Clear();
        std::istringstream words(names);
        for (std::string name; words >> name;)
            change.Add(Object(name));
    }

    UndoManager& Undo() const { return services.Undo(); }
    Point OnScreen(Point surface) const { return ClientToScreen(painter.surfaceWindow, surface); }
    Colour Pixel(Point surface) { return bench.Pixel(OnScreen(surface)); }

private:
    ClassRef Find(std::string_view name) const { return vmFindObject(*library.runtime, painter.entry, name); }

    // Divided by four, these are pixels: cb_ok lies at 20,20 and measures 80 by 24, so its last
    // pixel is 99,43. st_clear begins at 60,30 and overlaps it. ln_up rises from 50,250 to
    // 150,150, so its begin is the lower end.
    static constexpr auto text = R"(forward
global type w_draw from window
end type
type cb_ok from commandbutton within w_draw
end type
type st_clear from statictext within w_draw
end type
type cb_gone from commandbutton within w_draw
end type
type r_box from rectangle within w_draw
end type
type ln_up from line within w_draw
end type
end forward
global type w_draw from window
integer width = 1632
integer height = 1308
end type
global w_draw w_draw
type cb_ok from commandbutton within w_draw
integer x = 80
integer y = 80
integer width = 320
integer height = 96
string text = "OK"
end type
type st_clear from statictext within w_draw
integer x = 240
integer y = 120
integer width = 480
integer height = 160
string text = "Clear"
long backcolor = 536870912
end type
type cb_gone from commandbutton within w_draw
boolean visible = false
integer x = 880
integer y = 80
integer width = 320
integer height = 96
end type
type r_box from rectangle within w_draw
integer x = 400
integer y = 400
integer width = 400
integer height = 200
long linecolor = 255
long fillcolor = 65535
integer linethickness = 20
end type
type ln_up from line within w_draw
integer beginx = 200
integer beginy = 1000
integer endx = 600
integer endy = 600
end type
)";

    // The order of the members matters: services is built from the runtime of the library, and
    // painter from the registry of services. They are destroyed the other way round, the view
    // first.
    TestLibrary library;

protected:
    SymbolBench services { *library.runtime };
    NotificationHub hub;
    Bench bench { { 500, 400 } };
    PainterRecord painter { services.registry, KindCode::window };
    TestFrame frame;
    Window const pane = CreateWindowEx(0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 500, 400, {});
    Ref<View> view;
};
