/*
 * Sets up a painter with an empty window class w_a, shows it in a real layout view and lets tests
 * work it with mouse and keys. Tests place objects by clicks, select them by name and read the
 * result back as one line of text from Objects() or as a picture of the screen. Positions are
 * pixels on the surface, while the properties for place and size hold four units to a pixel.
 */
#pragma once

#include "painted/DesignObjects.h"
#include "painted/SelectionChange.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Painting.h"
#include "platform/windows/desktop/Bench.h"
#include "surface/PaintedSurface.h"
#include "surface/adding/CreateCommands.h"
#include "tests/StartedPainters.h"
#include "tests/development/TestFrame.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SymbolBench.h"
#include "views/WindowLayoutView.h"

#include <sstream>

// Replaces the selection by the names given, separated by blanks and taken in that order; an empty
// text only clears it. Each name must exist, since the result of the search is dereferenced
// unchecked.
inline void SelectByNames(PainterRecord& painter, std::string const& names)
{
    SelectionChange change(painter);
    change.Clear();
    std::istringstream words(names);
    for (std::string name; words >> name;)
        change.Add(*painter.controlList.Find(vmFindObject(painter.environment.runtime, painter.entry, name)));
}

// A painter with a new window in its layout view, worked by mouse and keys.
class SurfaceBench
    : protected TestLibrary
    , public SymbolBench {
public:
    explicit SurfaceBench(Size window = { 400, 300 })
        : SymbolBench(*runtime)
    {
        registry.Revoke<SymbolHost>();
        // The painter takes the place of the host that was registered before. This and the main
        // object have to be ready before the view is created from the registry.
        registry.RegisterService<SymbolHost>(painter);
        registry.RegisterService<PainterRecord>(painter);
        registry.RegisterService<NotificationHub>(hub);
        auto const entry = vmCreateClassEntry(*runtime, path, "w_a", SystemType::Window);
        auto const ref = vmCreateDerivedClass(*runtime, entry, "w_a", systemClass(SystemType::Window));
        painter.entry = { *runtime, ref };
        painter.SetMainObject(CreateDesignObject(painter, ref));
        painter.mainObject->InitDefaults();
        painter.mainObject->SetPropertyLong(Property::Width, window.width * 4);
        painter.mainObject->SetPropertyLong(Property::Height, window.height * 4);
        // Tests then get the exact pixels they ask for and switch the grid on themselves.
        painter.grid.on = false;
        view = CreateWindowLayoutView(registry, frame, pane);
        MoveWindow(view->GetViewWindow(), 0, 0, 500, 400);
        bench.Run();
        // Tests begin with nothing to undo.
        Undo().Clear();
    }
    ~SurfaceBench()
    {
        // The history, the windows and the objects go in this order, while the painter and the
        // other members still exist.
        Undo().Clear();
        DestroyWindow(pane);
        painter.controlList.Clear();
    }

    Point At(int x, int y) const { return ClientToScreen(painter.surfaceWindow, { x, y }); }

    void Place(TypeCode type, Point at, unsigned keys = Bench::none)
    {
        // Arms the tool as the command for this type would. The type must be among createCommands,
        // because the result of the search is used unchecked.
        painter.tool.command = std::ranges::find(createCommands, type, &CreateCommand::type)->id;
        bench.Click(At(at.x, at.y), keys);
    }

    ControlObject& Object(std::string_view name)
    {
        return *painter.controlList.Find(vmFindObject(*runtime, painter.entry, name));
    }

    void Select(std::string const& names) { SelectByNames(painter, names); }

    // Every object with its place, in the order of the list; an asterisk marks those that are selected.
    std::string Objects() const
    {
        std::ostringstream text;
        for (auto const& object : painter.controlList) {
            if (object.IsMainObject())
                continue;
            auto const& block = object.GetAttributes();
            // For a line, the second pair is its other end and not a size: a line from 3,50 to
            // 1,20 reads "3,50 1x20".
            text << object.GetName() << (painter.selectionList.Contains(object) ? "*" : "") << ' ' << block.x
                 << ',' << block.y << ' ' << block.width << 'x' << block.height << "; ";
        }
        return text.str();
    }

    // Nothing was left on the screen, and nothing is missing.
    bool ShowsWhatItWouldPaintAnew()
    {
        bench.Run();
        auto const shown = bench.Screen();
        // Invalidates the pane with its frame and all child windows, so the second picture owes
        // nothing to the first.
        RedrawWindow(pane, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
        bench.Run();
        return bench.Screen() == shown;
    }

    Bench bench { { 500, 400 } };
    StartedPainters const started;
    NotificationHub hub;
    PaintedSurface painter { registry, windowKind };
    TestFrame frame;
    Window const pane = CreateWindowEx(0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 500, 400, {});
    // Declared last and so released first, before the painter and the pane it was made from.
    Ref<View> view;
};
