#pragma once

#include "KVUDO90.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Bench.h"
#include "platform/windows/Messages.h"
#include "surface/CreateCommands.h"
#include "surface/DesignObjects.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionChange.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SymbolBench.h"

#include <sstream>

// A painter with a new window on its surface, worked by mouse and keys.
class SurfaceBench
    : protected TestLibrary
    , public SymbolBench
    , private WindowObjectBase {
public:
    SurfaceBench()
        : SymbolBench(*runtime)
    {
        LibraryEntry(PROCESS_ATTACH);
        registry.Revoke<SymbolHost>();
        registry.RegisterService<SymbolHost>(painter);
        painter.entry = vmCreateClassEntry(*runtime, path, "w_a", SystemType::Window);
        auto const ref
            = vmCreateDerivedClass(*runtime, painter.entry, "w_a", systemClass(SystemType::Window));
        auto main = CreateDesignObject(painter, ref);
        painter.mainObject = main.get();
        painter.controlList.SetMain(std::move(main));
        RegisterWindowObjectClass({ .name = "Surface", .background = COLOR_BTNFACE });
        EXPECT_TRUE(CreateWindowObject(
            { .className = "Surface", .style = WS_POPUP | WS_VISIBLE, .rect = { 100, 100, 500, 400 } }));
        painter.surfaceWindow = painter.surfaceContainer = BoundWindow();
        painter.grid.on = false;
    }
    ~SurfaceBench()
    {
        Undo().Clear();
        painter.controlList.Clear();
        DestroyWindow(BoundWindow());
        UnregisterClass("Surface");
        LibraryEntry(PROCESS_DETACH);
    }

    static Point At(int x, int y) { return { 100 + x, 100 + y }; }

    void Place(TypeCode type, Point at, unsigned keys = Bench::none)
    {
        painter.tool.command = std::ranges::find(createCommands, type, &CreateCommand::type)->id;
        bench.Click(At(at.x, at.y), keys);
    }

    // Every object with its place, in the order of the list; an asterisk marks those that are selected.
    std::string Objects() const
    {
        std::ostringstream text;
        for (auto const& object : painter.controlList) {
            if (object.IsMainObject())
                continue;
            auto const& block = object.GetAttributes();
            text << object.GetName() << (painter.selectionList.Contains(object) ? "*" : "") << ' ' << block.x
                 << ',' << block.y << ' ' << block.width << 'x' << block.height << "; ";
        }
        return text.str();
    }

    Bench bench;
    PainterRecord painter { registry, KindCode::window };

private:
    LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message != WM_SETCURSOR && painter.RouteMouse(BoundWindow(), message, lParam))
            return 0;
        return WindowObjectBase::WindowProc(message, wParam, lParam);
    }
};
