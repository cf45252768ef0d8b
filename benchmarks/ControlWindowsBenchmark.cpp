#include "platform/runtime/Classes.h"
#include "platform/runtime/ControlWindows.h"
#include "platform/runtime/Formats.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/Runtime.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/windows/Bench.h"
#include "platform/windows/Controls.h"

#include <benchmark/benchmark.h>
#include <filesystem>
#include <stdexcept>
#include <unistd.h>

namespace {

std::string WindowText(int buttons)
{
    std::string text = "forward\r\nglobal type w_a from window\r\nend type\r\n";
    for (int i = 1; i <= buttons; ++i)
        text += formatText("type cb_%i from commandbutton within w_a\r\nend type\r\n", i);
    text += "end forward\r\nglobal type w_a from window\r\nend type\r\nglobal w_a w_a\r\n";
    for (int i = 1; i <= buttons; ++i)
        text += formatText("type cb_%i from commandbutton within w_a\r\ninteger X = %i\r\ninteger Y = %i\r\n"
                           "integer Width = 402\r\ninteger Height = 112\r\ninteger TabOrder = %i\r\n"
                           "string Text = \"Button %i\"\r\nend type\r\n",
            i, i % 10 * 408, i / 10 % 27 * 114, i % 3000 * 10, i);
    return text;
}

// The class of a window with that many buttons.
class ButtonClass {
public:
    explicit ButtonClass(int buttons)
    {
        auto const path = std::filesystem::temp_directory_path()
            / ("korvane-benchmark-" + std::to_string(getpid()) + ".kvl");
        std::filesystem::remove(path);
        runtime.libraryList = { path.string() };
        if (!vmCreateLibrary(path.string())
            || !vmLibWriteEntry(
                *vmOpenLibrary(path.string(), LibraryAccess::Write), "w_a.srw", WindowText(buttons)))
            throw std::runtime_error(LibraryFailure());
        instance = vmCreateDefaultInstance(runtime, vmLoadEntryClass(runtime, {}, "w_a", SystemType::Window));
        std::filesystem::remove(path);
    }
    std::vector<AttributeBlock> Fill() { return vmFillAttributes(runtime, instance).children; }

private:
    Runtime runtime;
    Ref<Instance> instance;
};

void FillBlocks(benchmark::State& state)
{
    ButtonClass buttons(static_cast<int>(state.range(0)));
    for (auto _ : state)
        benchmark::DoNotOptimize(buttons.Fill());
}

void ShowWindows(benchmark::State& state)
{
    auto blocks = ButtonClass(static_cast<int>(state.range(0))).Fill();
    Bench bench;
    RegisterClass({ .name = "Surface", .procedure = DefWindowProc });
    for (auto _ : state) {
        Window const surface
            = CreateWindowEx(0, "Surface", {}, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 1024, 768, {});
        for (auto& block : blocks)
            benchmark::DoNotOptimize(vmCreateControlWindow(block, surface));
        bench.Run();
        state.PauseTiming();
        DestroyWindow(surface);
        bench.Run();
        state.ResumeTiming();
    }
    UnregisterClass("Surface");
}

}

BENCHMARK(FillBlocks)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(ShowWindows)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
