/*
 * Times how long a stored window takes to open, by its own size and by the number of menus in the
 * same library. The library is built before the timed loop and outlives it.
 */
#include "benchmarks/WindowLibrary.h"
#include "tests/painters/PainterBench.h"

#include <benchmark/benchmark.h>

namespace {

// From the shell's request until the window can be painted on.
void Open(benchmark::State& state, WindowLibrary const& library)
{
    PainterBench bench;
    PainterOpenRequest const request { .entry = "w_main", .library = library.path };
    for (auto _ : state) {
        Window const frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
        bench.Run();
        // Closing is needed before the next opening but is kept out of the time.
        state.PauseTiming();
        SendMessage(frame, WM_CLOSE, true);
        bench.Run();
        state.ResumeTiming();
    }
}

// The temporary library lives until Open returns, so its file is there for all iterations.
void OpenStoredWindow(benchmark::State& state) { Open(state, WindowLibrary(state.range())); }

void OpenSmallWindowBesideMenus(benchmark::State& state)
{
    WindowLibrary const library(10);
    library.AddMenus(state.range());
    Open(state, library);
}

}

BENCHMARK(OpenStoredWindow)->Arg(0)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenSmallWindowBesideMenus)->Arg(1000)->Arg(64'000)->Unit(benchmark::kMillisecond);
