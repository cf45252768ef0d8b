/*
 * Measures how long it takes to create, show and paint a form with 1000 and with 10000 buttons.
 * The clock stands still while the form is destroyed and what follows from that is run, so each
 * round counts the building alone and begins without the old form.
 */
#include "platform/drawing/Drawing.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <benchmark/benchmark.h>

// A crowded form as the painter shows it: many buttons on one window, shown and painted once.
static void ShowForm(benchmark::State& state)
{
    constexpr int columns = 100;
    int const count = static_cast<int>(state.range(0));
    Bench bench;
    RegisterClass(
        { .name = "form", .procedure = DefWindowProc, .background = GetSysColorBrush(COLOR_BTNFACE) });
    for (auto _ : state) {
        Window const form = CreateWindowEx(0, "form", "", WS_POPUP | WS_CLIPCHILDREN, 0, 0, 1024, 768, {});
        for (int i = 0; i < count; ++i) {
            // Button 250 lies at 450, 14. At 75 by 23 the buttons overlap their neighbours, so
            // clipping siblings is part of the work.
            benchmark::DoNotOptimize(CreateWindowEx(0, "Button", "Button",
                WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, i % columns * 9, i / columns * 7, 75, 23, form, i));
        }
        ShowWindow(form, SW_SHOW);
        bench.Run();
        state.PauseTiming();
        DestroyWindow(form);
        bench.Run();
        state.ResumeTiming();
    }
    UnregisterClass("form");
}
BENCHMARK(ShowForm)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
