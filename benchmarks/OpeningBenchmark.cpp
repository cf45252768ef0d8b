#include "benchmarks/WindowLibrary.h"
#include "tests/painters/PainterBench.h"

#include <benchmark/benchmark.h>

namespace {

// From the shell's request until the window can be painted on.
void OpenStoredWindow(benchmark::State& state)
{
    WindowLibrary const library(state.range());
    PainterBench bench;
    PainterOpenRequest const request { .entry = "w_main", .library = library.path };
    for (auto _ : state) {
        Window const frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
        bench.Run();
        state.PauseTiming();
        SendMessage(frame, WM_CLOSE, true);
        bench.Run();
        state.ResumeTiming();
    }
}

}

BENCHMARK(OpenStoredWindow)->Arg(0)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
