/*
 * Measures the runtime's control windows without a painter: filling attribute blocks from a class,
 * creating windows from blocks, and updating them after a property change. ButtonBlocks supplies
 * the blocks of a generated window and SurfaceBench the parent window to show them on. Blocks are
 * filled once and used again in later rounds, except where the filling itself is measured. Show
 * and Clear have to alternate, as there is room for one surface at a time.
 */
#include "benchmarks/WindowLibrary.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/values/Value.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <benchmark/benchmark.h>

#include <utility>

namespace {

class ButtonBlocks : WindowLibrary {
public:
    using WindowLibrary::WindowLibrary;
    std::vector<AttributeBlock> Fill() { return vmFillAttributes(runtime, instance).children; }

private:
    // Made once from the library's runtime, which the base class has ready by then. Fill can
    // therefore be repeated without loading the class again.
    Ref<Instance> const instance
        = vmCreateDefaultInstance(runtime, vmLoadEntryClass(runtime, {}, "w_main", SystemType::Window));
};

class SurfaceBench : public Bench {
public:
    SurfaceBench() { RegisterClass({ .name = "Surface", .procedure = DefWindowProc }); }
    ~SurfaceBench() override
    {
        // The surface has to be gone before its class is unregistered.
        Clear();
        UnregisterClass("Surface");
    }

    void Show(std::vector<AttributeBlock>& blocks)
    {
        surface
            = CreateWindowEx(0, "Surface", {}, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 1024, 768, {});
        for (auto& block : blocks)
            benchmark::DoNotOptimize(vmCreateControlWindow(block, surface));
        Run();
    }
    void Clear()
    {
        // The exchange empties the handle, so the destructor's Clear after a benchmark's own does
        // not name the old window a second time.
        DestroyWindow(std::exchange(surface, {}));
        Run();
    }

private:
    Window surface;
};

void FillBlocks(benchmark::State& state)
{
    ButtonBlocks buttons(state.range());
    for (auto _ : state)
        benchmark::DoNotOptimize(buttons.Fill());
}

void ShowWindows(benchmark::State& state)
{
    auto blocks = ButtonBlocks(state.range()).Fill();
    SurfaceBench bench;
    for (auto _ : state) {
        bench.Show(blocks);
        state.PauseTiming();
        bench.Clear();
        state.ResumeTiming();
    }
}

// A thousand controls of one kind.
void ShowKind(benchmark::State& state)
{
    auto const type = static_cast<TypeCode>(state.range());
    std::vector<AttributeBlock> blocks(1000, KindOf(type).defaults);
    // Forty blocks make a row: number 41 gets x 25 and y 28. The counter goes up in the line for
    // y, so x has to be set first. The last row starts at y 672, within the 768 of the surface,
    // and neighbours overlap, since a block is larger than the step.
    for (int i = 0; auto& block : blocks) {
        block.x = i % 40 * 25;
        block.y = i++ / 40 * 28;
        block.width = 90;
        block.height = 81;
        block.text = "A text";
        ApplyProperty(block, Property::Item, std::vector<Value> { std::string("One"), std::string("Two") });
    }
    state.SetLabel(std::string(SystemTypeName(type)));
    SurfaceBench bench;
    for (auto _ : state) {
        bench.Show(blocks);
        state.PauseTiming();
        bench.Clear();
        state.ResumeTiming();
    }
}

void ChangeFontOfEach(benchmark::State& state)
{
    auto blocks = ButtonBlocks(state.range()).Fill();
    SurfaceBench bench;
    bench.Show(blocks);
    std::int64_t weight = 400;
    for (auto _ : state) {
        weight = weight == 400 ? 700 : 400;
        // The same blocks that the windows were created from are changed and passed on. A property
        // that cannot be applied ends the benchmark with an exception from value().
        for (auto& block : blocks)
            vmUpdateControlWindow(block, ApplyProperty(block, Property::Weight, weight).value());
        bench.Run();
    }
}

}

BENCHMARK(FillBlocks)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ShowWindows)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ShowKind)
    ->ArgsProduct({ { SystemType::CommandButton, SystemType::ListBox, SystemType::DropDownListBox,
        SystemType::ListView, SystemType::TreeView, SystemType::HTrackBar, SystemType::VProgressBar } })
    ->Unit(benchmark::kMillisecond);
BENCHMARK(ChangeFontOfEach)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
