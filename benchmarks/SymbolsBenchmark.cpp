#include "platform/runtime/Libraries.h"
#include "platform/runtime/PropertyWords.h"
#include "symbols/AttributeValues.h"
#include "tests/symbols/SymbolBench.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <optional>
#include <unistd.h>

namespace {

std::string Window(std::int64_t controls)
{
    std::string forward = "forward\nglobal type w_a from window\nend type\n";
    std::string members, order, types;
    for (std::int64_t i = 0; i < controls; ++i) {
        auto const name = "cb_" + std::to_string(i);
        forward += "type " + name + " from commandbutton within w_a\nend type\n";
        members += name + " " + name + "\n";
        order += (i ? ",&\nthis." : "this.") + name;
        types += "type " + name + " from commandbutton within w_a\ninteger X = " + std::to_string(i % 4000)
            + "\ninteger Y = " + std::to_string(i / 7)
            + "\ninteger Width = 247\ninteger Height = 108\ninteger TabOrder = 10\ninteger TextSize = -10\n"
              "string Text = \"Button\"\nend type\n";
    }
    return forward + "end forward\nglobal type w_a from window\ninteger Width = 4000\n" + members
        + "end type\nglobal w_a w_a\non w_a.create\nthis.Control[]={" + order + "}\nend on\n" + types;
}

struct OpenWindow {
    explicit OpenWindow(std::int64_t controls)
    {
        std::filesystem::remove(path);
        if (!vmCreateLibrary(path)
            || !vmLibWriteEntry(*vmOpenLibrary(path, LibraryAccess::Write), "w_a.srw", Window(controls)))
            throw std::runtime_error(LibraryFailure());
    }
    ~OpenWindow() { std::filesystem::remove(path); }
    void Open()
    {
        auto const entry = vmLoadClass(runtime, path, "w_a", SystemType::Window);
        for (auto const& [name, ref] : vmListClassesOfKind(runtime, entry, SystemType::SurfaceObject)) {
            symbols.push_back(painter.Server().GetClassType(ref));
            benchmark::DoNotOptimize(symbols.back()->GetChangedValues());
        }
    }

    std::string const path
        = std::filesystem::temp_directory_path() / ("korvane-symbols-" + std::to_string(getpid()) + ".kvl");
    Runtime runtime;
    SymbolBench painter { runtime };
    std::vector<Ref<ClassTypeSymbol>> symbols;
};

void OpenIntoSymbols(benchmark::State& state)
{
    for (auto _ : state) {
        state.PauseTiming();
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
        UndoGroup const step(&window.painter.Undo());
        for (auto const& symbol : window.symbols)
            symbol->FindVariable(Property::Height)->SetInt(7);
    }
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
