#pragma once

#include "KVUDO90.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Bench.h"
#include "surface/CreateCommands.h"
#include "surface/DesignObjects.h"
#include "surface/PaintSurface.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionChange.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SymbolBench.h"

#include <sstream>

// A painter with a new window on its surface, worked by mouse and keys.
class SurfaceBench
    : protected TestLibrary
    , public SymbolBench {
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
        painter.grid.on = false;
        painter.surfaceContainer
            = CreateWindowEx(0, "Static", "", WS_POPUP | WS_VISIBLE, 10, 10, 420, 320, {});
        EXPECT_TRUE(CreatePaintSurface(painter));
        SetWindowPos(painter.surfaceWindow, {}, 10, 10, 400, 300, SWP_NOZORDER);
        Undo().Clear();
    }
    ~SurfaceBench()
    {
        Undo().Clear();
        DestroyWindow(painter.surfaceContainer);
        painter.controlList.Clear();
        LibraryEntry(PROCESS_DETACH);
    }

    Point At(int x, int y) const { return ClientToScreen(painter.surfaceWindow, { x, y }); }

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

    Bench bench { { 440, 340 } };
    PainterRecord painter { registry, KindCode::window };
};
