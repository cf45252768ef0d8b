/*
 * Times the property list: filling it with many entries, showing many selected controls at once,
 * and changing one property on all of them. The controls come from a generated window, whose
 * classes are turned into symbols before the loop starts.
 */
#include "benchmarks/WindowLibrary.h"
#include "tests/development/PropertyListPane.h"

#include <benchmark/benchmark.h>

namespace {

// The base comes first because the services are built on its runtime, and the pane in turn on the
// services. The constructor's body fills the symbols when all of these exist.
struct ListedControls : WindowLibrary {
    explicit ListedControls(std::int64_t controls)
        : WindowLibrary(controls)
    {
        auto const entry = vmLoadClass(runtime, path, "w_main", SystemType::Window);
        for (auto const& [name, ref] : vmListClassesOfKind(runtime, entry, SystemType::SurfaceObject))
            symbols.push_back(services.Server().GetClassType(ref));
    }
    SymbolBench services { runtime };
    PropertyListPane pane { services };
    std::vector<Ref<ITypeSymbol>> symbols;
};

// Listed and drawn; the painter adds most of them.
void ListEntries(benchmark::State& state)
{
    ListedControls window(10);
    // Replaces what the pane would list, so that the number of entries depends on the argument and
    // not on the ten controls.
    window.pane.fill = [&](PropertiesRequest& request) {
        for (int i = 0; i < state.range(0); ++i)
            request.list->AddEntry("entry_" + std::to_string(i), "Group=General\tStyle=EditText\tMax=40");
    };
    for (auto _ : state)
        window.pane.Show({ window.symbols.front() });
}

void ShowManyObjects(benchmark::State& state)
{
    ListedControls window(state.range(0));
    for (auto _ : state)
        window.pane.Show(window.symbols);
}

void ChangeManyObjects(benchmark::State& state)
{
    ListedControls window(state.range(0));
    window.pane.Show(window.symbols);
    window.pane.GoTo("Height");
    int height = 100;
    // The number rises with each round, 101, 102 and so on, so that there is a new value to set
    // each time.
    for (auto _ : state)
        window.pane.bench.Work(std::to_string(++height) + "{return}");
}

BENCHMARK(ListEntries)->Arg(500)->Unit(benchmark::kMillisecond);
BENCHMARK(ShowManyObjects)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(ChangeManyObjects)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);

}
