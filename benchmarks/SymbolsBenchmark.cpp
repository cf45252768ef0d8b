/*
 * Times work on the symbols of a window's controls, without a surface or painter window: loading
 * them, setting a property on each, undoing that and writing their values as text. OpenWindow is a
 * generated library with a symbol bench on its runtime, and Open has to be called before there are
 * any symbols. Changes go through the undo history of that bench, grouped so that one step covers
 * all controls.
 */
#include "benchmarks/WindowLibrary.h"
#include "platform/catalogue/PropertyWords.h"
#include "symbols/AttributeValues.h"
#include "tests/symbols/SymbolBench.h"

#include <benchmark/benchmark.h>

#include <optional>

namespace {

struct OpenWindow : WindowLibrary {
    using WindowLibrary::WindowLibrary;

    // Appends to the symbols, so a second call on the same window would list each control twice.
    void Open()
    {
        auto const entry = vmLoadClass(runtime, path, "w_main", SystemType::Window);
        for (auto const& [name, ref] : vmListClassesOfKind(runtime, entry, SystemType::SurfaceObject)) {
            symbols.push_back(painter.Server().GetClassType(ref));
            // The values are asked for and thrown away, so that reading them is part of opening.
            benchmark::DoNotOptimize(symbols.back()->GetChangedValues());
        }
    }

    SymbolBench painter { runtime };
    std::vector<Ref<ClassTypeSymbol>> symbols;
};

void OpenIntoSymbols(benchmark::State& state)
{
    for (auto _ : state) {
        state.PauseTiming();
        // The optional lets the window be built and destroyed at chosen points, both while the
        // clock stands still; only Open is timed.
        std::optional<OpenWindow> window(std::in_place, state.range(0));
        state.ResumeTiming();
        window->Open();
        state.PauseTiming();
        window.reset();
        state.ResumeTiming();
    }
}

void SetOnePropertyOnEach(benchmark::State& state)
{
    OpenWindow window(state.range(0));
    window.Open();
    int value = 0;
    for (auto _ : state) {
        ++value;
        {
            // The group ends with this block, before the history is cleared. Clearing in each
            // round keeps the steps from piling up over the iterations.
            UndoGroup const step(&window.painter.Undo());
            for (auto const& symbol : window.symbols)
                symbol->FindVariable(Property::Height)->SetInt(value);
        }
        window.painter.Undo().Clear();
    }
}

void UndoOnePropertyOfEach(benchmark::State& state)
{
    OpenWindow window(state.range(0));
    window.Open();
    {
        // All changes form one step, so a single Undo takes back the height of every control and a
        // single Redo sets it again.
        UndoGroup const step(&window.painter.Undo());
        for (auto const& symbol : window.symbols)
            symbol->FindVariable(Property::Height)->SetInt(7);
    }
    // Each round ends in the state it began with, so the one step serves all iterations.
    for (auto _ : state) {
        benchmark::DoNotOptimize(window.painter.Undo().Undo());
        benchmark::DoNotOptimize(window.painter.Undo().Redo());
    }
}

void WriteAllValues(benchmark::State& state)
{
    OpenWindow window(state.range(0));
    window.Open();
    for (auto _ : state) {
        // The text starts empty in each round, so its growth is part of the time.
        std::string text;
        for (auto const& symbol : window.symbols)
            WriteAttributeValues(AttributeLineForm::declaration, *symbol, text);
        benchmark::DoNotOptimize(text);
    }
}
}

BENCHMARK(OpenIntoSymbols)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(SetOnePropertyOnEach)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(UndoOnePropertyOfEach)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteAllValues)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
