/*
 * Times the painted surface with many buttons: finding what lies under a point, repainting one
 * object and repainting the whole window. OpenSurface loads a generated window, makes design
 * objects from it and shows them in a surface window, without a painter frame around it. The
 * repaint benchmarks invalidate an object and then let the bench run, which does the drawing.
 */
#include "benchmarks/WindowLibrary.h"
#include "painted/DesignObjects.h"
#include "painted/ObjectPlaces.h"
#include "painted/SelectionChange.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/NotificationHub.h"
#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"
#include "platform/windows/desktop/Bench.h"
#include "surface/PaintedSurface.h"
#include "surface/SurfaceWindow.h"
#include "surface/dragging/SizeHandles.h"
#include "tests/StartedPainters.h"
#include "tests/symbols/SymbolBench.h"

#include <benchmark/benchmark.h>

namespace {

// A window with many buttons on the surface, and the screen up to date.
class OpenSurface : WindowLibrary {
public:
    explicit OpenSurface(std::int64_t buttons)
        : WindowLibrary(buttons)
    {
        // The hub is registered before the design objects are made, so they can already find it.
        symbols.registry.RegisterService<NotificationHub>(hub);
        // The class is loaded from the library first; the object "w_main" is then looked up in it,
        // and again in the entry for the design object.
        painter.entry = { runtime,
            vmFindObject(runtime, vmLoadClass(runtime, path, "w_main", SystemType::Window), "w_main") };
        painter.SetMainObject(CreateDesignObject(painter, vmFindObject(runtime, painter.entry, "w_main")));
        painter.mainObject->SetPropertyLong(Property::Width, 4096);
        painter.mainObject->SetPropertyLong(Property::Height, 3200);
        painter.grid.show = true;
        // Stands in for the frame: the surface window is created inside this one and goes with it
        // in the destructor.
        painter.surfaceContainer
            = CreateWindowEx(0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 1024, 768, {});
        if (!CreateSurfaceWindow(painter))
            throw std::runtime_error("no surface");
        bench.Run();
        // Drops the undo steps that the setup may have left, so the benchmarks start with an empty
        // history.
        symbols.Undo().Clear();
    }
    ~OpenSurface()
    {
        // The history, the window and the controls go in this order, while the hub and the symbols
        // they may use are still there.
        symbols.Undo().Clear();
        DestroyWindow(painter.surfaceContainer);
        painter.controlList.Clear();
    }

    Bench bench;
    StartedPainters const started;
    NotificationHub hub;
    SymbolBench symbols { runtime };
    // Declared after the hub and the symbols because it uses their registry, and therefore
    // destroyed before them.
    PaintedSurface painter { symbols.registry, windowKind };
    Point const middle { 500, 350 };
};

void HitSomething(benchmark::State& state)
{
    OpenSurface surface(state.range());
    // With everything selected, the search for a handle has all objects to consider and not just
    // one.
    SelectAll(surface.painter);
    for (auto _ : state) {
        benchmark::DoNotOptimize(HitTest(surface.painter, surface.middle));
        benchmark::DoNotOptimize(HitHandle(surface.painter, surface.middle));
    }
}

void RepaintOne(benchmark::State& state)
{
    OpenSurface surface(state.range());
    // Looked up once before the loop, so that finding the object does not count as repainting it.
    auto* const object = HitTest(surface.painter, surface.middle);
    for (auto _ : state) {
        surface.painter.InvalidatePaintedObject(*object);
        surface.bench.Run();
    }
}

void RepaintEverything(benchmark::State& state)
{
    OpenSurface surface(state.range());
    for (auto _ : state) {
        surface.painter.InvalidatePaintedObject(*surface.painter.mainObject);
        surface.bench.Run();
    }
}

}

BENCHMARK(HitSomething)->Arg(1000)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(RepaintOne)->Arg(1000)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(RepaintEverything)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
