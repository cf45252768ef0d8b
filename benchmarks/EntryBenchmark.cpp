#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/Source.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/runtime/Value.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <unistd.h>

namespace {

std::string WindowText(int controls)
{
    std::string forward = "forward\r\nglobal type w_main from window\r\nend type\r\n";
    std::string create = "on w_main.create\r\n", order = "this.Control[]={", types;
    for (int number = 0; number < controls; ++number) {
        auto const name = "cb_" + std::to_string(number);
        forward += "type " + name + " from commandbutton within w_main\r\nend type\r\n";
        create += "this." + name + "=create " + name + "\r\n";
        order += (number ? ",&\r\nthis." : "this.") + name;
        types += "type " + name
            + " from commandbutton within w_main\r\ninteger X = 128\r\ninteger Y = " + std::to_string(number)
            + "\r\ninteger Width = 343\r\ninteger Height = 92\r\ninteger TabOrder = 10\r\n"
            + "string Text = \"Button " + std::to_string(number) + "\"\r\nend type\r\n"
            + "event clicked;Close(parent)\r\nend event\r\n";
    }
    return forward
        + "end forward\r\nglobal type w_main from window\r\nstring Title = \"Main\"\r\nend type\r\n" + create
        + order + "}\r\nend on\r\n" + types;
}

class BenchmarkLibrary {
public:
    explicit BenchmarkLibrary(std::string const& text)
        : path(std::filesystem::temp_directory_path() / ("entry-" + std::to_string(getpid()) + ".kvl"))
    {
        std::filesystem::remove(path);
        isReady = vmCreateLibrary(path.string())
            && vmLibWriteEntry(*vmOpenLibrary(path.string(), LibraryAccess::Write), "w_main.srw", text);
    }
    ~BenchmarkLibrary() { std::filesystem::remove(path); }

    std::filesystem::path path;
    bool isReady = false;
};

void LoadEntry(benchmark::State& state)
{
    auto const text = WindowText(static_cast<int>(state.range()));
    BenchmarkLibrary const library(text);
    Runtime runtime;
    runtime.libraryList = { library.path.string() };
    for (auto _ : state) {
        auto const entry = vmLoadClass(runtime, {}, "w_main", SystemType::Window);
        if (!entry)
            state.SkipWithError(vmGetSourceFailure(runtime).reason.c_str());
        vmDropEntryClass(runtime, entry);
    }
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * text.size()));
}

void ReadEveryControl(benchmark::State& state)
{
    BenchmarkLibrary const library(WindowText(static_cast<int>(state.range())));
    Runtime runtime;
    runtime.libraryList = { library.path.string() };
    auto const main = vmLoadEntryClass(runtime, {}, "w_main", SystemType::Window);
    for (auto _ : state)
        for (auto const& control : vmGetArrayField(*vmCreateDefaultInstance(runtime, main), 22))
            for (auto const field : vmGetChangedFields(*control))
                benchmark::DoNotOptimize(vmGetValue(*control, field));
}

}

BENCHMARK(LoadEntry)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadEveryControl)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
