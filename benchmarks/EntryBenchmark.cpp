/*
 * Measures reading a window class from its source text, and walking the changed fields of all its
 * controls. LoadEntry loads and drops the class in each round, while ReadEveryControl loads it
 * once and makes a new instance per round.
 */
#include "benchmarks/WindowLibrary.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Source.h"
#include "platform/values/Value.h"

#include <benchmark/benchmark.h>

namespace {

void LoadEntry(benchmark::State& state)
{
    WindowLibrary library(state.range());
    auto& runtime = library.runtime;
    for (auto _ : state) {
        auto const entry = vmLoadClass(runtime, {}, "w_main", SystemType::Window);
        if (!entry)
            state.SkipWithError(vmGetSourceFailure(runtime).reason.c_str());
        // Without the drop the class would still be loaded when the next round asks for it.
        vmDropEntryClass(runtime, entry);
    }
    // Gives the speed in bytes of source text, which makes the two window sizes comparable.
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * library.text.size()));
}

void ReadEveryControl(benchmark::State& state)
{
    WindowLibrary library(state.range());
    auto& runtime = library.runtime;
    auto const main = vmLoadEntryClass(runtime, {}, "w_main", SystemType::Window);
    for (auto _ : state)
        for (auto const& control : vmGetArrayField(*vmCreateDefaultInstance(runtime, main), 22))
            for (auto const& changed : vmGetChangedFields(*control))
                benchmark::DoNotOptimize(changed.value);
}

}

BENCHMARK(LoadEntry)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadEveryControl)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
