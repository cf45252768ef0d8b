/*
 * Times saving a window from its painter, along with writing its source text and the round of
 * changing, saving and opening it again. OpenWindow builds a library with the window, opens a
 * painter on it and offers the steps that the benchmarks combine. Save and Reopen work on the same
 * entry of that library, so each opening reads what was last saved. Steps that draw let the bench
 * run before they return.
 */
#include "benchmarks/WindowLibrary.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/system/libraries/LibraryList.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "surface/saving/SourceText.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"

#include <benchmark/benchmark.h>

namespace {

// A painter that holds a window with that many buttons.
class OpenWindow : WindowLibrary {
public:
    explicit OpenWindow(std::int64_t buttons, bool isTyped = false)
        : WindowLibrary(buttons)
    {
        // The words have to be replaced before Reopen, which reads the entry from the library.
        if (isTyped)
            TypeWords();
        PainterFrameBase::Open(painter);
        Reopen();
    }
    ~OpenWindow()
    {
        // The frame is closed and its messages are handled while the bench and the painter still
        // exist; the members go only after this.
        SendMessage(painter->record.frameWindow, WM_CLOSE, true);
        bench.Run();
    }

    void Reopen()
    {
        if (!KVWS_CreatePaintSurface(painter->record, { .entry = "w_main", .library = path }))
            throw std::runtime_error("The window does not open.");
        bench.Run();
    }
    void MoveAll()
    {
        // Each call moves the controls 4 further down from where they are, so repeated calls go on
        // making changes.
        for (auto const& control : Record().mainObject->GetChildren())
            control->SetPropertyLong(Property::Y, control->GetPropertyLong(Property::Y) + 4);
        bench.Run();
    }

    void ShowBeside(std::int64_t menus) // in the tree of libraries
    {
        AddMenus(menus);
        vmLibraryList(bench.environment) = { path };
        bench.mainWindow.RestoreLibraries();
        bench.Run();
    }

    PainterRecord& Record() { return painter->record; }
    bool Save()
    {
        // X takes the values 1, 2, 3 and so on, so that there is a change before each save, even
        // if nothing else was touched.
        Record().mainObject->SetPropertyLong(Property::X, ++changes);
        return SaveObject(Record(), { "w_main", path, "" });
    }

private:
    void TypeWords() // that mean what a painter would write
    {
        // "integer X" becomes "int X". The search goes on from the replaced place, and since "int
        // " does not contain "integer ", it moves forward and comes to an end.
        auto typed = text;
        for (std::size_t at = 0; (at = typed.find("integer ", at)) != typed.npos;)
            typed.replace(at, 8, "int ");
        if (!vmLibWriteEntry(*vmOpenLibrary(path, LibraryAccess::Write), "w_main.srw", typed))
            throw std::runtime_error(LibraryFailure());
    }

    PainterBench bench;
    // Made from the environment of the bench, so it is declared after the bench and released
    // before it.
    std::shared_ptr<TestPainter> const painter = std::make_shared<TestPainter>(bench.environment);
    int changes = 0;
};

void SaveWindow(benchmark::State& state)
{
    OpenWindow window(state.range());
    for ([[maybe_unused]] auto _ : state)
        if (!window.Save())
            state.SkipWithError("The window is not saved.");
}

void SaveBesideMenus(benchmark::State& state)
{
    OpenWindow window(1);
    window.ShowBeside(state.range());
    for ([[maybe_unused]] auto _ : state)
        if (!window.Save())
            state.SkipWithError("The window is not saved.");
}

// Every control has another place than the stored text says.
void SaveMovedControls(benchmark::State& state)
{
    OpenWindow window(state.range(), state.range(1));
    // The controls move once, before the loop; after that only X changes between saves.
    window.MoveAll();
    for ([[maybe_unused]] auto _ : state)
        if (!window.Save())
            state.SkipWithError("The window is not saved.");
}

// The whole road, each step drawn.
void OpenChangeAndSave(benchmark::State& state)
{
    OpenWindow window(state.range());
    for ([[maybe_unused]] auto _ : state) {
        // Moving counts here, as do saving and opening, because the loop times the whole sequence.
        window.MoveAll();
        if (!window.Save())
            state.SkipWithError("The window is not saved.");
        window.Reopen();
    }
}

void WriteSourceText(benchmark::State& state)
{
    OpenWindow window(state.range());
    for ([[maybe_unused]] auto _ : state)
        benchmark::DoNotOptimize(GenerateSource(window.Record()));
}

}

BENCHMARK(OpenChangeAndSave)->Arg(100)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
// Gives four runs: each size once with the text as generated and once with the typed words. The
// second argument reaches the constructor as isTyped, 0 or 1.
BENCHMARK(SaveMovedControls)
    ->ArgNames({ "", "typed" })
    ->ArgsProduct({ { 1000, 10'000 }, { false, true } })
    ->Unit(benchmark::kMillisecond);
BENCHMARK(SaveWindow)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteSourceText)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(SaveBesideMenus)->Arg(10)->Arg(10'000)->Unit(benchmark::kMillisecond);
