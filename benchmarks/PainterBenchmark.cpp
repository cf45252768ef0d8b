/*
 * Times everyday work in a painter with a new, empty window: opening and closing it, typing in a
 * script and refreshing the states of commands. Open is shared by all three, and the bench runs
 * after it so that later messages meet a finished painter.
 */
#include "platform/development/CommandIds.h"
#include "tests/painters/PainterBench.h"

#include <benchmark/benchmark.h>

namespace {

Window Open(PainterBench& bench)
{
    // No entry or library is named, because the window is created and not read.
    PainterOpenRequest const request { .action = PainterOpenRequest::create };
    Window const frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
    bench.Run();
    return frame;
}

void OpenAndClose(benchmark::State& state)
{
    PainterBench bench;
    for ([[maybe_unused]] auto _ : state) {
        SendMessage(Open(bench), WM_CLOSE);
        bench.Run();
    }
}
BENCHMARK(OpenAndClose)->Unit(benchmark::kMillisecond);

// A letter in the script of an event, until it is drawn.
void TypeInEvent(benchmark::State& state)
{
    PainterBench bench;
    // The messages go to the painter, which is the first child of the frame.
    Window const painter = GetWindow(Open(bench), GW_CHILD);
    SendMessage(painter, WM_COMMAND, CommandId::ScriptEdit);
    bench.Run();
    for ([[maybe_unused]] auto _ : state)
        bench.Type("a");
}
BENCHMARK(TypeInEvent)->Unit(benchmark::kMillisecond);

void RefreshCommandStates(benchmark::State& state)
{
    PainterBench bench;
    Window const painter = GetWindow(Open(bench), GW_CHILD);
    for ([[maybe_unused]] auto _ : state)
        SendMessage(painter, WM_INITMENUPOPUP);
}
BENCHMARK(RefreshCommandStates)->Unit(benchmark::kMicrosecond);

}
