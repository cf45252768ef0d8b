#include "benchmarks/WindowLibrary.h"
#include "surface/PaintedObject.h"
#include "surface/SelectionChange.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"

#include <benchmark/benchmark.h>

namespace {

// A painter with that many buttons on its window, as a person works it: every step counts until all that
// follows from it is on the screen.
class Surface {
public:
    explicit Surface(benchmark::State& state)
        : library(state.range(0))
    {
        bench.runtime.libraryList = { library.path };
        PainterFrameBase::Open(painter);
        KVWS_CreatePaintSurface(
            record, { .entry = "w_main", .library = library.path, .action = PainterOpenRequest::open });
        record.grid.on = false;
        bench.Run();
    }

    Point At(Point surface) const { return ClientToScreen(record.surfaceWindow, surface); }
    void Choose(int command)
    {
        SendMessage(record.painterWindow, WM_COMMAND, command);
        bench.Run();
    }

    WindowLibrary library;
    PainterBench bench;
    Ref<TestPainter> const painter = std::make_shared<TestPainter>(bench.environment);
    PainterRecord& record = painter->record;
    static constexpr Point button { 40, 10 }, next { 40, 40 };
};

constexpr int selectAll = 1268, undo = 1258, redo = 1348, toFront = 1470, tabOrder = 1468, duplicate = 40056,
              remove = 1266;

void PressAndRelease(benchmark::State& state)
{
    Surface surface(state);
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.bench.Click(surface.At(++turn % 2 ? Surface::button : Surface::next));
}

void DragOne(benchmark::State& state)
{
    Surface surface(state);
    surface.bench.Press(surface.At(Surface::button));
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.bench.Move(surface.At(Surface::button) + Point { 20 + ++turn % 50, 30 });
    surface.bench.Release(surface.At(Surface::button));
}

void DragAll(benchmark::State& state)
{
    Surface surface(state);
    surface.Choose(selectAll);
    surface.bench.Press(surface.At(Surface::button));
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.bench.Move(surface.At(Surface::button) + Point { 20 + ++turn % 50, 30 });
    surface.bench.Release(surface.At(Surface::button));
}

void SelectEverything(benchmark::State& state)
{
    Surface surface(state);
    for ([[maybe_unused]] auto _ : state) {
        surface.Choose(selectAll);
        state.PauseTiming();
        SelectionChange(surface.record).Clear();
        surface.bench.Run();
        state.ResumeTiming();
    }
}

void MoveAll(benchmark::State& state)
{
    Surface surface(state);
    surface.Choose(selectAll);
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.bench.Key(++turn % 2 ? VK_RIGHT : VK_LEFT);
}

void UndoAndRedoMove(benchmark::State& state)
{
    Surface surface(state);
    surface.Choose(selectAll);
    surface.bench.Key(VK_RIGHT);
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.Choose(++turn % 2 ? undo : redo);
}

// The command once, and then undone and redone again and again.
void RunOnAll(benchmark::State& state, int command)
{
    Surface surface(state);
    surface.Choose(selectAll);
    auto t=std::chrono::steady_clock::now();
    surface.Choose(command);
    std::fprintf(stderr, "%d: %f ms\n", command, std::chrono::duration<double,std::milli>(std::chrono::steady_clock::now()-t).count());
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.Choose(++turn % 2 ? undo : redo);
}
void ToFrontAll(benchmark::State& state) { RunOnAll(state, toFront); }
void TabOrderAll(benchmark::State& state) { RunOnAll(state, tabOrder); }
void RemoveAll(benchmark::State& state) { RunOnAll(state, remove); }
void DuplicateAll(benchmark::State& state) { RunOnAll(state, duplicate); }

#define FOR_SIZES(function) BENCHMARK(function)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond)
FOR_SIZES(PressAndRelease);
FOR_SIZES(DragOne);
FOR_SIZES(DragAll);
FOR_SIZES(SelectEverything);
FOR_SIZES(MoveAll);
FOR_SIZES(UndoAndRedoMove);
FOR_SIZES(ToFrontAll);
FOR_SIZES(TabOrderAll);
FOR_SIZES(RemoveAll);
FOR_SIZES(DuplicateAll);
#undef FOR_SIZES

}
