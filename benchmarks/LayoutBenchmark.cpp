#include "tests/development/LayoutBench.h"

#include <benchmark/benchmark.h>

namespace {

constexpr char const* fourViews = "KVTV{0 KVTB{1 WSL{0 }WSS{0 }0 }70 KVTB{1 KVPL{0 0}WSCL{0 }0 }30 }";

// Closes four plain views, opens four others and paints them.
void ApplyLayout(benchmark::State& state)
{
    LayoutBench bench;
    for (auto _ : state) {
        bench.layout->ApplyLayout(fourViews);
        bench.Run();
    }
}
BENCHMARK(ApplyLayout)->Unit(benchmark::kMicrosecond);

// One step of the mouse, and what it makes move.
void PullDivider(benchmark::State& state)
{
    LayoutBench bench;
    bench.layout->ApplyLayout(fourViews);
    Point at { 559, 300 };
    bench.Press(at);
    for (auto _ : state) {
        at.x = at.x == 559 ? 500 : 559;
        bench.Move(at);
    }
    bench.Release(at);
}
BENCHMARK(PullDivider)->Unit(benchmark::kMicrosecond);

}
