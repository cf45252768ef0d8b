#include "platform/libraries/Libraries.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"
#include "tests/painters/PainterBench.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

namespace {

// Opens the dialog, finds the last object by typing and chooses it.
void ChooseObject(benchmark::State& state)
{
    std::string const path
        = std::filesystem::temp_directory_path() / ("benchmark-" + std::to_string(getpid()) + ".kvl");
    std::filesystem::remove(path);
    bool written = vmCreateLibrary(path);
    auto const library = vmOpenLibrary(path, LibraryAccess::Write);
    {
        LibraryTransaction transaction(*library);
        for (std::int64_t number = 0; number < state.range(0); ++number)
            written &= vmLibWriteEntry(
                *library, FormatText("w_%05d.srw", number), std::string(2000, ' '), "One of many");
        written &= transaction.Commit();
    }
    PainterBench bench;
    bench.runtime.libraryList = { path };
    std::string const last = FormatText("w_%05d", state.range(0) - 1);
    for ([[maybe_unused]] auto _ : state) {
        bench.AnswerDialog(LibraryDialog::open, [&](Window) {
            bench.Type(last);
            bench.Key(VK_RETURN);
        });
        auto const request = libSelectObjectDialog(bench.environment, EntryKind::window, {});
        if (!written || !request || request->entry != last)
            state.SkipWithError("the object was not found");
    }
    std::filesystem::remove(path);
}
BENCHMARK(ChooseObject)->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);

}
