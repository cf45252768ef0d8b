/*
 * Measures control objects on a painted surface: opening a stored window, changing a property of
 * all controls, and undoing such a change. OpenedWindow joins the generated library, the surface
 * window and the undo manager, and has to be shown before there are controls to change. ChangeEach
 * puts a change to all controls into one undo step and then runs the messages, so a round ends
 * when the screen is up to date.
 */
#include "benchmarks/WindowLibrary.h"
#include "controls/ControlFactory.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/NotificationHub.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/windows/desktop/Bench.h"
#include "surface/PaintedSurface.h"
#include "tests/StartedPainters.h"
#include "tests/symbols/SymbolBench.h"

#include <benchmark/benchmark.h>

#include <optional>

namespace {

// A window with many buttons, opened in a painter.
class OpenedWindow
    : WindowLibrary
    , WindowObjectBase {
public:
    // The library base is built before the members, so its runtime exists when the symbols are
    // made from it.
    explicit OpenedWindow(std::int64_t buttons)
        : WindowLibrary(buttons)
    {
        symbols.registry.RegisterService<NotificationHub>(hub);
        RegisterWindowObjectClass({ .name = "Surface", .background = COLOR_BTNFACE });
        if (!CreateWindowObject(
                { .className = "Surface", .style = WS_POPUP | WS_VISIBLE, .rect = { 0, 0, 1024, 768 } }))
            throw std::runtime_error("no surface");
        painter.surfaceWindow = window;
    }
    ~OpenedWindow() override
    {
        // The control objects go while the surface that holds their windows still exists. Left to
        // the member destructors, they would go after it.
        controls.clear();
        DestroyWindow(window);
        UnregisterClass("Surface");
    }

    void Show()
    {
        auto const ref = vmLoadEntryClass(runtime, {}, "w_main", SystemType::Window);
        auto main = vmFillAttributes(runtime, vmCreateDefaultInstance(runtime, ref));
        for (auto& block : main.children) {
            // The class has to be read before the block is moved into the control object in the
            // next statement.
            auto const control = vmGetInstanceClass(*block.classInfo);
            controls.push_back(CreateControlObject(painter, control, std::move(block)));
            benchmark::DoNotOptimize(controls.back()->CreateControlWindow(window));
        }
        bench.Run();
    }
    // As one step, until the screen shows it.
    void ChangeEach(auto change)
    {
        {
            // The inner block closes the group before the messages run, so that what they do is
            // not drawn into this step.
            UndoGroup const step(&Undo());
            for (auto const& control : controls)
                change(*control);
        }
        bench.Run();
    }
    UndoManager& Undo() { return symbols.Undo(); }

    Bench bench;

private:
    StartedPainters const started;
    NotificationHub hub;
    SymbolBench symbols { runtime };
    PaintedSurface painter { symbols.registry, windowKind };
    std::vector<std::unique_ptr<ControlObject>> controls;
};

void ShowStoredWindow(benchmark::State& state)
{
    for (auto _ : state) {
        state.PauseTiming();
        // The optional allows the window to be built and destroyed while the clock stands still,
        // which leaves Show alone in the measured time.
        std::optional<OpenedWindow> opened(std::in_place, state.range());
        state.ResumeTiming();
        opened->Show();
        state.PauseTiming();
        opened.reset();
        state.ResumeTiming();
    }
}

void ChangeFontOfEach(benchmark::State& state)
{
    OpenedWindow opened(state.range());
    opened.Show();
    for (int weight = 400; auto _ : state) {
        // The first round sets 700, the second 400 again. A value that stayed the same would leave
        // nothing to redraw.
        weight = weight == 400 ? 700 : 400;
        opened.ChangeEach([&](ControlObject& control) { control.SetPropertyLong(Property::Weight, weight); });
    }
}

void Move(ControlObject& control, int units)
{
    // X and Y are set between one begin and one end, so the move is reported as a single property
    // change.
    control.BeginPropertyChange();
    for (auto const property : { Property::X, Property::Y })
        control.SetPropertyLong(property, control.GetPropertyLong(property) + units);
    control.EndPropertyChange();
}

void MoveEach(benchmark::State& state)
{
    OpenedWindow opened(state.range());
    opened.Show();
    for (int units = 8; auto _ : state) {
        // The first round moves by -8 and the second by 8, so the controls swing between two
        // places and do not drift off the surface however many rounds there are.
        units = -units;
        opened.ChangeEach([&](ControlObject& control) { Move(control, units); });
    }
}

void UndoMoveOfEach(benchmark::State& state)
{
    OpenedWindow opened(state.range());
    opened.Show();
    opened.ChangeEach([](ControlObject& control) { Move(control, 8); });
    for (auto _ : state) {
        // The move is the one step to take back. After its undo CanUndo is false, so the next
        // round does it again, and the rounds alternate without a counter.
        benchmark::DoNotOptimize(opened.Undo().CanUndo() ? opened.Undo().Undo() : opened.Undo().Redo());
        opened.bench.Run();
    }
}

}

BENCHMARK(ShowStoredWindow)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ChangeFontOfEach)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveEach)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(UndoMoveOfEach)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
